import { createPortal } from "react-dom";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useTaxPolicy } from "#ui/data/settings.ts";
import { LabelCell } from "./label-cell.tsx";
import type { LabelSize } from "./sizes.ts";
import "./labels.css";

interface LabelPrintSheetProps {
  /** Those that have a barcode. */
  items: readonly ItemWithCostResponse[];
  /** By item id. */
  quantities: ReadonlyMap<string, number>;
  size: LabelSize;
  perRow: number;
}

/** What the page prints in place of itself. */
export function LabelPrintSheet({ items, quantities, size, perRow }: LabelPrintSheetProps) {
  const taxPolicy = useTaxPolicy();
  return createPortal(
    <div
      aria-hidden="true"
      className="tobrenk-print-sheet"
      style={{ gridTemplateColumns: `repeat(${perRow}, ${size.widthMm}mm)` }}
    >
      {items
        .flatMap((item) => copiesOf(item, quantities.get(item.id) ?? 1))
        .map(({ key, item }) => (
          <LabelCell key={key} item={item} size={size} taxPolicy={taxPolicy} />
        ))}
    </div>,
    document.body,
  );
}

const copiesOf = (item: ItemWithCostResponse, count: number) =>
  Array.from({ length: count }, (_, copy) => ({ key: `${item.id}-${copy}`, item }));
