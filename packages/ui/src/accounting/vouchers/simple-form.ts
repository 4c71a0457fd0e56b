import type { MoneyMethod } from "#shared/accounting/money-accounts.ts";
import { SIMPLE_VOUCHER_BLANK, type SimpleVoucher } from "#shared/accounting/voucher-lines.ts";

/** Who stands on the other side of a receipt or payment. */
export type PartyMode = "party" | "salesperson" | "account";

export interface SimpleForm extends SimpleVoucher {
  partyMode: PartyMode;
  partyId: string;
  partyName: string;
  method: MoneyMethod;
  /** Null for the account that the shop's settings name. */
  partyMoneyAccountId: string | null;
  reference: string;
}

export const SIMPLE_FORM_BLANK: SimpleForm = {
  ...SIMPLE_VOUCHER_BLANK,
  partyMode: "party",
  partyId: "",
  partyName: "",
  method: "cash",
  partyMoneyAccountId: null,
  reference: "",
};
