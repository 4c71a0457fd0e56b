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
import { POS_SHORTCUT_HINTS, type PosDocType } from "../constants.ts";
import { useDiscardConfirm } from "../controls/discard-confirm.tsx";
import { useSplitPayment } from "./split-payment.ts";
import { SplitPaymentPanel } from "./split-payment-panel.tsx";

/** An issued bill that is being corrected: whether its payments may change, and what to say of them. */
export interface EditPayments {
  allowTenders: boolean;
  tenders: readonly { method: PaymentMethod; amount: string; moneyAccountId?: string | null }[];
  note: string | null;
}

interface PaymentPanelProps {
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
  const { total, busy, isFilling = false, onSave, onSaveDraft, edit = null } = props;
  const { docType = "invoice", defaultFullyPaid = true, paymentMode = "cash", hasWork = true } = props;
  const { paymentEntry = "inline", blockedReason = null, softNotice = null, creditAllowed } = props;

  const isEstimate = docType === "estimate";
  const split = useSplitPayment(total, edit ? false : defaultFullyPaid, paymentMode);
  const showsPayment = edit ? edit.allowTenders : paymentEntry === "inline";

  const { applyDefault } = split;
  const latestDefault = useRef(applyDefault);
  useEffect(() => {
    latestDefault.current = applyDefault;
  });
  useEffect(() => latestDefault.current(paymentMode), [paymentMode]);

  // A hand may be faster than the search of a scanned code: its goods belong on this bill.
  const [waiting, setWaiting] = useState<{ print: boolean } | null>(null);
  const isBlocked = busy || blockedReason !== null;
  function save(print: boolean) {
    if (isFilling) return setWaiting({ print });
    if (isBlocked) return;
    void onSave(edit ? (edit.allowTenders ? split.payments() : []) : split.billPayments(), { print });
  }
  useEffect(() => {
    if (!waiting || isFilling) return;
    setWaiting(null);
    save(waiting.print);
  });

  useCompleteShortcuts(
    () => save(false),
    () => save(true),
  );
  const savesDraft = onSaveDraft !== undefined && !isEstimate;
  useShortcut("saveDraft", () => (savesDraft && !busy ? onSaveDraft() : undefined));
  const discard = useDiscardConfirm(hasWork, props.onDiscard);

  return (
    <section
      aria-label={translate("billing.pos.payment")}
      data-enter-scope=""
      className="grid flex-none gap-2"
    >
      {edit?.note && <p className="text-label text-ink-2">{edit.note}</p>}
      {showsPayment && (
        <div title={isEstimate ? translate("billing.pos.estimateNoPayment") : undefined}>
          <SplitPaymentPanel split={split} creditAllowed={creditAllowed} disabled={isEstimate} />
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
      <Button
        type="button"
        size="railSave"
        data-enter-submit=""
        disabled={isBlocked && !isFilling}
        loading={busy}
        onClick={() => save(true)}
        {...guideId("billing.pos.save-btn")}
      >
        {translate("billing.pos.savePrint")}
        <KeyCap>{POS_SHORTCUT_HINTS.savePrint}</KeyCap>
      </Button>
      <p
        role="alert"
        className={classList("min-h-4 text-label", blockedReason ? "text-danger-ink" : "text-warning-ink")}
      >
        {blockedReason ?? softNotice}
      </p>
      <div className="grid grid-cols-2 gap-2">
        <Button
          type="button"
          variant="ghost"
          size="commitGhost"
          className="justify-between px-2.5"
          disabled={isBlocked && !isFilling}
          onClick={() => save(false)}
          {...guideId("billing.pos.save-only-btn")}
        >
          {translate("billing.pos.saveOnly")}
          <KeyCap>{POS_SHORTCUT_HINTS.saveOnly}</KeyCap>
        </Button>
        <Button
          type="button"
          variant="ghost"
          size="commitGhost"
          className="justify-between px-2.5"
          onClick={props.onDiscard}
          {...guideId("billing.pos.discard-btn")}
        >
          {translate("billing.pos.discard")}
          <KeyCap>{POS_SHORTCUT_HINTS.discard}</KeyCap>
        </Button>
      </div>
      {discard.dialog}
    </section>
  );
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
