import { type GuideRow, guidesOf } from "../registry.ts";

/** A module that is off loses its screens and rights everywhere; its records stay. */
export const modulesSettingsGuides: GuideRow[] = [
  ...guidesOf("settings.modules", [
    ["salesperson-toggle", "input", "Enable sales team", "Shows salespersons and commission. Off hides both and keeps their records."],
    ["salesperson-billing", "select", "Salesperson in billing", "Whether bills hide, offer or require the salesperson. Offered by default."],
    ["commission-toggle", "input", "Enable commission plans", "Salespersons earn commission on their bills. Needs the sales team."],
    ["commission-calc", "select", "Commission calculation", "Records commission when the bill is made, or when it is paid."],
    ["expenses-toggle", "input", "Enable expenses", "Shows the Expenses section."],
    ["po-toggle", "input", "Enable purchase orders", "Shows purchase orders and goods receipts."],
    ["estimates-toggle", "input", "Enable estimates", "Estimates can be made, shared and turned into bills."],
    ["loyalty-toggle", "input", "Enable loyalty", "Shows the loyalty screens. Whether points are given is set under Loyalty."],
    ["accounting-toggle", "input", "Enable accounting", "Shows ledgers and journals. The books are kept either way."],
  ]),
  ...guidesOf("settings.loyalty", [
    ["enable", "input", "Loyalty program", "Customers earn points on their bills."],
    ["earning-method", "button", "How points are earned", "What a customer gets points for."],
  ]),
];
