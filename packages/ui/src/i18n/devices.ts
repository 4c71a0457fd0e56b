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
      "This counter belongs to {branch}: what is sold here is sold there. If it stands in another branch, remove it in Settings → Devices and let somebody who works only there activate it.",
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
};
