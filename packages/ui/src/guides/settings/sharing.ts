/*
 * Supplies the help text for sharing documents and statements. A table names the kinds, rowsOf
 * makes the same set of rows for each kind, and the export puts the general rows first.
 */
import { SHARE_MESSAGE_VARIABLES, type ShareDocKind } from "#shared/settings/sharing.ts";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { type GuideRow, guide, guidesOf } from "../registry.ts";

/**
 * Record over ShareDocKind makes the type check fail until a newly added kind gets a name here.
 */
const KINDS: Readonly<Record<ShareDocKind, string>> = {
  invoice: "Invoice",
  estimate: "Estimate",
  customerLedger: "Customer statement",
  supplierLedger: "Supplier statement",
};

function rowsOf([kind, name]: [string, string]): GuideRow[] {
  const id = kebabCase(kind);
  // Starts with a space because it is glued straight onto a label: "Default message (customer
  // statement)".
  const of = ` (${name.toLowerCase()})`;
  // Each kind gets four fixed rows and one per message variable. The link variable is labelled
  // "Insert link"; the others show their placeholder in braces.
  return [
    ...guidesOf("settings.sharing", [
      [`tab-${id}`, "nav", name, "How the links and messages of this kind are shared."],
      [`${id}-show-expiry`, "input", `Show link expiry${of}`, "Whoever shares can choose how long the link works."],
      [`${id}-show-message`, "input", `Show the message box${of}`, "Whoever shares can change the message. Off sends the shop's message as it is."],
      [`${id}-message`, "input", `Default message${of}`, "The shop's own message. Empty sends the built-in one."],
    ]),
    ...SHARE_MESSAGE_VARIABLES.map((variable) => guide(`settings.sharing.${id}-insert-${variable}`, "button", variable === "link" ? `Insert link${of}` : `{${variable}}${of}`, `Inserts {${variable}} at the cursor; it is filled in for each share.`)),
  ];
}

export const sharingSettingsGuides: GuideRow[] = [
  ...guidesOf("settings.sharing", [
    ["tab-general", "nav", "General", "What holds for everything that is shared."],
    ["always-auto", "input", "Always send automatically", "Starts every share with automatic sending on. Not available yet."],
  ]),
  ...Object.entries(KINDS).flatMap(rowsOf),
];
