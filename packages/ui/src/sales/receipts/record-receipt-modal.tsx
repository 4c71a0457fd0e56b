/*
 * Takes a payment towards a customer's account and books it as a receipt. On opening, the balance
 * and the existing receipts are read, and the amount owed fills the payment field. The amount paid
 * is sent to the server, whose proposal is reordered into the rows of the allocation dialog. When
 * the user submits, `useRecordReceipt` sends the tender with its allocations. Sums are compared
 * and added as bigint paise, and turned into rupee strings for display and for requests.
 */
import { useState } from "react";
import type { PaymentMethod } from "#shared/commerce/fields.ts";
import type { ReceiptAllocationSuggestion, ReceiptResponse } from "#shared/commerce/receipts.ts";
import { allocateOutstanding } from "#shared/documents/settlement.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { api } from "#ui/api/endpoints.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { dueAndAdvance } from "#ui/data/customers.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { furtherMoney } from "#ui/data/further.ts";
import { useReadNow } from "#ui/data/reads.ts";
import { type BookedPayment, bookedSince } from "#ui/data/tenders.ts";
import { useSaveOnce } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { askIfAdvance } from "#ui/kit/payment/owes-less.ts";
import { RevealFieldToggle } from "#ui/kit/payment/payment-dialog-parts.tsx";
import { useSplitPayment } from "#ui/kit/payment/use-split-payment.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { AllocatedPaymentDialog, type SentTender } from "#ui/payment-dialogs/allocated-payment-dialog.tsx";
import type { AllocationRow } from "#ui/payment-dialogs/allocation.ts";
import { useOpening } from "#ui/payment-dialogs/use-opening.ts";

const GUIDES = {
  date: "ledger.receipt.date",
  method: "ledger.receipt.method",
  account: "ledger.receipt.received-into",
  toggle: "ledger.receipt.allocation-toggle",
  row: "ledger.receipt.allocate-row",
  cancel: "ledger.receipt.cancel",
  submit: "ledger.receipt.submit",
};

interface RecordReceiptModalProps {
  customerId: string;
  name: string;
  /** What the list behind says is owed, perhaps to one branch alone. */
  due?: string | undefined;
  onClose: () => void;
}

/**
 * Gives listed receipts and a newly created one the same shape, so that they can be compared with
 * each other.
 */
const asBooked = ({ id, receiptNumber, method, amount }: ReceiptResponse): BookedPayment => ({
  id,
  number: receiptNumber,
  method,
  amount,
});

/** The latest come first. Whoever collects money need not see what others have collected. */
const readReceipts = (customerId: string) =>
  api.receipts.list({ customerId }).then(
    ({ items }) => items.map(asBooked),
    (error) => {
      // Counts as an empty list, so that the dialog still opens without the right to see receipts.
      // Any other error is thrown on and makes the read fail.
      if (isForbiddenError(error)) return [];
      throw error;
    },
  );

async function readAccount(customerId: string) {
  const customer = await api.customers.get(customerId);
  // Signed, because a balance below zero means that the customer is in credit.
  return { balance: toPaiseSigned(customer.balanceDue), both: dueAndAdvance(customer) };
}

interface CustomerTender {
  customerId: string;
  reference: string;
  note: string;
  tender: SentTender<PaymentMethod>;
}

