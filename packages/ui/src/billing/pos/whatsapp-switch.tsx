import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";

/** Whether the customer gets the invoice on his phone once it is saved. */
export function WhatsappSwitch({ bill }: { bill: OpenBillState }) {
  const isEstimate = bill.docType === "estimate";
  const canShare = bill.party.phone !== "" && !isEstimate;
  const reason = isEstimate ? "billing.pos.estimateNoShare" : "billing.pos.whatsappNeedsPhone";
  const label = translate("billing.pos.sendWhatsapp");
  return (
    // biome-ignore lint/a11y/useSemanticElements: one switch with its label is no set of fields.
    <div
      role="group"
      aria-disabled={!canShare || undefined}
      title={canShare ? undefined : translate(reason)}
      className={classList("flex items-center gap-2", canShare ? "text-ink-2" : "text-ink-off")}
    >
      <Icon name="whatsapp" />
      <span className="flex-1">{label}</span>
      <ToggleSwitch
        ariaLabel={label}
        checked={canShare && bill.whatsapp}
        disabled={!canShare}
        onChange={(whatsapp) => bill.patch({ whatsapp })}
      />
    </div>
  );
}
