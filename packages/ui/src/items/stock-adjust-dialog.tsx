/*
 * Lets someone change one item's stock by an amount in or out, or by entering what was counted.
 * Mode, quantity and unit go through stockChange on each render to preview the change and the new
 * stock; saving hands the typed values to useAdjustStock. A recount also depends on the stock it
 * is compared with, so it carries an id that ties the reading to the count. A successful save
 * closes the dialog, a failed one leaves it open with what was typed.
 */
import { useLayoutEffect, useRef, useState } from "react";
import type { ItemResponse } from "#shared/commerce/items.ts";
import { errorText } from "#ui/api/errors.ts";
import { useOwnBranchName } from "#ui/data/branch-view.ts";
import { useTellLeftOut } from "#ui/goods/use-tell-left-out.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useLatest } from "#ui/lib/latest.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { PRIMARY_UNIT_KEY, unitOptions } from "#ui/lib/unit-options.ts";
import { type AdjustMode, stockChange } from "./stock-change.ts";
import { useAdjustStock, useStockToChange } from "./use-adjust-stock.ts";

interface StockAdjustDialogProps {
  /** As the screen behind shows it. */
  item: ItemResponse;
  /**
   * Read on the first render only, as the start value of the mode; a later change of this prop
   * does nothing while the dialog stays mounted.
   */
  initialMode?: AdjustMode;
  onClose: () => void;
  onAdjusted?: () => void;
}

const MODES = {
  in: { label: "inventory.adjust.in", quantity: "inventory.adjust.qtyIn" },
  out: { label: "inventory.adjust.out", quantity: "inventory.adjust.qtyOut" },
  recount: { label: "inventory.adjust.recount", quantity: "inventory.adjust.qtyRecount" },
} as const;

