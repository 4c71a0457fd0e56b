/** Counter activation screen. */
export const devices = {
  activate: {
    body: "This machine needs to be registered with your shop before it can issue bills. It takes one connection and happens once.",
    nameHint: "What you call this machine. You can change it later.",
    namePlaceholder: "Counter 1",
    readyBody:
      "Copying your items, customers and settings onto this machine so it keeps billing when the internet drops.",
    counterCodeHint:
      "Every bill this machine issues carries this letter, which is what keeps its numbers apart from your other counters. It is assigned by {appName} and cannot be changed.",
    branch:
      "This counter belongs to {branch}: what is sold here is sold there. If it stands in another branch, switch it off in Settings → Devices and activate it there again.",
    branchLabel: "Branch",
    branchHint: "Where this machine stands: what is sold here is sold there.",
    syncStep: "Step {step} of {total}",
    syncRows: "{rows} records copied so far",
    syncDone: "This counter is ready.",
    syncFailed: "The first download could not finish.",
    syncPending: "The first download has not started yet. Check this counter is online, then try again.",
    signedInAs: "Signed in as {who}",
    switchUser: "Sign in as a different user",
    title: "Activate this counter",
    nameLabel: "Counter name",
    submit: "Activate this counter",
    readyTitle: "Setting up this counter",
    counterCode: "Counter code",
    syncingTitle: "Copying your shop onto this counter",
    retrySync: "Try again",
  },
  again: {
    copied:
      "This data was copied from another computer. There the counter may go on selling, so this one gets a letter of its own: otherwise both would print the same invoice numbers.",
    damaged:
      "This counter’s data was damaged, and with its old letter it might print a number twice: so it gets a new one. What it had not sent yet goes to the shop afterwards, as far as it could be read.",
    unknownTitle: "The shop’s server does not know this counter.",
    unknownBody:
      "Its data is probably from a backup. Until the counter is activated again, what it sells while the server is away stays here, and another counter may get the same letter.",
    revokedTitle: "This counter has been switched off in Settings → Devices.",
    revokedBody: "Nothing can be sold here until it is activated again. It then gets a new letter.",
    otherShop:
      "This counter belongs to another shop. Activated here, it gets your shop’s goods and prices in place of the other’s.",
    otherShopWaiting:
      "Not sent to the other shop yet: {count}. That stays on this counter, and goes there when it is activated in that shop again.",
    leaveTitle: "Let this counter go to another shop?",
    leaveBody:
      "What is sold at it then goes into the other shop’s books. So somebody who may manage the shop that it belongs to approves this.",
    newServerTitle: "This counter works with another server than before.",
    newServerSignIn:
      "Its address is {server}. If nobody of your shop has moved the server, type no password here: go back to your shop’s own.",
    newServerBody:
      "Is it your shop’s? Until somebody who may manage the shop says so, this counter works on its own, and what is sold here stays here.",
    newServerConfirm: "It is our server",
    newServerApproveTitle: "Send what waits here to {server}?",
    newServerApproveBody:
      "Any computer on the network could pose as your shop’s server. So somebody who may manage the shop shows with their PIN or password that it is yours.",
    askManager: "An owner or manager can do this.",
  },
};
