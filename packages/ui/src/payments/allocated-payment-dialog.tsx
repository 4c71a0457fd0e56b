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
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { formatRupees, sumAmountsExact } from "#ui/lib/money-format.ts";
import { type AllocationCopy, type AllocationRow, isAllocationValid, useTypedShares } from "./allocation.ts";
import { AllocationTable } from "./allocation-table.tsx";
import { TenderAccountSelects } from "./money-account-select.tsx";
import { PaymentAmountHeader } from "./payment-dialog-parts.tsx";
import type { Tender } from "./split-payment.ts";
import { SplitPaymentPanel } from "./split-payment-panel.tsx";
import type { TenderAccounts } from "./tender-accounts.ts";
import type { SplitPayment } from "./use-split-payment.ts";

/** One tender, ready to be recorded. */
export interface AllocatedTender<Method extends MoneyMethod> {
  method: Method;
  amount: string;
  date: string;
  /** Null for the account that the shop's settings name. */
  accountId: string | null;
  allocations: { key: string; amount: string }[];
  idempotencyKey: string;
}

interface AllocatedPaymentDialogProps<Method extends MoneyMethod> {
  title: string;
  party: { label: string; name: string; amount: string; caption: string };
  split: SplitPayment<Method>;
  direction: MoneyDirection;
  /** The open documents, with the share that is proposed for each. */
  rows: readonly AllocationRow[];
  /** They are on their way. */
  isLoading: boolean;
  /** Why this amount cannot be recorded. */
  problem?: string | undefined;
  texts: { date: string; method: string; submit: string; failed: TextKey };
  copy: AllocationCopy;
  guides: Record<"date" | "method" | "account" | "toggle" | "row" | "cancel" | "submit", string>;
  record: (tender: AllocatedTender<Method>) => Promise<unknown>;
  onClose: () => void;
  onRecorded: () => void;
  /** What few payments carry: a reference, a note. */
  children: ReactNode;
}

const DATE = /^\d{4}-\d{2}-\d{2}$/;

/** Money from a customer or to a supplier: how it is paid, and which open documents it settles. */
export function AllocatedPaymentDialog<Method extends MoneyMethod>(
  props: AllocatedPaymentDialogProps<Method>,
) {
  const { title, party, split, direction, isLoading, problem, texts, copy, guides, children } = props;
  const { record, onClose, onRecorded } = props;
  const [date, setDate] = useState(businessToday);
  const [accounts, setAccounts] = useState<TenderAccounts>({});
  const [error, setError] = useState<string | null>(null);
  const [isBusy, setIsBusy] = useState(false);
  // Sent again after a lost reply, a tender is not taken twice; another amount is another tender.
  const keys = useRef(new Map<string, string>());
  const methodRef = useRef<HTMLElement>(null);
  // The date is mostly right: typing begins with the amount.
  useEffect(() => methodRef.current?.querySelector("input")?.select(), []);

  const tenders = split.tenders();
  const amount = tenders.reduce((sum, tender) => sum + toPaise(tender.amount), 0n);
  const shares = useTypedShares(amount);
  const rows = shares.withTyped(props.rows);
  const canRecord =
    amount > 0n && !problem && !isLoading && DATE.test(date) && isAllocationValid(rows, amount);

  async function submit() {
    setError(null);
    setIsBusy(true);
    const parts = splitAllocationsOverTenders(
      tenders.map((tender) => ({ method: tender.method, paise: toPaise(tender.amount) })),
      rows.map(({ key, value }): Allocation => ({ key, paise: paiseOrZero(value) })),
    );
    let recorded = 0;
    try {
      for (const { method, paise, allocations } of parts) {
        const tender = `${method} ${paise}`;
        const idempotencyKey = keys.current.get(tender) ?? crypto.randomUUID();
        keys.current.set(tender, idempotencyKey);
        await record({
          method,
          amount: toRupees(paise),
          date,
          accountId: accounts[method] ?? null,
          allocations: allocations.map((share) => ({ key: share.key, amount: toRupees(share.paise) })),
          idempotencyKey,
        });
        keys.current.delete(tender);
        recorded += 1;
      }
      onRecorded();
    } catch (failure) {
      const message = errorText(failure, texts.failed);
      setError(recorded > 0 ? `${partlyRecorded(tenders.slice(0, recorded))} ${message}` : message);
      // What is recorded must not be asked for again.
      if (recorded > 0) split.seed(tenders.slice(recorded));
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
        <AllocationTable
          rows={rows}
          amount={amount}
          isPending={isLoading}
          copy={copy}
          guides={guides}
          onChange={shares.type}
        />
      </div>
    </Modal>
  );
}

const partlyRecorded = (tenders: readonly Tender[]) =>
  fillPlaceholders(translate("ledger.receipt.partlyRecorded"), {
    amount: formatRupees(sumAmountsExact(...tenders.map(({ amount }) => amount))),
  });
