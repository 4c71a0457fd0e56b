/** Server set-up screen of a counter (discovery and pairing code). */
export const setup = {
  searching: "Looking for your server…",
  found: "Servers on this network",
  none: "No server found on this network.",
  noneHelp:
    "That is common on shop wifi. Open {appName} on the server PC, go to Settings → About, and type the pairing code shown there.",
  codeLabel: "Pairing code",
  codePlaceholder: "PAIR-XXXX-XXXX-XXXX",
  codeHelp: "Shown on the server PC - open {appName} there and go to Settings → About.",
  badCode: "That code does not look right. Check what you typed.",
  noAnswer: "Nothing answered at that address. Check the server PC is switched on and on the same network.",
  version: "Version {version}",
  viaMdns: "Found automatically",
  viaCode: "From the code you typed",
  title: "Find your shop’s server",
  subtitle: "{appName} keeps your shop’s data on one PC. Point this till at it.",
  searchAgain: "Search again",
  useThis: "Use this server",
  codeSection: "Or type the code",
  connect: "Connect",
  connecting: "Connecting…",
  approve: {
    title: "Let this counter change its server?",
    body: "Its sales go to the server, and the server says who may sign in. So somebody who may manage the shop approves this.",
    passwordHint:
      "The one with which you last signed in at this counter, also if you have changed it elsewhere since. The counter checks it itself and sends it nowhere.",
    passwordForgotten:
      "Nobody remembers theirs? Give the server’s PC its former address again, {former}, and connect there: then the counter asks nothing.",
    submit: "Approve",
  },
  reason: {
    cloudServer: "This is {appName}’s online service, not your shop’s server.",
    notProvisioned: "No shop has been set up on this server yet. Finish setting it up on that PC first.",
    serverTooOld: "That server is running an older version of {appName}. Update the server PC first.",
    counterTooOld:
      "This till is running an older version of {appName} than the server. Update this machine first.",
  },
};
