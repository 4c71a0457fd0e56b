/** Support and about panel: updates, pairing code, server, backups, diagnostics. */
export const support = {
  updateReadyNote: "Version {version} installs when you close {appName}.",
  updateUnconfigured: "This build does not check for updates.",
  updateMacUnsigned:
    "This Mac build is not signed, so it cannot update itself. Download the new version and replace the app by hand.",
  updateFailed: "Could not check for updates",
  pairingCodeNote:
    "Type this on a new till to point it at this server. It is not a password - joining still needs an account that can add a counter.",
  addressLocalOnly: "This PC only - no network address",
  editionStandalone: "Offline",
  editionStandaloneNote: "Your shop’s own server. Everything stays on the PC in your shop.",
  editionCloud: "Cloud",
  diskOff:
    "This PC’s disk is not encrypted. Turn on disk encryption to protect your customer and accounts data.",
  diskUnknown:
    "{appName} could not check whether this PC’s disk is encrypted. If it is not, your customer list can be read from a stolen machine.",
  hostedUpdateNote: "Each till will pick this up on its own and install it when it is closed.",
  verifyFailed: "The last backup could not be opened. Please call us.",
  secondCopyNone: "Not set up. A second drive protects you if this one fails.",
  secondCopyFailing: "Not working. Check the drive is plugged in.",
  backupCloud: "Backed up to the cloud, automatically.",
  backupNoDirectory:
    "No backup folder is set, so nothing is being backed up. Run the {appName} Server installer again to finish setting this up.",
  backupNoPassphrase:
    "A backup folder is set but no recovery key was saved, so nothing is being backed up. Run the {appName} Server installer again to finish setting this up.",
  recoveryKeyNote:
    "Write this down and keep it somewhere other than this PC. Without it, a backup cannot be opened on a replacement machine.",
  diagnosticsBody:
    "Save installation details and recent errors for support. Customer names, phone numbers and bill amounts are excluded.",
  diagnosticsPrivacy: "Send it to us on WhatsApp or by email when you report a problem.",
  denied: "Support details are managed by the shop owner.",
  contact: {
    phone: "Call us",
    email: "Email us",
    title: "Contact support",
  },
  account: {
    body: "You can ask us to delete your {appName} account and its data. The request opens on our website; we confirm it with you on your phone before anything is deleted.",
  },
  repair: {
    confirmBody:
      "This till will forget which PC it talks to, and {appName} will restart so you can choose the server again. Nothing on this machine is deleted.",
  },
};
