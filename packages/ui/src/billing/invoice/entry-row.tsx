import type { ComponentProps } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import { focusNewRow } from "../controls/cart-keys.ts";
import { ColumnSettingsButton } from "../controls/cart-toolbar.tsx";
import { ItemEntryBox } from "../open-bill/item-entry-box.tsx";
import type { BillWork } from "../open-bill/use-bill-work.ts";

interface InvoiceEntryRowProps extends Pick<ComponentProps<typeof ItemEntryBox>, "goods"> {
  work: Pick<BillWork, "columns" | "policy" | "edits">;
  /** How many the next item brings, as typed. */
  quantity: string;
  onQuantity: (typed: string) => void;
}

/** Where goods come onto the invoice. */
export const InvoiceEntryRow = ({ goods, work, quantity, onQuantity }: InvoiceEntryRowProps) => (
  <div className="flex items-center gap-2 border-t border-line bg-sunken px-3 py-2">
    <ItemEntryBox
      goods={goods}
      onAddCustom={() => {
        work.edits.onAddCustom();
        focusNewRow("billing.invoice.line-name-input");
      }}
      createGuide="billing.invoice.add-custom-item-btn"
      placeholder={translate("billing.invoice.searchPlaceholder")}
      showBarcode={false}
    />
    <label className="field-box flex h-9 w-24 items-center gap-1.5 text-read">
      <span className="text-body text-ink-3">{translate("billing.pos.qty")}</span>
      <FieldInput
        inputMode="decimal"
        value={quantity}
        onChange={(event) => onQuantity(event.target.value)}
        onFocus={(event) => event.target.select()}
        aria-label={translate("billing.pos.qty")}
        autoComplete="off"
        className="field-bare h-full text-right font-medium"
        {...guideId("billing.invoice.add-qty")}
      />
    </label>
    <ColumnSettingsButton
      columns={work.columns}
      guide="billing.invoice.columns-btn"
      panelGuide="billing.invoice.columns-panel"
      lockedColumns={
        work.policy.allowItemDiscounting ? {} : { disc: translate("billing.pos.discOffInSettings") }
      }
    />
  </div>
);
