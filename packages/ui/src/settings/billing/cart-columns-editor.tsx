/*
 * Lets the user switch the cart's columns on and off and drag the visible ones into another order.
 * The saved preference is first brought up to date with the columns that exist now, then split
 * into visible and hidden rows. Both toggling and dragging build a new preference from that
 * updated one and hand it to the owner through onChange; the editor keeps no column state itself.
 */
import type { CartColumnPrefs } from "#shared/settings/billing.ts";
import { useBillLineFields } from "#ui/billing/rows/use-line-fields.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ColumnPickerRow } from "#ui/kit/list/column-picker.tsx";
import { movedColumn, toggledColumn } from "#ui/kit/list/column-prefs.ts";
import { useDragReorder } from "#ui/kit/list/drag-reorder.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useCanEdit } from "../kit/panel.tsx";
import { currentCartColumns, inOrder } from "./cart-columns.ts";

interface CartColumnsEditorProps {
  value: CartColumnPrefs;
  onChange: (columns: CartColumnPrefs) => void;
}

export function CartColumnsEditor({ value, onChange }: CartColumnsEditorProps) {
  const canEdit = useCanEdit();
  const { columnIds, label } = useBillLineFields();
  // Worked out on each render and not written back by itself. The first toggle or move therefore
  // also passes on the columns that were added or dropped here.
  const columns = currentCartColumns(value, columnIds);
  // Both positions count in the full order, hidden columns included, because the rows below
  // register with that index and not with their place on screen.
  const { dragIndex, rowProps, handleProps } = useDragReorder((from, to) =>
    onChange(inOrder(movedColumn(columns, from, to))),
  );
  // Keeps each column's index in the full order before the split. With order a, b, c and b hidden,
  // the screen shows a (0), c (2), b (1); the neighbour below a is then index 2, so one step down
  // passes the hidden b. The first and last visible rows fall back to their own index.
  const places = columns.order.map((id, index) => ({ id, index, on: columns.visible.includes(id) }));
  const shown = places.filter((place) => place.on);
  const hidden = places.filter((place) => !place.on);

  return (
    <div className="py-3" {...guideId("settings.billing.cart-columns")}>
      <p className="pb-2 text-ink-2">
        {fillPlaceholders(translate("settings.billing.cartColumnsFixed"), {
          item: translate("settings.billing.cartColumnItem"),
          qty: translate("settings.billing.cartColumnQty"),
          total: translate("settings.billing.cartColumnTotal"),
        })}
      </p>
      {[...shown, ...hidden].map(({ id, index, on }, position) => (
        <div
          key={id}
          className={classList(
            "w-70",
            !on && canEdit && "[&_.menu-row]:text-ink-3!",
            position === shown.length && position > 0 && "border-t border-line",
          )}
        >
          <ColumnPickerRow
            item={{ key: id, label: label(id), inert: !canEdit }}
            on={on}
            draggable={on && canEdit}
            dragging={dragIndex === index}
            onToggle={() => onChange(inOrder(toggledColumn(columns, id)))}
            rowProps={rowProps(index, on && canEdit)}
            // Past the columns that are off: they stand below the others.
            handleProps={handleProps(
              index,
              shown[position - 1]?.index ?? index,
              shown[position + 1]?.index ?? index,
            )}
          />
        </div>
      ))}
    </div>
  );
}
