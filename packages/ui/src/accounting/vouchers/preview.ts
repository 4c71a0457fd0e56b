/*
 * Works out what to tell the user about a plan before it is posted. useVoucherNote looks for side
 * effects and reads the supplier's balance for that, while previewRows computes the rows from its
 * arguments alone. Both start from the kind of the plan.
 */
import type { PostingRole, PostingRuleResponse } from "#shared/accounting/posting-rules.ts";
import {
  type PostingPreviewRow,
  partyPaymentLines,
  pickedPartyName,
  postingPreviewRows,
} from "#shared/accounting/voucher-lines.ts";
import type { VoucherType } from "#shared/accounting/vouchers.ts";
import { paiseOrZero, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { VoucherChart } from "./lines.ts";
import type { VoucherAccounts, VoucherPlan } from "./plan.ts";
import type { SimpleForm } from "./simple-form.ts";

/** What a voucher does beyond its lines, for the one who posts it to know. */
export function useVoucherNote(plan: VoucherPlan | null, { chart }: VoucherChart): string | null {
  // A hook may not be called conditionally, so the read below runs for every plan and gets no
  // supplier id unless this is a supplier payment.
  const payment = plan?.kind === "supplierPayment" ? plan : null;
  const payable = useRead(api.suppliers.summary, payment?.supplierId).data?.payable;
  if (payment && payable !== undefined) {
    const owed = toPaiseSigned(payable);
    // A balance below zero counts as nothing owed. Paying 600 against 500 owed is an advance, and
    // so is paying 100 against a balance of -200.
    const isAdvance = paiseOrZero(payment.input.amount) > (owed > 0n ? owed : 0n);
    if (isAdvance) return translate("accounting.voucher.advanceNote");
  }
  // Payments carry no lines of their own, so the tax note can appear for plain vouchers only.
  const lines = plan?.kind === "voucher" ? plan.lines : [];
  const isTaxed = lines.some(({ accountId }) => chart.find(({ id }) => id === accountId)?.taxHead);
  return isTaxed ? translate("accounting.voucher.gstNote") : null;
}

interface Chart {
  accounts: readonly { id: string; name: string }[];
  rules: readonly PostingRuleResponse[];
}

/** How the simple form will post, before it does. */
export function previewRows(
  type: VoucherType,
  simple: SimpleForm,
  plan: VoucherPlan | null,
  { moneyAccounts, routed }: Pick<VoucherAccounts, "moneyAccounts" | "routed">,
  { accounts, rules }: Chart,
): PostingPreviewRow[] | null {
  if (plan?.kind === "voucher") return postingPreviewRows(plan.lines, accounts);
  if (!plan || (type !== "receipt" && type !== "payment")) return null;
  const nameOf = (role: PostingRole) => rules.find((rule) => rule.role === role)?.accountName ?? "";
  const money = pickedPartyName(moneyAccounts, simple.partyMoneyAccountId, routed);
  // Receipts and supplier payments post against the receivable or payable account that the posting
  // rules name.
  if (plan.kind !== "commission") {
    const [receivable, payable] = [nameOf("accounts_receivable"), nameOf("accounts_payable")];
    return partyPaymentLines(type, simple, { money, receivable, payable });
  }
  // A payout debits the commission payable and credits the money account. The amount is parsed as
  // planSimple does it, so the preview shows the sum that will be sent.
  const amount = toRupees(paiseOrZero(simple.amount));
  return [
    { accountName: nameOf("commission_payable"), debit: amount, credit: "0" },
    { accountName: money ?? "", debit: "0", credit: amount },
  ];
}
