/*
 * Keeps the state of one voucher form and works out, on each render, how it would be posted. The
 * type comes from the edited voucher or the address, the mode from a choice kept per user, and the
 * entered values from a draft. planVoucher joins these with the accounts into a plan, or null
 * while they make none. The plan then decides which right is needed, whose balance is read and
 * whether the form is complete. A saved edit leads back to the entries, while a posted new voucher
 * raises postedCount and the form goes on with the next.
 */
import { useState } from "react";
import { useSearchParams } from "react-router";
import { resolveMoneyAccount } from "#shared/accounting/money-accounts.ts";
import type { TaxHead } from "#shared/accounting/tax-heads.ts";
import { refitVoucherLines, voucherRoleAccounts } from "#shared/accounting/voucher-grid.ts";
import type { VoucherFeeAccounts } from "#shared/accounting/voucher-lines.ts";
import { VOUCHER_TYPES, type VoucherResponse, type VoucherType } from "#shared/accounting/vouchers.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCommissionBalance } from "#ui/data/commission.ts";
import { useCurrentBranchId } from "#ui/data/current-branch.ts";
import { useDay } from "#ui/data/day.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { missingOf, readOf, useRead } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { bookedAccount } from "#ui/kit/payment/booked-account.ts";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { payable } from "#ui/sales-team/payout/payable.ts";
import { useMe } from "#ui/session/me.ts";
import { usePermissionChecker } from "#ui/session/permissions.ts";
import { freshVoucherLines, type GridLine, voucherToGridLines } from "./lines.ts";
import { readVoucherMode, type VoucherMode, writeVoucherMode } from "./mode.ts";
import { passedNoteLimit, planVoucher, type VoucherEntry, type VoucherPlan } from "./plan.ts";
import { openVoucher, type PartyOwed, type PostedVoucher, useVoucherWrite } from "./queries.ts";
import { SIMPLE_FORM_BLANK, type SimpleForm } from "./simple-form.ts";

const BANK_CHARGES_ACCOUNT_CODE = "7060";

/**
 * An account that is not in the chart gives null. The caller passes active accounts only, so a
 * retired account is not picked for a fee.
 */
function feeAccounts(chart: readonly AccountWithBalance[]): VoucherFeeAccounts {
  // Groups and accounts with a GST rate of their own are passed over, so the match is the general
  // account of the tax head and not one kept for a single rate.
  const ofHead = (head: TaxHead) =>
    chart.find((account) => account.taxHead === head && !account.isGroup && !account.gstRate)?.id ?? null;
  return {
    bankCharges: chart.find(({ code }) => code === BANK_CHARGES_ACCOUNT_CODE)?.id ?? null,
    inputIgst: ofHead("input_igst"),
    inputCgst: ofHead("input_cgst"),
    inputSgst: ofHead("input_sgst"),
  };
}

/** The accounts that a voucher may move, and what is special about some of them. */
function useVoucherAccounts(type: VoucherType, method: SimpleForm["method"]) {
  // A posted line shows its account also after that was made inactive.
  const chartRead = useRead(api.accounting.accounts, { includeInactive: true });
  const rulesRead = useRead(api.accounting.postingRules);
  // Both lists are empty until their reads answer, so the form can already be drawn. An empty
  // rules list may also be the real answer, which is why isKnown looks at the read itself.
  const chart = chartRead.data?.items ?? [];
  const rules = rulesRead.data ?? [];
  const { moneyAccounts, accounting } = useSettings();
  const branchId = useCurrentBranchId();
  // Every type but a receipt looks up its money account as outgoing, contras and journals
  // included.
  const direction = type === "receipt" ? "in" : "out";
  // A read that is still under way has no error and leaves failedRead null; only a failed one
  // replaces the body of the form.
  const missing = missingOf([chartRead, rulesRead]);
  return {
    /** Without the rules, money from a customer would post as a voucher that settles nothing. */
    isKnown: rulesRead.data !== undefined,
    failedRead: missing?.error ? missing : null,
    chart,
    rules,
    moneyAccounts,
    roles: voucherRoleAccounts(rules, moneyAccounts),
    fees: feeAccounts(chart.filter(({ isActive }) => isActive)),
    routed: resolveMoneyAccount(moneyAccounts, accounting.moneyRouting, branchId, direction, method),
    booked: bookedAccount({ moneyAccounts, accounting }, branchId, direction, method, null),
    showsRates: accounting.rateLedgers.on ?? false,
  };
}

