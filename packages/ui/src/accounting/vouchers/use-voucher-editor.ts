import { useState } from "react";
import { useNavigate, useSearchParams } from "react-router";
import { refitVoucherLines } from "#shared/accounting/voucher-grid.ts";
import { VOUCHER_TYPES, type VoucherType } from "#shared/accounting/vouchers.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { useVoucher } from "#ui/data/accounting.ts";
import { useRequestKeys } from "#ui/data/request-key.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { useMe } from "#ui/session/me.ts";
import { freshVoucherLines, voucherToGridLines } from "./lines.ts";
import { readVoucherMode, type VoucherMode, writeVoucherMode } from "./mode.ts";
import { planVoucher, type VoucherEntry } from "./plan.ts";
import { useVoucherWrites } from "./queries.ts";
import { SIMPLE_FORM_BLANK, type SimpleForm } from "./simple-form.ts";
import { useVoucherAccounts } from "./use-voucher-accounts.ts";

/** A voucher being entered, or the posted one with this id being changed. */
export function useVoucherEditor(editedId: string | null) {
  const navigate = useNavigate();
  const toast = useToast();
  const [params, setParams] = useSearchParams();
  const isEditing = editedId !== null;
  const { data: edited, error: loadError, isFetching } = useVoucher(editedId);
  const userId = useMe().data?.user.id ?? "";

  const asked = isEditing ? edited?.type : params.get("type");
  const type = VOUCHER_TYPES.find((one) => one === asked) ?? "journal";
  const [chosenMode, setMode] = useState<VoucherMode | null>(null);
  const mode = isEditing ? "accountant" : (chosenMode ?? readVoucherMode(userId));

  const [date, setDate] = useState(businessToday);
  const [narration, setNarration] = useState("");
  const [simple, setSimple] = useState(SIMPLE_FORM_BLANK);
  const [lines, setLines] = useState(freshVoucherLines);
  const { keyFor, forget } = useRequestKeys();
  const [error, setError] = useState<unknown>(null);
  const [postedCount, setPostedCount] = useState(0);
  const [isLoaded, setLoaded] = useState(!isEditing);
  // Once, since what was typed has to stay; and not from an earlier reading, which may miss another's edit.
  if (edited && !isLoaded && !isFetching) {
    setLoaded(true);
    setLines(voucherToGridLines(edited));
    setNarration(edited.narration ?? "");
    setDate(edited.voucherDate);
  }

  const accounts = useVoucherAccounts(type, simple.method);
  const contents = { type, mode, isEditing, simple, lines, date, narration };
  const idempotencyKey = keyFor(contents);
  const entry: VoucherEntry = { ...contents, idempotencyKey };
  const plan = planVoucher(entry, accounts);
  const { write, isPending } = useVoucherWrites();
  const isBlocked = isEditing && edited?.editBlockedReason !== null;
  const canSave = plan !== null && accounts.isKnown && !isPending && !isBlocked;

  function changeType(next: VoucherType) {
    if (next === type) return;
    setParams({ type: next }, { replace: true });
    setLines(refitVoucherLines(next, lines, accounts.chart, accounts.roles));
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

  async function save() {
    if (!plan || !canSave) return;
    setError(null);
    const header = { type, voucherDate: date, narration: narration.trim() || null, idempotencyKey };
    try {
      const number = await write(plan, header, editedId);
      const done = isEditing ? "accounting.voucher.edited" : "accounting.voucher.posted";
      const message = number
        ? fillPlaceholders(translate(done), { number })
        : translate("accounting.voucher.commissionPaid");
      toast({ tone: "success", message });
    } catch (failure) {
      // The key stays: posting again after a lost reply writes nothing twice.
      setError(failure);
      return;
    }
    if (isEditing) return void navigate(ACCOUNTING_ROUTES.entries);
    setSimple(SIMPLE_FORM_BLANK);
    setLines(freshVoucherLines());
    setNarration("");
    setPostedCount(postedCount + 1);
    forget();
  }

  return {
    entry,
    accounts,
    plan,
    edited,
    isLoaded,
    postedCount,
    error: error ?? (isLoaded ? null : loadError),
    canSave,
    isPending,
    save,
    changeType,
    changeMode: (next: VoucherMode) => {
      setMode(next);
      writeVoucherMode(userId, next);
    },
    setDate,
    setNarration,
    setLines,
    changeSimple: (change: Partial<SimpleForm>) => setSimple((now) => ({ ...now, ...change })),
  };
}
