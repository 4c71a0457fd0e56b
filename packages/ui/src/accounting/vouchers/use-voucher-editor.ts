import { useRef, useState } from "react";
import { useSearchParams } from "react-router";
import { refitVoucherLines } from "#shared/accounting/voucher-grid.ts";
import { VOUCHER_TYPES, type VoucherType } from "#shared/accounting/vouchers.ts";
import { useVoucher } from "#ui/data/accounting.ts";
import { useCommissionBalance } from "#ui/data/commission.ts";
import { useDay } from "#ui/data/day.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { payable } from "#ui/sales-team/payout/payable.ts";
import { useMe } from "#ui/session/me.ts";
import { usePermissionChecker } from "#ui/session/permissions.ts";
import { freshVoucherLines, type GridLine, linesTypedSince, voucherToGridLines } from "./lines.ts";
import { readVoucherMode, type VoucherMode, writeVoucherMode } from "./mode.ts";
import { passedNoteLimit, planVoucher, type VoucherEntry, type VoucherPlan } from "./plan.ts";
import { contentsOf, type EditedVoucher, useVoucherWrites } from "./queries.ts";
import { formTypedSince, SIMPLE_FORM_BLANK, type SimpleForm } from "./simple-form.ts";
import { useVoucherAccounts } from "./use-voucher-accounts.ts";

/** Each kind is written with the right of its own dialog. */
const RIGHTS: Readonly<Record<VoucherPlan["kind"], string>> = {
  receipt: "billing.payment.record",
  supplierPayment: "accounting.payable.pay",
  commission: "commission.pay",
  voucher: "accounting.journal.create",
};

/** A voucher being entered, or the posted one with this id being changed. */
export function useVoucherEditor(editedId: string | null) {
  const toast = useToast();
  const [params, setParams] = useSearchParams();
  const isEditing = editedId !== null;
  const { data: edited, error: loadError, isFetching } = useVoucher(editedId);
  const userId = useMe().data?.user.id ?? "";

  const asked = isEditing ? edited?.type : params.get("type");
  const type = VOUCHER_TYPES.find((one) => one === asked) ?? "journal";
  const [chosenMode, setMode] = useState<VoucherMode | null>(null);
  const mode = isEditing ? "accountant" : (chosenMode ?? readVoucherMode(userId));

  const { shown: date, choose: setDate } = useDay();
  const [narration, setNarration] = useState("");
  const [simple, setSimple] = useState(SIMPLE_FORM_BLANK);
  const [lines, setLines] = useState(freshVoucherLines);
  const [error, setError] = useState<unknown>(null);
  const [postedCount, setPostedCount] = useState(0);
  const [loaded, setLoaded] = useState<EditedVoucher | null>(null);
  const isLoaded = loaded !== null || !isEditing;
  // Once, since what was typed has to stay; and not from an earlier reading, which may miss another's edit.
  if (edited && !isLoaded && !isFetching) {
    setLoaded({ id: edited.id, contents: contentsOf(edited) });
    setLines(voucherToGridLines(edited));
    setNarration(edited.narration ?? "");
    setDate(edited.voucherDate);
  }

  const [hasTyped, setTyped] = useState(false);
  const isNextBegun = useRef(false);
  const postedLines = useRef<readonly GridLine[]>([]);
  const leaveTo = useAskedDeparture(hasTyped);
  const typing =
    <Value>(write: (value: Value) => void) =>
    (value: Value) => {
      setTyped(true);
      isNextBegun.current = true;
      write(value);
    };

  const accounts = useVoucherAccounts(type, simple.method);
  const entry: VoucherEntry = { type, mode, isEditing, simple, lines, date, narration };
  const plan = planVoucher(entry, accounts);
  const { write, isPending } = useVoucherWrites();
  const isPermitted = usePermissionChecker();
  const rights = [RIGHTS[plan?.kind ?? "voucher"], ...(isEditing ? ["accounting.voucher.edit_issued"] : [])];
  const isAllowed = rights.every(isPermitted);
  const payout = plan?.kind === "commission" ? plan.input : null;
  const owed = useCommissionBalance(payout?.salespersonId).data;
  const isPayable = !payout || (owed !== undefined && payable(owed, payout.amount).amount !== null);
  const isBlocked = isEditing && edited?.editBlockedReason !== null;
  const noteLimit = passedNoteLimit(plan);
  const isRight = plan !== null && isPayable && noteLimit === undefined;
  const canSave = isRight && accounts.isKnown && isAllowed && !isPending && !isBlocked;

  function changeType(next: VoucherType) {
    if (next === type) return;
    setParams({ type: next }, { replace: true });
    const refitted = refitVoucherLines(next, lines, accounts.chart, accounts.roles);
    setLines(refitted);
    // Another type makes other lines of those that are being posted, but no typed ones.
    const arePosted = lines.map((line) => postedLines.current.includes(line));
    postedLines.current = refitted.filter((_, row) => arePosted[row]);
    // A customer is no supplier, and not every method works both ways.
    const { partyMode, partyId, partyName, method, partyMoneyAccountId } = SIMPLE_FORM_BLANK;
    const isAccount = simple.partyMode === "account";
    setSimple({
      ...simple,
      partyMode: isAccount ? simple.partyMode : partyMode,
      ...{ partyId, partyName, method, partyMoneyAccountId },
    });
    setError(null);
  }

  function save() {
    if (!plan || !canSave) return;
    setError(null);
    isNextBegun.current = false;
    postedLines.current = lines;
    const from = document.activeElement;
    const header = { type, voucherDate: date, narration: narration.trim() || null, edited: loaded };
    write(
      { ...header, plan },
      {
        onSuccess(number) {
          const done = isEditing ? "accounting.voucher.edited" : "accounting.voucher.posted";
          const message = number
            ? fillPlaceholders(translate(done), { number })
            : translate("accounting.voucher.commissionPaid");
          toast({ tone: "success", message });
          if (loaded && plan.kind === "voucher" && isNextBegun.current) {
            // What was typed while this was being saved is still to be saved.
            return setLoaded({ ...loaded, contents: { narration: header.narration, lines: plan.lines } });
          }
          if (isEditing) return leaveTo(ACCOUNTING_ROUTES.entries);
          setSimple((now) => formTypedSince(simple, now));
          setLines((now) => linesTypedSince(postedLines.current, now));
          setNarration((now) => (now === narration ? "" : now));
          setTyped(isNextBegun.current);
          // The fields begin afresh, with the cursor in the first: not under somebody's hands, be it in a search.
          const hasStayed = [from, document.body].includes(document.activeElement);
          if (hasStayed && !isNextBegun.current) setPostedCount(postedCount + 1);
        },
        onError: setError,
      },
    );
  }

  return {
    entry,
    accounts,
    plan,
    edited,
    isLoaded,
    postedCount,
    error: error ?? (isLoaded ? null : loadError),
    isAllowed,
    /** What a payout may not exceed, when it does. */
    payoutLimit: isPayable ? undefined : owed?.outstanding,
    noteLimit,
    canSave,
    isPending,
    save,
    changeType,
    changeMode: (next: VoucherMode) => {
      setMode(next);
      writeVoucherMode(userId, next);
    },
    setDate,
    setNarration: typing(setNarration),
    setLines: typing(setLines),
    changeSimple: typing((change: Partial<SimpleForm>) => setSimple((now) => ({ ...now, ...change }))),
  };
}
