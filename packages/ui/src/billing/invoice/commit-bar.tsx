import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { KeyCap } from "#ui/kit/shortcuts/key-cap.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatAmount, formatRupees } from "#ui/lib/money-format.ts";
import { POS_SHORTCUT_HINTS } from "../constants.ts";
import { restOf } from "../payment/bill-plate.tsx";
import { noticeTone } from "../payment/payment-panel.tsx";
import type { BillPayment, BillToPay } from "../payment/use-bill-payment.tsx";

interface InvoiceCommitBarProps extends BillToPay {
  payment: BillPayment;
}

/** "Cash ₹500.00 · Change to return ₹108.00": the fields for it may lie below the edge of the window. */
function paymentText({ split, isOnScreen, rest, accountNote }: BillPayment): string {
  const tenders = isOnScreen ? split.billPayments() : [];
  const left = rest && restOf(rest.change, rest.creditActive, accountNote);
  return [
    ...tenders.map(
      ({ method, amount }) => `${translate(`billing.pos.method.${method}`)} ${formatRupees(amount)}`,
    ),
    ...(left ? [`${left.label} ₹${left.amount}`] : []),
    ...(left?.note ? [left.note] : []),
  ].join(" · ");
}

/** The total and the ways to end the work on a document, always in sight. */
export function InvoiceCommitBar({ work, save, payment, onDiscard }: InvoiceCommitBarProps) {
  const { blockedReason, softNotice } = work.checks;
  const { busy, editPayments: edit } = save;
  const { isEstimate, hasWork, isBlocked, requestSave, saveDraft } = payment;
  return (
    <div className="flex flex-none items-center gap-2 border-t border-line bg-sunken px-3 py-2">
      <Plate
        inline
        label={translate("billing.pos.total")}
        amount={formatAmount(work.totals.total)}
        className="min-w-52"
      />
      <span className="text-label text-ink-2">
        {[edit?.note, hasWork && !isEstimate && paymentText(payment)].filter(Boolean).join(" ")}
      </span>
      <p
        role={hasWork ? "alert" : undefined}
        className={classList(
          "ml-auto min-w-0 text-right text-label",
          noticeTone(blockedReason !== null, hasWork),
        )}
      >
        {blockedReason ?? softNotice}
      </p>
      <Button variant="ghost" size="commitBar" onClick={onDiscard} guide="billing.invoice.discard">
        {translate("common.discard")}
      </Button>
      {saveDraft && (
        <Button
          variant="ghost"
          size="commitBar"
          data-saves=""
          disabled={busy}
          onClick={saveDraft}
          guide="billing.invoice.save-draft"
        >
          {translate("billing.draft.saveAsDraft")}
        </Button>
      )}
      {!isEstimate && (
        <Button
          variant="ghost"
          size="commitBar"
          data-saves=""
          disabled={isBlocked}
          onClick={() => requestSave(false)}
          guide="billing.invoice.save"
        >
          {translate("billing.invoice.save")}
          <KeyCap>{POS_SHORTCUT_HINTS.saveOnly}</KeyCap>
        </Button>
      )}
      <Button
        size="commitBar"
        data-enter-submit=""
        disabled={isBlocked}
        loading={busy}
        onClick={() => requestSave(!isEstimate)}
        guide="billing.invoice.save-print"
      >
        {/* An estimate is saved here and printed from its list. */}
        {translate(isEstimate ? "billing.invoice.save" : "billing.pos.savePrint")}
        <KeyCap>{isEstimate ? POS_SHORTCUT_HINTS.saveOnly : POS_SHORTCUT_HINTS.savePrint}</KeyCap>
      </Button>
    </div>
  );
}
