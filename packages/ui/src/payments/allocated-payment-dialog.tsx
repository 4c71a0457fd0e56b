import { type ReactNode, useEffect, useRef, useState } from "react";
import type { MoneyDirection, MoneyMethod } from "#shared/accounting/money-accounts.ts";
import { type Allocation, splitAllocationsOverTenders } from "#shared/documents/settlement.ts";
import { paiseOrZero, toPaise, toRupees } from "#shared/money/paise.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { errorText } from "#ui/api/errors.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatRupees, sumAmountsExact } from "#ui/lib/money-format.ts";
import { type AllocationCopy, type AllocationRow, isAllocationValid, useTypedShares } from "./allocation.ts";
import { AllocationTable } from "./allocation-table.tsx";
import { TenderAccountSelects } from "./money-account-select.tsx";
import { PaymentAmountHeader } from "./payment-dialog-parts.tsx";
import { ON_ACCOUNT_METHOD, type Tender } from "./split-payment.ts";
import { SplitPaymentPanel } from "./split-payment-panel.tsx";
import type { TenderAccounts } from "./tender-accounts.ts";
import type { SplitPayment } from "./use-split-payment.ts";
import { type AllocatedTender, useTenderOnce } from "./use-tender-once.ts";

interface AllocatedPaymentDialogProps<Method extends MoneyMethod> {
  title: string;
  party: { label: string; name: string; amount: string; caption: string };
  split: SplitPayment<Method>;
  direction: MoneyDirection;
  /** The open documents, with the share that is proposed for each. */
  rows: readonly AllocationRow[];
  /** How reading them goes. Without them the money would settle nothing. */
  read: { isFetching: boolean; isLoadingError: boolean; error: Error | null; refetch: () => unknown };
  /** Why this amount cannot be recorded. */
  problem?: string | undefined;
  texts: { date: string; method: string; submit: string; failed: TextKey };
  copy: AllocationCopy;
  guides: Record<"date" | "method" | "account" | "toggle" | "row" | "cancel" | "submit", string>;
  /** What else each tender carries. */
  details: readonly string[];
  record: (tender: AllocatedTender<Method>) => Promise<unknown>;
  onClose: () => void;
  onRecorded: () => void;
  /** The fields of the details. */
  children: ReactNode;
}

const DATE = /^\d{4}-\d{2}-\d{2}$/;

/** Money from a customer or to a supplier: how it is paid, and which open documents it settles. */
export function AllocatedPaymentDialog<Method extends MoneyMethod>(
  props: AllocatedPaymentDialogProps<Method>,
) {
  const { title, party, split, direction, read, problem, texts, copy, guides, children } = props;
  const { details, record, onClose, onRecorded } = props;
  const [date, setDate] = useState(businessToday);
  const [accounts, setAccounts] = useState<TenderAccounts>({});
  const [error, setError] = useState<string | null>(null);
  const [isBusy, setIsBusy] = useState(false);
  const tender = useTenderOnce(record, details);
  const isLeft = useIsLeft();
  const toast = useToast();
  const methodRef = useRef<HTMLElement>(null);
  const shownDue = useRef<string>(null);
  // The date is mostly right: typing begins with the amount, and takes its place also when what is due comes late.
  // biome-ignore lint/correctness/useExhaustiveDependencies: an amount that is being typed stays as it is.
  useEffect(() => {
    const field = methodRef.current?.querySelector("input");
    if (shownDue.current === null || (field === document.activeElement && !split.isTouched)) field?.select();
    shownDue.current = party.amount;
  }, [party.amount]);

  const tenders = split.tenders();
  const amount = tenders.reduce((sum, { amount: paid }) => sum + toPaise(paid), 0n);
  const shares = useTypedShares(amount);
  const rows = shares.withTyped(props.rows);
  const canRecord =
    amount > 0n &&
    !problem &&
    !read.isFetching &&
    !read.isLoadingError &&
    DATE.test(date) &&
    isAllocationValid(rows, amount);

  async function submit() {
    setError(null);
    setIsBusy(true);
    const parts = splitAllocationsOverTenders(
      tenders.map(({ method, amount: paid }) => ({ method, paise: toPaise(paid) })),
      rows.map(({ key, value }): Allocation => ({ key, paise: paiseOrZero(value) })),
    );
    let recorded = 0;
    try {
      for (const { method, paise, allocations } of parts) {
        const decided = { method, amount: toRupees(paise), date, accountId: accounts[method] ?? null };
        await tender.send(decided, allocations);
        recorded += 1;
      }
      if (!isLeft.current) onRecorded();
    } catch (failure) {
      const message = errorText(failure, texts.failed);
      const told = recorded > 0 ? `${partlyRecorded(tenders.slice(0, recorded))} ${message}` : message;
      if (isLeft.current) toast({ tone: "error", message: told });
      setError(told);
      if (recorded > 0) {
        // What is recorded must not be asked for again. Beside "on account" the other amounts stay as typed.
        split.activate(ON_ACCOUNT_METHOD);
        for (const { method } of tenders.slice(0, recorded)) split.remove(method);
      }
      setIsBusy(false);
    }
  }

  return (
    <Modal
      open
      size="lg"
      onClose={onClose}
      title={title}
      footer={
        <>
          <Button type="button" variant="ghost" onClick={onClose} {...guideId(guides.cancel)}>
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            data-enter-submit=""
            disabled={!canRecord}
            loading={isBusy}
            onClick={() => void submit()}
            {...guideId(guides.submit)}
          >
            {texts.submit}
          </Button>
        </>
      }
    >
      <div className="grid gap-4">
        <PaymentAmountHeader
          label={party.label}
          title={party.name}
          amount={party.amount}
          caption={party.caption}
        />
        {error && <Note tone="danger">{error}</Note>}
        <FormField label={texts.date} required className="max-w-44">
          {(field) => <DateInput {...field} value={date} onChange={setDate} guide={guides.date} />}
        </FormField>
        <section ref={methodRef} className="grid gap-2" {...guideId(guides.method)}>
          <h3 className="text-label font-medium text-ink-2">{texts.method}</h3>
          <SplitPaymentPanel
            split={split}
            size="lg"
            showCredit={false}
            showBalance={false}
            disabled={isBusy}
          />
          <TenderAccountSelects
            tenders={tenders}
            value={accounts}
            onChange={setAccounts}
            guide={guides.account}
            direction={direction}
          />
          {problem && <p className="text-danger-ink">{problem}</p>}
        </section>
        {children}
        {read.isLoadingError ? (
          <section className="rounded-(--radius) border border-line">
            <LoadFailed {...read} title={translate("ledger.receipt.loadError")} />
          </section>
        ) : (
          <AllocationTable
            rows={rows}
            amount={amount}
            isPending={read.isFetching}
            copy={copy}
            guides={guides}
            onChange={(key, value) => {
              tender.forget();
              shares.type(key, value);
            }}
          />
        )}
      </div>
    </Modal>
  );
}

const partlyRecorded = (tenders: readonly Tender[]) =>
  fillPlaceholders(translate("ledger.receipt.partlyRecorded"), {
    amount: formatRupees(sumAmountsExact(...tenders.map(({ amount }) => amount))),
  });

/** A dialog can be closed while its request runs. */
function useIsLeft() {
  const isLeft = useRef(false);
  useEffect(() => {
    isLeft.current = false;
    return () => {
      isLeft.current = true;
    };
  }, []);
  return isLeft;
}
