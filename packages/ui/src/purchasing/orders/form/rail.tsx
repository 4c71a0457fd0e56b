/*
 * Draws the column beside the form with the estimated amounts, the error of a failed save and the
 * buttons. The amounts come ready from the form, and only the rate beside the two taxes is worked
 * out here. The buttons that save share one function and differ in the way they pass to it.
 */
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SplitButton } from "#ui/kit/button/split-button.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { formatAmount } from "#ui/lib/money-format.ts";
import type { purchaseLinesTotals } from "#ui/purchasing/lines.ts";
import { PurchaseRail } from "#ui/purchasing/rail.tsx";
import type { OrderForm } from "./use-order-form.ts";

const GUIDE = "purchasing.purchase-order-form";

interface OrderRailProps {
  form: OrderForm;
  totals: ReturnType<typeof purchaseLinesTotals>;
}

/** What the order should come to, and the ways to save it. */
export function OrderRail({ form, totals }: OrderRailProps) {
  // `canSave` governs the ways to save and `isBusy` alone governs discarding, so an order that
  // cannot be saved can still be left.
  const { canSave, isBusy, error, save, close } = form;
  // CGST and SGST each carry half of the rate: a uniform rate of "5" puts 2.5% beside both. With
  // null the labels stand without a percentage. The space in front is part of the text because it
  // is joined straight to the label.
  const half = totals.uniformRate === null ? "" : ` ${Number(totals.uniformRate) / 2}%`;
  // `inert` switches off the split button and its caret together, so the draft in the menu cannot
  // be chosen either while saving is not possible.
  return (
    <PurchaseRail className="w-76">
      <h2 className="text-read font-semibold">{translate("purchasing.form.estimate")}</h2>
      <div>
        <FigureRow label={translate("purchasing.form.subtotal")} amount={formatAmount(totals.subtotal)} />
        <FigureRow label={`${translate("purchasing.form.cgst")}${half}`} amount={formatAmount(totals.cgst)} />
        <FigureRow label={`${translate("purchasing.form.sgst")}${half}`} amount={formatAmount(totals.sgst)} />
      </div>
      <p className="flex-1 text-label text-ink-3">{translate("purchasing.form.estimateNote")}</p>
      {error && <Note tone="danger">{error}</Note>}
      <Plate label={translate("purchasing.form.estimatedTotal")} amount={formatAmount(totals.total)} />
      <Button
        size="railSave"
        disabled={!canSave}
        onClick={() => void save("print")}
        guide={`${GUIDE}.save-print-btn`}
      >
        {translate("purchasing.form.savePrint")}
        <ShortcutKey id="completePrint" />
      </Button>
      <div className="flex gap-2">
        <span className="flex flex-1 inert:opacity-50" inert={!canSave}>
          <SplitButton
            variant="ghost"
            className="flex-1 [&>:first-child]:flex-1"
            label={translate(isBusy ? "common.saving" : "purchasing.form.saveOnly")}
            icon="check"
            onClick={() => void save("save")}
            guide={`${GUIDE}.save-only-btn`}
            caretLabel={translate("purchasing.form.moreSaveOptions")}
            caretGuide={`${GUIDE}.save-options-btn`}
            menuGuide={`${GUIDE}.save-options-menu`}
            actions={[
              {
                label: translate("purchasing.form.saveDraft"),
                icon: "fileDoc",
                // Stores the order without sending it to the supplier, unlike the two buttons.
                onSelect: () => void save("draft"),
              },
            ]}
          />
        </span>
        <Button
          variant="ghost"
          className="flex-1"
          disabled={isBusy}
          onClick={close}
          guide={`${GUIDE}.discard-btn`}
        >
          {translate("common.discard")}
        </Button>
      </div>
    </PurchaseRail>
  );
}
