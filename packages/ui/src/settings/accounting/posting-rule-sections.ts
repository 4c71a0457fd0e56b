import type { PostingRole } from "#shared/accounting/posting-rules.ts";

/** The posting roles as a shopkeeper looks for them. */
export const POSTING_RULE_SECTIONS = [
  {
    id: "sales",
    roles: ["sales_revenue", "cogs", "discount_allowed", "rounding_off", "accounts_receivable"],
  },
  {
    id: "stock",
    roles: ["inventory", "accounts_payable", "goods_in_transit", "branch_clearing", "stock_loss"],
  },
  { id: "money", roles: ["cash", "bank"] },
  {
    id: "gst",
    roles: [
      "output_cgst",
      "output_sgst",
      "output_utgst",
      "output_igst",
      "input_cgst",
      "input_sgst",
      "input_utgst",
      "input_igst",
      "gst_interest",
      "gst_late_fee",
    ],
  },
  {
    id: "other",
    roles: [
      "commission_expense",
      "commission_payable",
      "loyalty_expense",
      "loyalty_liability",
      "opening_balance_equity",
    ],
  },
] as const satisfies readonly { id: string; roles: readonly PostingRole[] }[];
