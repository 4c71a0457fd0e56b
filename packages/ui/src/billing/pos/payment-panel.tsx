import { useEffect, useRef, useState } from "react";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillPaymentMode, PaymentMethod } from "#shared/commerce/fields.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { KeyCap } from "#ui/kit/shortcuts/key-cap.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { TenderAccountSelects } from "#ui/payments/money-account-select.tsx";
import { SplitPaymentPanel } from "#ui/payments/split-payment-panel.tsx";
import { moneyAccountField, type TenderAccounts, tenderAccountMap } from "#ui/payments/tender-accounts.ts";
import { useSplitPayment } from "#ui/payments/use-split-payment.ts";
import { POS_SHORTCUT_HINTS, type PosDocType } from "../constants.ts";
import { CheckoutModal } from "../controls/checkout-modal.tsx";
import { useDiscardConfirm } from "../controls/discard-confirm.tsx";
import { PANE_KEY, usePaneKey } from "./use-pane-key.ts";

/** The payments of an issued bill that is being corrected. */
export interface EditPayments {
  /** Whether they may change. */
  allowTenders: boolean;
  tenders: readonly { method: PaymentMethod; amount: string; moneyAccountId?: string | null }[];
  note: string | null;
}

const GUIDES = {
  pos: {
    savePrint: "billing.pos.save-btn",
    saveOnly: "billing.pos.save-only-btn",
    saveDraft: "billing.pos.save-draft-btn",
    discard: "billing.pos.discard-btn",
    receivedInto: "billing.pos.received-into",
  },
  quick: {
    savePrint: "billing.quick-pos.save-print",
    saveOnly: "billing.quick-pos.save-only",
    saveDraft: "billing.quick-pos.save-draft",
    discard: "billing.quick-pos.discard",
    receivedInto: "billing.quick-pos.received-into",
  },
};

interface PaymentPanelProps {
  /** The quick grid has less room: a single way to pay goes without a field. */
  screen?: keyof typeof GUIDES;
  total: string;
  busy: boolean;
  /** Goods are still on their way onto the bill: a save waits for them. */
  isFilling?: boolean;
  customerPhone: string | null;
  creditAllowed: boolean;
  whatsapp: boolean;
  onWhatsapp: (on: boolean) => void;
  onSave: (payments: readonly PaymentInput[], options: { print: boolean }) => Promise<void>;
  onDiscard: () => void;
  docType?: PosDocType;
  defaultFullyPaid?: boolean;
  paymentMode?: BillPaymentMode | "none";
  paymentEntry?: "inline" | "modal";
  showWhatsapp?: boolean;
  blockedReason?: string | null;
  softNotice?: string | null;
  onSaveDraft?: (() => void) | undefined;
  edit?: EditPayments | null;
  hasWork?: boolean;
}

