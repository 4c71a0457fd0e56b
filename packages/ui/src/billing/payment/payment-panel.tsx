import { type KeyboardEvent, type ReactNode, useRef } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TenderAccountSelects } from "#ui/kit/payment/money-account-select.tsx";
import { SplitPaymentPanel } from "#ui/kit/payment/split-payment-panel.tsx";
import { KeyCap } from "#ui/kit/shortcuts/key-cap.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { PANE_KEY, POS_SHORTCUT_HINTS } from "../constants.ts";
import { BEGINS_SALE } from "../hand-over/next-customer.ts";
import { BillPlate } from "./bill-plate.tsx";
import { type BillToPay, useBillPayment } from "./use-bill-payment.tsx";
import type { LastSale } from "./use-last-sale.ts";
import { usePaneKey } from "./use-pane-key.ts";

const GUIDES = {
  pos: {
    total: "billing.pos.total-value",
    savePrint: "billing.pos.save-btn",
    saveOnly: "billing.pos.save-only-btn",
    saveDraft: "billing.pos.save-draft-btn",
    discard: "billing.pos.discard-btn",
    receivedInto: "billing.pos.received-into",
  },
  quick: {
    total: "billing.quick-pos.total-value",
    savePrint: "billing.quick-pos.save-print",
    saveOnly: "billing.quick-pos.save-only",
    saveDraft: "billing.quick-pos.save-draft",
    discard: "billing.quick-pos.discard",
    receivedInto: "billing.quick-pos.received-into",
  },
};

interface PaymentPanelProps extends BillToPay {
  screen?: keyof typeof GUIDES;
  /** Beside the product grid there is less room: a single way to pay goes without a field. */
  isCompact?: boolean;
  lastSale: LastSale | null;
  /** Stands above the buttons that save. */
  children?: ReactNode;
}

/** Enter leads through the amounts to the button that saves, and leaves pressing it to the next Enter. */
function leadToSave(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== "Enter" || !(event.target instanceof HTMLInputElement)) return;
  // React also tells of the keys in dialogs that were opened from here.
  if (!event.currentTarget.contains(event.target)) return;
  event.preventDefault();
  const fields = [...event.currentTarget.querySelectorAll("input")];
  const next = fields[fields.indexOf(event.target) + 1];
  (next ?? event.currentTarget.querySelector<HTMLElement>("[data-enter-submit]"))?.focus();
  next?.select();
}

/** Takes the money and saves the bill. A new bill gets a new panel: nothing typed here outlives its sale. */
export function PaymentPanel(props: PaymentPanelProps) {
  const { work, screen = "pos", isCompact = false } = props;
  const { blockedReason, softNotice, creditAllowed } = work.checks;
  const { busy, editPayments: edit } = props.save;
  const payment = useBillPayment(props);
  const { isEstimate, hasWork, split, isOnScreen, isBlocked, requestSave, saveDraft } = payment;
  const guides = GUIDES[screen];
  const paneRef = useRef<HTMLElement>(null);
  usePaneKey(paneRef, isOnScreen && !isEstimate ? split : null);
  const printOptions = translate("billing.pos.printOptions");

  return (
    <section
      ref={paneRef}
      aria-label={translate("billing.pos.payment")}
      onKeyDown={leadToSave}
      className="grid flex-none gap-2"
    >
      <div {...guideId(guides.total)}>
        <BillPlate
          total={work.totals.total}
          lastSale={props.lastSale}
          rest={payment.rest}
          accountNote={payment.accountNote}
          inline={isCompact}
        />
      </div>
      {edit?.note && <p className="text-label text-ink-2">{edit.note}</p>}
      {isOnScreen && (
        <div
          title={isEstimate ? translate("billing.pos.estimateNoPayment") : undefined}
          className="grid gap-2"
          {...BEGINS_SALE}
        >
          <h2 className="flex items-center justify-between text-label font-medium text-ink-2">
            {translate("billing.pos.payment")}
            <KeyCap>{PANE_KEY}</KeyCap>
          </h2>
          <SplitPaymentPanel
            split={split}
            creditAllowed={creditAllowed}
            disabled={isEstimate}
            size={isCompact ? "sm" : "md"}
            // An issued invoice shows what was paid on it, which may be no longer all.
            amounts={isCompact && !edit ? "whenSplit" : "always"}
            showBalance={false}
          />
          {!isEstimate && (
            <TenderAccountSelects
              quiet
              tenders={payment.paidNow}
              value={payment.accounts}
              onChange={payment.setAccounts}
              guide={guides.receivedInto}
            />
          )}
        </div>
      )}
      {props.children}
      <div className="flex gap-2">
        <Button
          size="railSave"
          className="w-auto flex-1"
          data-enter-submit=""
          disabled={isBlocked}
          loading={busy}
          onClick={() => requestSave(true)}
          guide={guides.savePrint}
        >
          {translate(isEstimate ? "billing.invoice.save" : "billing.pos.savePrint")}
          <KeyCap>{isEstimate ? POS_SHORTCUT_HINTS.saveOnly : POS_SHORTCUT_HINTS.savePrint}</KeyCap>
        </Button>
        {screen === "pos" && (
          <Button
            type="button"
            variant="ghost"
            className="h-(--h-save) px-2"
            disabled
            title={translate("billing.pos.printOptionsSoon")}
            aria-label={printOptions}
            guide="billing.pos.print-options-btn"
          >
            <Icon name="print" />
          </Button>
        )}
      </div>
      <p
        // An empty bill after each saved one is nothing to be alarmed about: it would drown what was saved.
        role={hasWork ? "alert" : undefined}
        className={classList("min-h-8 text-label", noticeTone(blockedReason !== null, hasWork))}
      >
        {blockedReason ?? softNotice}
      </p>
      <div className="grid grid-cols-2 gap-2">
        {!isEstimate && (
          <Button
            variant="ghost"
            className="justify-between"
            disabled={isBlocked}
            onClick={() => requestSave(false)}
            guide={guides.saveOnly}
          >
            {translate("billing.pos.saveOnly")}
            <KeyCap>{POS_SHORTCUT_HINTS.saveOnly}</KeyCap>
          </Button>
        )}
        {saveDraft && (
          <Button variant="ghost" disabled={busy} onClick={saveDraft} guide={guides.saveDraft}>
            {translate("billing.draft.saveAsDraft")}
          </Button>
        )}
        <Button
          variant={saveDraft ? "subtle" : "ghost"}
          className={classList(saveDraft ? "col-span-2" : "justify-between")}
          onClick={props.onDiscard}
          guide={guides.discard}
        >
          {translate("billing.pos.discard")}
          <KeyCap>{POS_SHORTCUT_HINTS.discard}</KeyCap>
        </Button>
      </div>
      {payment.dialogs}
    </section>
  );
}

/** Nothing is wrong with a bill that was not begun. */
export function noticeTone(isRefusal: boolean, hasWork: boolean): string {
  if (!hasWork) return "text-ink-3";
  return isRefusal ? "text-danger-ink" : "text-warning-ink";
}