const useRecordReceipt = (name: string) =>
  useSaveOnce<CustomerTender, BookedPayment>({
    about: ({ customerId }) => `receipt of customer ${customerId}`,
    nameOf: ({ number }) => number,
    further: (saved, { tender }) => furtherMoney([saved], [tender]),
    isOfBranch: true,
    // Reads the receipts again, as the list from the opening cannot hold one that was booked
    // later. This dialog takes a single tender, so it is passed as a list of one.
    madeBefore: async ({ customerId, tender }, { tender: now }) =>
      bookedSince(tender, tender, { ...now, tenders: [now] }, await readReceipts(customerId)),
    async send({ customerId, reference, note, tender }, idempotencyKey) {
      const receipt = {
        customerId,
        method: tender.method,
        amount: tender.amount,
        receiptDate: tender.date,
        idempotencyKey,
        ...(tender.accountId && { moneyAccountId: tender.accountId }),
        ...(reference && { reference }),
        ...(note && { note }),
      };
      // The key of a row is its bill id, as `allocationRow` sets it.
      const allocations = tender.allocations.map(({ key, amount }) => ({ billId: key, amount }));
      // Left out when nothing is owed, rather than sent as zero.
      const owedAsShown = toPaise(tender.owed) > 0n ? { owedAsShown: tender.owed } : {};
      try {
        // The `await` has to stay inside the `try`: with the bare promise returned, a refusal
        // would get past the `catch`.
        return asBooked(await api.receipts.create({ ...receipt, allocations, ...owedAsShown }));
      } catch (refusal) {
        // Without a yes the refusal goes on to the caller. After a yes the same receipt is sent
        // again with the same idempotency key, but without `allocations` and `owedAsShown`.
        if (!(await askIfAdvance(refusal, name, tender.amount))) throw refusal;
        // The invoices that were chosen may be paid by now: the server settles those that are left.
        return asBooked(await api.receipts.create(receipt));
      }
    },
  });

/** Takes money that a customer pays on his account, not at a bill. */
export function RecordReceiptModal({ customerId, name, due, onClose }: RecordReceiptModalProps) {
  const [reference, setReference] = useState("");
  const [note, setNote] = useState("");
  const receipt = useRecordReceipt(name);

  const account = useFresh({
    queryKey: ["receipts", "account", customerId],
    queryFn: async () => {
      // Both reads must succeed before the dialog has an opening state, so that the balance and
      // the known receipts come from about the same moment.
      const [read, receipts] = await Promise.all([readAccount(customerId), readReceipts(customerId)]);
      return { ...read, known: receipts.map(({ id }) => id) };
    },
  });
  const opening = useOpening(account.row);
  // Undefined means not read yet, which the dialog shows as "…"; it must not be taken for a
  // balance of zero.
  const balance = opening.row?.balance;
  const owed = balance === undefined ? undefined : opening.less(balance);
  const isInCredit = balance !== undefined && balance < 0n;
  const listed = due === undefined ? undefined : opening.less(toPaise(due));
  // The smaller of the two is proposed. If the list shows 300 for one branch and the customer owes
  // 500 in all, the field starts at 300; if the list says 500 and only 300 is still owed, it also
  // starts at 300.
  const asked = owed && listed !== undefined && listed < owed ? listed : owed;

  async function countPaid() {
    const now = await readAccount(customerId).catch(() => undefined);
    // The fall in the balance is taken as paid meanwhile: 50000n paise at the opening and 20000n
    // now hands on 30000n. If the read fails, nothing is changed.
    if (now && balance !== undefined) opening.bookAll(balance - now.balance);
  }

  // Both undefined and 0n are falsy, so the field starts empty when nothing is owed or the balance
  // is still unknown.
  const split = useSplitPayment(asked ? toRupees(asked) : "", "debt");
  // The proposal depends on the amount paid, so a changed amount asks for a new one.
  const proposal = useReadNow(api.receipts.suggest, {
    customerId,
    amount: split.paid === "0.00" ? "0" : split.paid,
  });
  const elsewhere = owedElsewhere(proposal.data?.invoices ?? []);

  return (
    <AllocatedPaymentDialog
      words="ledger.receipt"
      party={{
        label: translate("ledger.receipt.collectingFrom"),
        name,
        amount: owed === undefined ? "…" : formatRupees(toRupees(isInCredit ? -balance : owed)),
        caption: [
          translate(isInCredit ? "ledger.inCredit" : "ledger.receipt.outstanding"),
          opening.row?.both,
          elsewhere,
        ]
          .filter(Boolean)
          .join(" · "),
        isInFavour: isInCredit,
      }}
      owed={owed}
      split={split}
      direction="in"
      rows={ownFirst(proposal.data?.invoices ?? [])}
      read={{
        isReading: account.isReading || proposal.isFetching,
        error: account.error ?? (proposal.isLoadingError ? proposal.error : null),
        // Both are read again, because the error on show may come from either; that of the account
        // goes first.
        retry: () => {
          account.retry();
          void proposal.refetch();
        },
      }}
      known={opening.row?.known ?? []}
      // Where no more is paid than is owed, what no invoice takes is for a balance from before.
      restHint={
        owed === undefined || toPaise(split.paid) > owed ? undefined : "ledger.receipt.oldBalanceHint"
      }
      guides={GUIDES}
      details={[reference.trim(), note.trim()]}
      record={(tender) =>
        receipt.mutateAsync({ customerId, reference: reference.trim(), note: note.trim(), tender })
      }
      onBooked={opening.book}
      onRefused={countPaid}
      onClose={onClose}
    >
      <RevealFieldToggle label={translate("ledger.receipt.addDetails")} guide="ledger.receipt.add-details">
        <div className="grid grid-cols-2 gap-3">
          <TextField
            label={translate("ledger.receipt.reference")}
            // The button that revealed it has lost the focus.
            autoFocus
            maxLength={120}
            value={reference}
            placeholder={translate("ledger.receipt.referencePlaceholder")}
            onChange={setReference}
            guide="ledger.receipt.reference"
          />
          <TextField
            label={translate("ledger.receipt.note")}
            maxLength={500}
            value={note}
            placeholder={translate("common.optional")}
            onChange={setNote}
            guide="ledger.receipt.note"
          />
        </div>
      </RevealFieldToggle>
    </AllocatedPaymentDialog>
  );
}