/** What a customer owes, or a supplier is owed, since the party was chosen: a colleague may book the same money meanwhile. */
function usePartyOwed({ type, mode, simple }: VoucherEntry, plan: VoucherPlan | null): PartyOwed | undefined {
  // Empty outside the simple form and when an account is chosen in place of a party, so an id left
  // in the form starts no read.
  const chosen = mode === "simple" && simple.partyMode === "party" ? simple.partyId : "";
  // The party of the plan comes first. Without a plan of that kind the one selected in the form is
  // taken, so its balance can be read before the voucher is complete.
  const customerId = plan?.kind === "receipt" ? plan.input.customerId : type === "receipt" && chosen;
  const supplierId = plan?.kind === "supplierPayment" ? plan.supplierId : type === "payment" && chosen;
  // Both hooks run on every render, as React requires; enabled keeps the one without an id from
  // asking the server.
  const customer = useFresh({ ...readOf(api.customers.get, customerId || ""), enabled: Boolean(customerId) });
  const supplier = useFresh({
    ...readOf(api.suppliers.summary, supplierId || ""),
    enabled: Boolean(supplierId),
  });
  const id = customerId || supplierId || null;
  const balance = customerId ? customer.row?.balanceDue : supplier.row?.payable;
  // Once refused it is read again, and the next key must not find the smaller sum right.
  const [known, setKnown] = useState<{ id: string | null; balance?: string | undefined }>({ id: null });
  // Set during render, so React renders again at once, and then the condition is false. Another id
  // replaces the record, while the same id takes a balance only if it has none. A supplier first
  // read at 500.00 thus stays at 500.00 here, even when a later read says 0.00.
  if (known.id !== id || (known.balance === undefined && balance !== undefined)) setKnown({ id, balance });
  const name =
    customer.row?.name || simple.partyName || translate(customerId ? "words.customer" : "words.supplier");
  return known.id === id && known.balance !== undefined ? { name, balance: known.balance } : undefined;
}

/** Each kind is written with the right of its own dialog. */
const RIGHTS: Readonly<Record<VoucherPlan["kind"], string>> = {
  receipt: "billing.payment.record",
  supplierPayment: "accounting.payable.pay",
  commission: "commission.pay",
  voucher: "accounting.journal.create",
};

/**
 * The simple form and the grid lines are kept side by side, so a change of mode by itself discards
 * neither.
 */
interface Entered {
  narration: string;
  simple: SimpleForm;
  lines: GridLine[];
}

/**
 * Also the base of an edited voucher, which overrides narration and lines. Its simple part stays
 * blank, because editing always uses the grid.
 */
const blankVoucher = (): Entered => ({
  narration: "",
  simple: SIMPLE_FORM_BLANK,
  lines: freshVoucherLines(),
});

