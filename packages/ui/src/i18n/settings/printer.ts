/**
 * Texts for printer setup and the test page. The err messages follow how far a job got: no details
 * entered, nothing reached, reached but refused, accepted no answer in time, or failed in some
 * other way. Keeping them apart tells the shop whether to check the settings, the network or the
 * paper.
 */
export const printerSettings = {
  desktopOnly: "Set up printers in the {appName} desktop app.",
  noPrinters: "No printers found. Install one on this computer, or add a network printer.",
  testSent: "Test page sent to {printer}.",
  hostHint: "The IP address shown on the printer’s own self-test page.",
  pageSilentDesc: "Off asks which printer each time.",
  drawerDesc: "Only if a drawer is plugged into the printer.",
  errNotConfigured: "Fill in the printer details first.",
  errUnreachable: "Could not reach the printer. Check that it is switched on and on the same network.",
  errRefused: "Something answered at that address but refused the job. Check the address and the port.",
  errTimeout: "The printer did not respond. It may be out of paper or showing an error light.",
  errUnknown: "The test page could not be sent.",
};
