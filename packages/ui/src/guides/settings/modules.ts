import { type GuideRow, type GuideType, guide } from "../registry.ts";

const row = (control: string, type: GuideType, label: string, description: string) =>
  guide(`settings.modules.${control}`, type, label, description);

/** A module that is off loses its screens and rights everywhere; its records stay. */
export const modulesSettingsGuides: GuideRow[] = [
  row(
    "salesperson-toggle",
    "input",
    "Enable sales team",
    "Shows salespersons and commission. Off hides both and keeps their records.",
  ),
  row(
    "salesperson-billing",
    "select",
    "Salesperson in billing",
    "Whether bills hide, offer or require the salesperson. Offered by default.",
  ),
  row(
    "commission-toggle",
    "input",
    "Enable commission plans",
    "Salespersons earn commission on their bills. Needs the sales team.",
  ),
  row(
    "commission-calc",
    "select",
    "Commission calculation",
    "Records commission when the bill is made, or when it is paid.",
  ),
  row("expenses-toggle", "input", "Enable expenses", "Shows the Expenses section."),
  row("po-toggle", "input", "Enable purchase orders", "Shows purchase orders and goods receipts."),
  row(
    "estimates-toggle",
    "input",
    "Enable estimates",
    "Estimates can be made, shared and turned into bills.",
  ),
  row(
    "loyalty-toggle",
    "input",
    "Enable loyalty",
    "Shows the loyalty screens. Whether points are given is set under Loyalty.",
  ),
  row(
    "accounting-toggle",
    "input",
    "Enable accounting",
    "Shows ledgers and journals. The books are kept either way.",
  ),
  guide("settings.loyalty.enable", "input", "Loyalty program", "Customers earn points on their bills."),
  guide(
    "settings.loyalty.earning-method",
    "button",
    "How points are earned",
    "What a customer gets points for.",
  ),
];