/** One change of one item's stock: in, out, or what was counted. Draw it while it is open. */
export function StockAdjustDialog({ item, initialMode = "in", onClose, onAdjusted }: StockAdjustDialogProps) {
  const { id: itemId, sellableUnits: units } = item;
  const toast = useToast();
  const branch = useOwnBranchName();
  const { mutate, isPending } = useAdjustStock(item);
  const quantityRef = useRef<HTMLInputElement>(null);
  const [mode, setMode] = useState<AdjustMode>(initialMode);
  // The tests of stockChange show the forms a key takes: "primary", "pack:box12", "unit:kg".
  const [unitKey, setUnitKey] = useState<string>(PRIMARY_UNIT_KEY);
  const [quantity, setQuantity] = useState("");
  // Names the count that was entered. Typing in the quantity field draws a new id, so a reading
  // asked for under the old one is not taken for the new figure; changing the unit or the mode
  // keeps it.
  const [count, setCount] = useState(() => crypto.randomUUID());
  const [note, setNote] = useState("");
  // The blank test is needed because Number("") is 0, and an untouched field would pass as a count
  // of nothing. A typed "0" does count, while "." gives NaN and fails the comparison, as "-1"
  // does.
  const isCounted = mode === "recount" && quantity.trim() !== "" && Number(quantity) >= 0;
  const { currentStock, isRead } = useStockToChange(itemId, isCounted ? count : null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another way to change the stock asks for another quantity.
  useLayoutEffect(() => quantityRef.current?.select(), [mode]);

  const tellLeftOut = useTellLeftOut();
  // The uid holds mode and unit, so the same figure under another mode or unit is another entry.
  const entered = { uid: `${mode} ${unitKey}`, name: translate(MODES[mode].quantity), quantity };
  const latest = useLatest(entered);

  // An unknown stock is reckoned as "0" just to give stockChange a number; the new stock is still
  // shown as "-" then.
  const typed = { mode, quantity, unitKey, units, currentStock: currentStock ?? "0" };
  const change = stockChange(typed);
  // Number() is needed, as the stock is a string and + would join the two. A stock of "40" and a
  // change of -24 give 16. The result may fall below zero: 50 out of 40 shows -10 in the danger
  // colour, and canSave does not look at it.
  const newStock = currentStock === null ? null : Number(currentStock) + change;
  // A hand is faster than the reading: the save waits for it.
  const canSave = !isPending && (isCounted && !isRead ? currentStock !== null : change !== 0);
  const unit = unitShortLabel(item.uom);
  // With a single option there is nothing to choose, so the unit stands inside the input instead
  // of in a dropdown.
  const options = unitOptions(units);
  const title = translate("inventory.adjust.title");

  const save = () => {
    // Enter in the quantity field gets here without the button, so its disabled state is not
    // enough. A count equal to the stock shown may be saved while the reading is still under way,
    // since that stock may turn out different; once it is read, a change of 0 is refused.
    if (!canSave) return;
    // Sends the quantity as typed with its unit, not the previewed change. A blank note goes as
    // null.
    mutate(
      { mode, quantity, unitKey, note: note.trim() || null, count },
      {
        // The entry as it was at the save and the one standing now are both passed on: if "5" was
        // saved and "7" typed meanwhile, tellLeftOut gets both. Closing comes last, after the
        // parent has heard of the change.
        onSuccess: () => {
          toast({ tone: "success", message: translate("inventory.adjust.saved") });
          tellLeftOut(item.name, [entered], [latest.current]);
          onAdjusted?.();
          onClose();
        },
        onError: (error) => toast({ tone: "error", message: errorText(error) }),
      },
    );
  };

  return (
    <Modal
      holdsTyped
      size="sm"
      onClose={onClose}
      title={
        <>
          {title}
          <span className="block truncate text-label font-normal text-ink-2">
            {item.displayName || item.name} · <span className="input-mono">{item.itemCode}</span>
          </span>
        </>
      }
      footer={
        <>
          <Button variant="ghost" onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            disabled={!canSave}
            loading={isPending}
            icon="check"
            onClick={save}
            guide="inventory.item-form.adjust-save-btn"
          >
            {translate("inventory.adjust.save")}
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-3">
        <SegmentedControl
          value={mode}
          onChange={setMode}
          options={(["in", "out", "recount"] as const).map((value) => ({
            value,
            label: translate(MODES[value].label),
          }))}
          ariaLabel={title}
          className="w-full *:flex-1 *:justify-center"
          guide="inventory.item-form.adjust-mode-seg"
        />
        <p className="text-ink-2">
          {branch
            ? translate("inventory.adjust.currentAt", { branch })
            : translate("inventory.form.currentStock")}
          :{" "}
          <strong className="font-semibold text-ink">
            {currentStock ?? "-"} {unit}
          </strong>
        </p>
        <FormField label={translate(MODES[mode].quantity)}>
          {(field) => (
            <div className="flex gap-2">
              <PrefixedInput
                {...field}
                ref={quantityRef}
                prefix={options.length > 1 ? null : unit}
                side="right"
                mono
                inputMode="decimal"
                value={quantity}
                onChange={({ target }) => {
                  setQuantity(target.value);
                  // Must go together with setQuantity, or the new figure would be saved under the
                  // id of the old one.
                  setCount(crypto.randomUUID());
                }}
                onKeyDown={(event) => {
                  if (event.key !== "Enter") return;
                  // Keeps the browser from doing its own thing on Enter, such as submitting a form
                  // around the field.
                  event.preventDefault();
                  save();
                }}
                guide="inventory.item-form.adjust-qty-input"
              />
              {options.length > 1 && (
                <SelectDropdown
                  value={unitKey}
                  onChange={setUnitKey}
                  options={options}
                  ariaLabel={translate("words.unit")}
                  align="right"
                  className="w-32! flex-none"
                  guide="inventory.item-form.adjust-unit"
                />
              )}
            </div>
          )}
        </FormField>
        <FormField label={translate("inventory.adjust.note")} optionalNote={translate("common.optionalNote")}>
          {(field) => (
            <TextArea
              {...field}
              className="resize-none!"
              maxLength={500}
              placeholder={translate("inventory.adjust.notePlaceholder")}
              value={note}
              onChange={({ target }) => setNote(target.value)}
              guide="inventory.item-form.adjust-note-input"
            />
          )}
        </FormField>
        <p className="flex items-baseline rounded-(--radius) bg-sunken px-3 py-2">
          <span className="text-ink-2">{translate("inventory.bulkStock.colNew")}:</span>
          <strong
            className={classList(
              "ml-1 font-semibold",
              newStock !== null && newStock < 0 && "text-danger-ink",
            )}
          >
            {newStock === null ? "-" : formatQty(newStock)} {unit}
          </strong>
          {change !== 0 && (
            <span
              className={classList(
                "ml-auto font-medium",
                change < 0 ? "text-danger-ink" : "text-success-ink",
              )}
            >
              {change > 0 && "+"}
              {formatQty(change)}
            </span>
          )}
        </p>
        <p className="text-label text-ink-3">{translate("inventory.adjust.hint")}</p>
      </div>
    </Modal>
  );
}