/** A voucher being entered, and the next one after it, or a posted one being changed. */
export function useVoucherEditor(edited: VoucherResponse | null) {
  const toast = useToast();
  const [params, setParams] = useSearchParams();
  const isEditing = edited !== null;
  const userId = useMe().data?.user.id ?? "";

  const asked = edited?.type ?? params.get("type");
  // A missing or unknown type in the address ends up as a journal.
  const type = VOUCHER_TYPES.find((one) => one === asked) ?? "journal";
  const [chosenMode, setMode] = useState<VoucherMode | null>(null);
  // Editing ignores the stored mode. Otherwise a choice made on this form wins over the one read
  // from storage.
  const mode = isEditing ? "accountant" : (chosenMode ?? readVoucherMode(userId));

  // The next voucher is mostly of the same day.
  const { shown: date, choose: setDate } = useDay(edited?.voucherDate);
  // Built once at mount, so a later read of the same voucher does not replace what is being typed.
  // Another voucher needs a remount, which the screen forces with a key.
  const [begun] = useState<Entered>(() =>
    edited
      ? { ...blankVoucher(), narration: edited.narration ?? "", lines: voucherToGridLines(edited) }
      : blankVoucher(),
  );
  // Read anew after a lost answer, it may be a colleague's by then.
  const [opened] = useState(() => edited && openVoucher(edited));
  const draft = useDraft(begun);
  const { narration, simple, lines } = draft.values;
  const [postedCount, setPostedCount] = useState(0);

  const accounts = useVoucherAccounts(type, simple.method);
  const entry: VoucherEntry = { type, mode, isEditing, simple, lines, date, narration };
  const plan = planVoucher(entry, accounts);
  const post = useVoucherWrite();
  const owedToParty = usePartyOwed(entry, plan);
  const isPermitted = usePermissionChecker();
  // Without a plan the right for a plain voucher is asked. The answer can change while typing: a
  // payment that becomes a supplier payment needs accounting.payable.pay instead. Editing needs
  // its own right on top.
  const rights = [RIGHTS[plan?.kind ?? "voucher"], ...(isEditing ? ["accounting.voucher.edit_issued"] : [])];
  const isAllowed = rights.every(isPermitted);
  const payout = plan?.kind === "commission" ? plan.input : null;
  const owed = useCommissionBalance(payout?.salespersonId).data;
  // Other kinds pass at once. A commission payout is held back until the balance has been read,
  // and after that for as long as payable() returns no amount for the sum entered.
  const isPayable = !payout || (owed !== undefined && payable(owed, payout.amount).amount !== null);
  const noteLimit = passedNoteLimit(plan);
  const isWhole = plan !== null && isPayable && noteLimit === undefined && accounts.isKnown;

  const form = useEditing<Entered, PostedVoucher>(draft, {
    isLocked: !isAllowed || (isEditing && edited.editBlockedReason !== null),
    // An empty object says that something is missing without naming a field.
    missing: () => (isWhole ? undefined : {}),
    // A narration of spaces only is sent as null. The balance sent along is the one first seen for
    // the party, not the latest.
    send: async () =>
      plan &&
      post({
        plan,
        type,
        voucherDate: date,
        narration: narration.trim() || null,
        owed: owedToParty,
        edited: opened,
      }),
    // An edit returns the path to go to. A new voucher returns nothing, stays on the page and
    // raises the count, from which the screen builds the next body.
    done({ number }) {
      const done = isEditing ? "accounting.voucher.edited" : "accounting.voucher.posted";
      const message = number ? translate(done, { number }) : translate("accounting.voucher.commissionPaid");
      toast({ tone: "success", message });
      if (isEditing) return ACCOUNTING_ROUTES.entries;
      setPostedCount((count) => count + 1);
    },
  });

  function changeType(next: VoucherType) {
    // The return for an unchanged type comes before the reset below, so pressing the key of the
    // open type loses nothing. During a post the lines must not be refitted under it.
    if (next === type || form.isBusy) return;
    // The history entry is replaced, so the back button does not step through each type that was
    // tried.
    setParams({ type: next }, { replace: true });
    // A customer is no supplier, and not every method works both ways.
    const { partyMode, partyId, partyName, method, partyMoneyAccountId } = SIMPLE_FORM_BLANK;
    // An account chosen in place of a party keeps that choice of partyMode; otherwise it returns
    // to the blank one. The fields not named here, such as the amount, survive the change of type.
    const isAccount = simple.partyMode === "account";
    draft.change({
      lines: refitVoucherLines(next, lines, accounts.chart, accounts.roles),
      simple: {
        ...simple,
        partyMode: isAccount ? simple.partyMode : partyMode,
        ...{ partyId, partyName, method, partyMoneyAccountId },
      },
    });
  }

  return {
    form,
    entry,
    accounts,
    plan,
    postedCount,
    isAllowed,
    /** What a payout may not exceed, when it does. */
    payoutLimit: isPayable ? undefined : owed?.outstanding,
    noteLimit,
    changeType,
    // The state serves this form at once, and the stored value serves the next visit of the same
    // user.
    changeMode: (next: VoucherMode) => {
      setMode(next);
      writeVoucherMode(userId, next);
    },
    setDate,
    // Merged into the values at the time of the change and not those of this render, so two
    // changes in a row do not undo each other.
    changeSimple: (change: Partial<SimpleForm>) =>
      draft.change((now) => ({ simple: { ...now.simple, ...change } })),
  };
}
