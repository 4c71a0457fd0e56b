import { sumPaise, toRupees } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { ChosenReturnLines } from "#ui/kit/record/chosen-return-lines.tsx";
import { DateField, Text } from "#ui/kit/record/fields.tsx";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatAmount, formatRupees } from "#ui/lib/money-format.ts";
import { PurchaseRail, RailButtons } from "../rail.tsx";
import type { PurchaseReturnForm } from "./use-return-form.ts";

const GUIDE = "purchase-returns.composer";

/** What goes back and why, and the button that issues the debit note. */
export function PurchaseReturnSummaryPanel({
  form,
  onSave,
}: {
  form: PurchaseReturnForm;
  onSave: () => void;
}) {
  const { receipt, chosen, error, isEdit, isBusy, canSave, close } = form;
  const isTaxed = receipt.lines.some(({ gstRate }) => Number(gstRate) > 0);
  const units = chosen.reduce((sum, { quantity }) => sum + quantity, 0n);
  return (
    <PurchaseRail className="w-85">
      <ChosenReturnLines
        lines={chosen.map(({ line, quantity, value }) => ({
          id: line.purchaseReceiptLineId,
          name: form.nameOf(line),
          quantity: quantityText(quantity),
          value: formatRupees(toRupees(value)),
        }))}
        className="min-h-30"
      />
      <ReasonFields form={form} />
      {/* Above the plate, so that neither it nor the buttons move. */}
      {error && <Note tone="danger">{error}</Note>}
      <Plate
        label={translate("purchaseReturns.noteValue")}
        note={`${translate("returns.compose.units")} ${quantityText(units)}`}
        amount={formatAmount(toRupees(sumPaise(chosen.map(({ value }) => value))))}
      />
      {isTaxed && <p className="text-label text-ink-3">{translate("purchaseReturns.noteValueHint")}</p>}
      <RailButtons
        label={translate(
          isBusy
            ? "returns.compose.processing"
            : isEdit
              ? "returns.compose.saveChanges"
              : "purchaseReturns.save",
        )}
        canSave={canSave}
        onSave={onSave}
        onLeave={close}
        guides={[`${GUIDE}.save`, `${GUIDE}.cancel`]}
      />
    </PurchaseRail>
  );
}

function ReasonFields({ form }: { form: PurchaseReturnForm }) {
  const { field } = form;
  const note = field("note");
  return (
    <div className="grid flex-none gap-2" inert={form.isBusy}>
      <DateField {...field("returnDate")} books className="w-40" guide={`${GUIDE}.date`} />
      <Text
        {...field("reason")}
        required
        placeholder={translate("purchaseReturns.reasonPlaceholder")}
        guide={`${GUIDE}.reason`}
      />
      <TextArea
        aria-label={translate("purchaseReturns.note")}
        placeholder={translate("purchaseReturns.notePlaceholder")}
        minHeight={52}
        maxLength={note.maxLength}
        value={note.value}
        onChange={note.onChange}
        guide={`${GUIDE}.note`}
      />
    </div>
  );
}