/** Takes the money and saves the bill. A new bill gets a new panel: nothing typed here outlives its sale. */
export function PaymentPanel(props: PaymentPanelProps) {
  const { total, busy, isFilling = false, onSave, onSaveDraft, edit = null, creditAllowed } = props;
  const { docType = "invoice", defaultFullyPaid = true, paymentMode = "cash", hasWork = true } = props;
  const { paymentEntry = "inline", blockedReason = null, softNotice = null, screen = "pos" } = props;
  const guides = GUIDES[screen];
  const isCompact = screen === "quick";

  const isEstimate = docType === "estimate";
  const asksInDialog = paymentEntry === "modal" && !isEstimate && !edit;
  const showsPayment = edit ? edit.allowTenders : paymentEntry === "inline";
  const [checkout, setCheckout] = useState<{ print: boolean } | null>(null);

  const split = useSplitPayment(total, !edit && defaultFullyPaid, paymentMode);
  const [accounts, setAccounts] = useState<TenderAccounts>({});
  const recorded = edit?.allowTenders ? edit.tenders : null;
  const latest = useRef(split);
  useEffect(() => {
    latest.current = split;
  });
  useEffect(() => latest.current.applyDefault(paymentMode), [paymentMode]);
  useEffect(() => {
    if (!recorded) return;
    latest.current.seed(recorded);
    setAccounts(tenderAccountMap(recorded));
  }, [recorded]);

  const isBlocked = busy || blockedReason !== null;
  function save(print: boolean) {
    if (isBlocked || checkout) return;
    if (asksInDialog) return setCheckout({ print });
    const given = edit ? (recorded ? split.payments() : []) : split.billPayments();
    void onSave(
      given.map((tender) => ({ ...tender, ...moneyAccountField(accounts, tender.method) })),
      { print },
    );
  }

  // A hand may be faster than the search for a scanned code: those goods belong on this bill too.
  const [waiting, setWaiting] = useState<{ print: boolean } | null>(null);
  const requestSave = (print: boolean) => (isFilling ? setWaiting({ print }) : save(print));
  useEffect(() => {
    if (!waiting || isFilling) return;
    setWaiting(null);
    save(waiting.print);
  });

  useCompleteShortcuts(
    () => requestSave(false),
    () => requestSave(true),
  );
  const draft = isEstimate ? undefined : onSaveDraft;
  useShortcut("saveDraft", () => {
    if (!busy) draft?.();
  });
  const discard = useDiscardConfirm(hasWork, props.onDiscard);
  const paneRef = useRef<HTMLElement>(null);
  usePaneKey(paneRef);
  const printOptions = translate("billing.pos.printOptions");

  return (
    <section
      aria-label={translate("billing.pos.payment")}
      data-enter-scope=""
      className="grid flex-none gap-2"
    >
      {edit?.note && <p className="text-label text-ink-2">{edit.note}</p>}
      {showsPayment && (
        <div
          title={isEstimate ? translate("billing.pos.estimateNoPayment") : undefined}
          className="grid gap-2"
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
            amounts={isCompact ? "whenSplit" : "always"}
            showBalance={!isCompact || split.active.length !== 1 || split.creditActive}
          />
          {!isEstimate && (
            <TenderAccountSelects
              quiet
              tenders={split.payments()}
              value={accounts}
              onChange={setAccounts}
              guide={guides.receivedInto}
            />
          )}
        </div>
      )}
      {props.showWhatsapp && (
        <WhatsappRow
          isEstimate={isEstimate}
          hasPhone={Boolean(props.customerPhone)}
          checked={props.whatsapp}
          onChange={props.onWhatsapp}
        />
      )}
      <div className="flex gap-2">
        <Button
          type="button"
          size="railSave"
          className="w-auto flex-1"
          data-enter-submit=""
          disabled={isBlocked}
          loading={busy}
          onClick={() => requestSave(true)}
          {...guideId(guides.savePrint)}
        >
          {translate("billing.pos.savePrint")}
          <KeyCap>{POS_SHORTCUT_HINTS.savePrint}</KeyCap>
        </Button>
        {!isCompact && (
          <Button
            type="button"
            variant="ghost"
            className="h-(--h-save) px-2"
            disabled
            title={translate("billing.pos.printOptionsSoon")}
            aria-label={printOptions}
            {...guideId("billing.pos.print-options-btn")}
          >
            <Icon name="print" />
          </Button>
        )}
      </div>
      <p
        role="alert"
        className={classList("min-h-4 text-label", noticeTone(blockedReason !== null, hasWork))}
      >
        {blockedReason ?? softNotice}
      </p>
      <div className="grid grid-cols-2 gap-2">
        <Button
          type="button"
          variant="ghost"
          className="justify-between"
          disabled={isBlocked}
          onClick={() => requestSave(false)}
          {...guideId(guides.saveOnly)}
        >
          {translate("billing.pos.saveOnly")}
          <KeyCap>{POS_SHORTCUT_HINTS.saveOnly}</KeyCap>
        </Button>
        {draft && (
          <Button
            type="button"
            variant="ghost"
            disabled={busy}
            onClick={draft}
            {...guideId(guides.saveDraft)}
          >
            {translate("billing.draft.saveAsDraft")}
          </Button>
        )}
        <Button
          type="button"
          variant={draft ? "subtle" : "ghost"}
          className={classList(draft ? "col-span-2" : "justify-between")}
          onClick={props.onDiscard}
          {...guideId(guides.discard)}
        >
          {translate("billing.pos.discard")}
          <KeyCap>{POS_SHORTCUT_HINTS.discard}</KeyCap>
        </Button>
      </div>
      {checkout && (
        <CheckoutModal
          total={total}
          creditAllowed={creditAllowed}
          defaultFullyPaid={defaultFullyPaid}
          paymentMode={paymentMode}
          busy={busy}
          print={checkout.print}
          onConfirm={(payments) => void onSave(payments, checkout).finally(() => setCheckout(null))}
          onClose={() => setCheckout(null)}
        />
      )}
      {discard.dialog}
    </section>
  );
}

/** Nothing is wrong with a bill that was not begun. */
function noticeTone(isRefusal: boolean, hasWork: boolean): string {
  if (!hasWork) return "text-ink-3";
  return isRefusal ? "text-danger-ink" : "text-warning-ink";
}

interface WhatsappRowProps {
  isEstimate: boolean;
  hasPhone: boolean;
  checked: boolean;
  onChange: (on: boolean) => void;
}

function WhatsappRow({ isEstimate, hasPhone, checked, onChange }: WhatsappRowProps) {
  const canShare = hasPhone && !isEstimate;
  const reason = isEstimate ? "billing.pos.estimateNoShare" : "billing.pos.whatsappNeedsPhone";
  const label = translate("billing.pos.sendWhatsapp");
  return (
    <div
      title={canShare ? undefined : translate(reason)}
      className={classList("flex items-center gap-2", canShare ? "text-ink-2" : "text-ink-off")}
    >
      <Icon name="whatsapp" />
      <span className="flex-1">{label}</span>
      <ToggleSwitch
        ariaLabel={label}
        checked={canShare && checked}
        disabled={!canShare}
        onChange={onChange}
      />
    </div>
  );
}
