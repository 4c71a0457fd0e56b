import { type GuideRow, type GuideType, guide } from "../registry.ts";

const panel = (control: string, type: GuideType, label: string, description: string) =>
  guide(`support.panel.${control}`, type, label, description);

/** The same two links in the support menu and on the support panel. */
const contacts = (place: string) => [
  guide(`support.${place}.call`, "button", "Call support", "Calls support."),
  guide(`support.${place}.email`, "button", "Email support", "Starts an email to support in your mail app."),
];

export const supportGuides: GuideRow[] = [
  ...contacts("menu"),
  ...contacts("panel"),
  panel(
    "request-deletion",
    "button",
    "Request account deletion",
    "Opens the request on our website. Nothing is deleted before we have confirmed it with you.",
  ),
  panel(
    "pairing-code",
    "panel",
    "Pairing code",
    "Tells a new till where the server is, and nothing more: joining still needs an account that may add a counter.",
  ),
  panel("backup-now", "button", "Back up now", "Makes a backup on the server PC at once."),
  panel(
    "reveal-recovery-key",
    "button",
    "Show the recovery key",
    "Shows the key that opens a backup on a replacement machine. It hides again when you leave.",
  ),
  panel(
    "export-diagnostics",
    "button",
    "Save diagnostics file",
    "Holds versions, dates, record counts and recent errors. No customer names, phone numbers or bill amounts.",
  ),
  panel(
    "repair",
    "button",
    "Reconnect to the server",
    "Looks for the shop's server, so that this till can go on with it at a new address. Nothing on the till is deleted.",
  ),
  guide("support.about.check", "button", "Check for updates", "Looks for a newer version of Tobrenk."),
  guide(
    "support.about.restart",
    "button",
    "Restart now",
    "Installs the version that was downloaded and starts Tobrenk again.",
  ),
];
