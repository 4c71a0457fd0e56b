/*
 * Supplies the help text for the support menu, the support panel and the about section. The
 * contact rows are built once per place, so their wording cannot drift apart between menu and
 * panel.
 */
import { type GuideRow, guidesOf } from "../registry.ts";

/** The same two links in the support menu and on the support panel. */
const contacts = (place: string) =>
  guidesOf(`support.${place}`, [
    ["call", "button", "Call support", "Calls support."],
    ["email", "button", "Email support", "Starts an email to support in your mail app."],
  ]);

/**
 * The prefix support.panel is filled twice, first by contacts("panel") and then by the group after
 * it. A new control in that group must therefore not be called call or email, or its id would
 * clash with support.panel.call or support.panel.email.
 */
export const supportGuides: GuideRow[] = [
  ...contacts("menu"),
  ...contacts("panel"),
  ...guidesOf("support.panel", [
    ["request-deletion", "button", "Request account deletion", "Opens the request on our website. Nothing is deleted before we have confirmed it with you."],
    ["pairing-code", "panel", "Pairing code", "Tells a new till where the server is, and nothing more: joining still needs an account that may add a counter."],
    ["backup-now", "button", "Back up now", "Makes a backup on the server PC at once."],
    ["reveal-recovery-key", "button", "Show the recovery key", "Shows the key that opens a backup on a replacement machine. It hides again when you leave."],
    ["export-diagnostics", "button", "Save diagnostics file", "Holds versions, dates, record counts and recent errors. No customer names, phone numbers or bill amounts."],
    ["repair", "button", "Reconnect to the server", "Looks for the shop's server, so that this till can go on with it at a new address. Nothing on the till is deleted."],
  ]),
  ...guidesOf("support.about", [
    ["check", "button", "Check for updates", "Looks for a newer version of Tobrenk."],
    ["restart", "button", "Restart now", "Installs the version that was downloaded and starts Tobrenk again."],
  ]),
];