/** The list behind may show what is owed to one branch; the customer pays for the whole shop. */
function owedElsewhere(invoices: readonly ReceiptAllocationSuggestion[]): string | null {
  const others = invoices.filter(({ branchName }) => branchName);
  // The caption filters out null, so that no separator is left behind.
  if (others.length === 0) return null;
  const amount = formatRupees(
    toRupees(others.reduce((sum, { outstanding }) => sum + toPaise(outstanding), 0n)),
  );
  // The set names a branch once, however many of its invoices are open.
  const branches = [...new Set(others.map(({ branchName }) => branchName))].join(", ");
  return translate("ledger.receipt.owedElsewhere", { amount, branches });
}

/** Money that is taken at a branch settles what is owed there, before it settles what other branches are owed. */
function ownFirst(invoices: readonly ReceiptAllocationSuggestion[]): AllocationRow[] {
  // Filtering twice keeps the server's order within each group; only the groups change places.
  const ordered = [
    ...invoices.filter(({ branchName }) => !branchName),
    ...invoices.filter(({ branchName }) => branchName),
  ];
  // The total that the server suggested is kept, and only its spread changes. If it put 400 on
  // another branch's invoice of 500 and nothing on an own one of 300, `settled` is 400: the own
  // invoice now gets 300 and the other 100.
  const settled = invoices.reduce((sum, { suggested }) => sum + toPaise(suggested), 0n);
  const shares = allocateOutstanding(
    ordered.map(({ billId, outstanding }) => ({ key: billId, outstanding: toPaise(outstanding) })),
    settled,
  );
  // An invoice without a share still gets a row, with a value of zero, so that the user can put
  // money on it.
  return ordered.map((invoice) => allocationRow(invoice, toRupees(shares.get(invoice.billId) ?? 0n)));
}

/**
 * An invoice "12" of another branch reads "12 · North", an own one just "12"; one without a number
 * shows "-".
 */
const allocationRow = (invoice: ReceiptAllocationSuggestion, value: string): AllocationRow => ({
  key: invoice.billId,
  reference: [invoice.billNumber ?? "-", invoice.branchName].filter(Boolean).join(" · "),
  date: invoice.invoiceDate,
  daysOverdue: invoice.daysOverdue,
  outstanding: invoice.outstanding,
  value,
});
