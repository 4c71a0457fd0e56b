import type { MoneyMethod } from "#shared/accounting/money-accounts.ts";
import { SIMPLE_VOUCHER_BLANK, type SimpleVoucher } from "#shared/accounting/voucher-lines.ts";
import { keepTyped } from "#ui/lib/keep-typed.ts";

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

/** As `linesTypedSince`; a party or an account that was chosen meanwhile means nothing without its kind. */
export function formTypedSince(posted: SimpleForm, now: SimpleForm): SimpleForm {
  if (now === posted) return SIMPLE_FORM_BLANK;
  const { partyMode, method } = now;
  return keepTyped(now, posted, { ...SIMPLE_FORM_BLANK, partyMode, method });
}
