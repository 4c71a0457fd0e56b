import { sumPaise, toRupees } from "#shared/money/paise.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useFocusAfter } from "#ui/kit/button/kept-focus.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Plate } from "#ui/kit/figures/plate.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { ChosenReturnLines } from "#ui/kit/record/chosen-return-lines.tsx";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatAmount, formatRupees } from "#ui/lib/money-format.ts";
import { PurchaseRail, RailButtons } from "../rail.tsx";
import type { PurchaseReturnDraft } from "./use-return-draft.ts";

const GUIDE = "purchase-returns.composer";

/** What goes back and why, and the button that issues the debit note. */
export function PurchaseReturnSummaryPanel({
  draft,
  wasTried,
  onSave,
}: {
  draft: PurchaseReturnDraft;
  wasTried: boolean;
  onSave: () => void;
}) {
  const { chosen, error, isEdit, isBusy, canSubmit, leave } = draft;
  // The lines of one delivery were priced in one way.
  const isWithGst = draft.receipt.lines.some(({ gstType }) => gstType === "inclusive");
  const isTaxed = draft.receipt.lines.some(({ gstRate }) => Number(gstRate) > 0);
  const units = chosen.reduce((sum, { quantity }) => sum + quantity, 0n);
  return (
    <PurchaseRail className="w-85">
      <ChosenReturnLines
        lines={chosen.map(({ line, quantity, value }) => ({
          id: line.purchaseReceiptLineId,
          name: line.name ?? "-",
          quantity: quantityText(quantity),
          value: formatRupees(toRupees(value)),
        }))}
        words="purchaseReturns"
        className="min-h-30"
      />
      <ReasonFields draft={draft} wasTried={wasTried} />
      {/* Above the plate, so that neither it nor the buttons move. */}
      {error && <Note tone="danger">{error}</Note>}
      <Plate
        label={translate("purchaseReturns.noteValue")}
        note={`${translate("purchaseReturns.units")} ${quantityText(units)}`}
        amount={formatAmount(toRupees(sumPaise(chosen.map(({ value }) => value))))}
      />
      {isTaxed && (
        <p className="text-label text-ink-3">
          {translate(isWithGst ? "purchaseReturns.noteValueWithGst" : "purchaseReturns.noteValueHint")}
        </p>
      )}
      <RailButtons
        label={translate(
          isBusy
            ? "purchaseReturns.processing"
            : isEdit
              ? "purchaseReturns.saveChanges"
              : "purchaseReturns.save",
        )}
        canSave={canSubmit}
        onSave={onSave}
        onLeave={leave}
        guides={[`${GUIDE}.save`, `${GUIDE}.cancel`]}
      />
    </PurchaseRail>
  );
}

function ReasonFields({ draft, wasTried }: { draft: PurchaseReturnDraft; wasTried: boolean }) {
  const { returnDate, setReturnDate, reason, setReason, note, setNote, isBusy } = draft;
  useFocusAfter(isBusy);
  return (
    <div className="grid flex-none gap-2" inert={isBusy}>
      <FormField label={translate("purchaseReturns.returnDate")} className="w-40">
        {(field) => (
          <DateInput {...field} value={returnDate} onChange={setReturnDate} guide={`${GUIDE}.date`} />
        )}
      </FormField>
      <TextField
        label={translate("purchaseReturns.reason")}
        required
        error={wasTried && reason.trim() === "" ? translate("common.required") : undefined}
        autoComplete="off"
        maxLength={200}
        placeholder={translate("purchaseReturns.reasonPlaceholder")}
        value={reason}
        onChange={setReason}
        guide={`${GUIDE}.reason`}
      />
      <TextArea
        aria-label={translate("purchaseReturns.note")}
        placeholder={translate("purchaseReturns.notePlaceholder")}
        minHeight={52}
        maxLength={1000}
        value={note}
        onChange={({ target }) => setNote(target.value)}
        {...guideId(`${GUIDE}.note`)}
      />
    </div>
  );
}
