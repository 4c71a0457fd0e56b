/*
 * Puts together the whole cart of an open bill: toolbar, table of goods and charges, and a footer
 * with counts and buttons for adding. The lines and charges come from bill, the totals and policy
 * from work, and the edits go out through goods. One list of shown columns, cut to the measured
 * width, drives the head, the lines and the charges, which keeps them aligned. Rows are drawn
 * through LineRows, which reuses them as long as what they share stays the same.
 */
import { type ReactNode, useMemo, useRef } from "react";
import { useStore } from "zustand";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Table, TableBody, TableHead, TableHeadCell, TableRow, TableScroll } from "#ui/kit/list/table.tsx";
import { useElementWidth } from "#ui/kit/theme/element-width.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { moveInColumn } from "../entry/focus.ts";
import type { BillGoods } from "../entry/use-bill-goods.tsx";
import { useStockGuard } from "../entry/use-stock-guard.ts";
import { ROWS_OF_SALE } from "../hand-over/next-customer.ts";
import { showItemDiscountColumn } from "../reckoning/checks.ts";
import type { CartTotals } from "../reckoning/totals.ts";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import { AddChargeButton } from "./add-charge-button.tsx";
import { cartColumnStyle, cartLayout, figureWidths, isTypedAlone } from "./cart-columns.ts";
import { CartLineRow, type CartLineRowProps } from "./cart-line-row.tsx";
import { CartToolbar } from "./cart-toolbar.tsx";
import { ChargeRows } from "./charge-rows.tsx";
import { DiscUnitHeader } from "./disc-unit-header.tsx";
import { CART_LOOK } from "./line-cells.tsx";
import { LineRows } from "./line-rows.tsx";
import { useCartColumns } from "./use-cart-columns.ts";
import { useBillLineFields } from "./use-line-fields.ts";
import { useLineRows } from "./use-line-rows.ts";
import "./cart.css";

interface PosCartTableProps {
  bill: OpenBillState;
  work: BillWork;
  goods: BillGoods;
  toolbarLeading: ReactNode;
  /**
   * Goes before the ids of the controls that each screen has for itself; left out, it is
   * "billing.pos".
   */
  screen?: CartLineRowProps["screen"];
}

/** The goods and charges of the open bill, all of them to be changed in place. */
export function PosCartTable(props: PosCartTableProps) {
  const { bill, work, goods, toolbarLeading, screen = "billing.pos" } = props;
  const { lines, charges } = bill;
  const { totals, cartPolicy: policy } = work;
  // The second argument is true only under the "regular" tax policy. The object that comes back
  // serves both the toolbar's picker and the layout below, so a change in the picker reaches the
  // table.
  const columns = useCartColumns(bill.id, policy.taxPolicy === "regular");
  const { entry, edits } = goods;
  // These go into the object that LineRows compares member by member. A function that was new at
  // each drawing would make it throw away all kept rows, so their identity matters as much as what
  // they do; the same goes for policy and isBelowCost.
  const { onPatch, onUnit, onRemove } = edits;
  const { isBelowCost } = useStockGuard();
  const lineFields = useBillLineFields();
  // The ref sits on the scrolling container, so the width is the room available and not that of
  // the table, which may be wider.
  const { ref, width } = useElementWidth();
  // Takes the totals as well as the lines, since the figures to make room for are in both.
  const figures = figureWidths(lines, totals);
  // The discount column is dropped here when showItemDiscountColumn says no, not in columns.shown,
  // so the shop's choice survives and the picker still lists it. The layout answers with the
  // columns to draw, their tracks and the least width; from here on layout.shown counts, not
  // columns.shown.
  const layout = cartLayout(
    columns.shown.filter((id) => id !== "disc" || showItemDiscountColumn(policy, lines)),
    width,
    figures,
    isTypedAlone(bill),
  );
  // The same list while it names the same columns: each line is drawn again for another.
  const shownIds = layout.shown.join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: as above.
  const shown = useMemo(() => layout.shown, [shownIds]);
  const bodyRef = useRef<HTMLTableSectionElement>(null);
  // Runs on blur for the whole table body, since React's blur events bubble: one handler serves
  // the fields of every row.
  const leaveField = useLineRows(bodyRef, entry);
  /** The line that was added last. */
  const currentUid = useStore(entry.box, ({ lastUid }) => lastUid);

  // Four columns are fixed: item, quantity, total and remove. The cell of an empty cart therefore
  // spans 4 + shown.length, which is 7 with three optional columns. Another fixed column has to be
  // added to the head, to both kinds of row and to that sum. The empty text appears only when
  // there are neither lines nor charges.
  return (
    <>
      <CartToolbar
        columns={columns}
        screen={screen}
        onAddToInventory={goods.createItem}
        customerSelected={bill.customer !== null}
        leading={toolbarLeading}
      />
      <TableScroll ref={ref} className="flex-1">
        <Table
          className="cart-table"
          style={{
            minWidth: layout.minWidth,
            ...cartColumnStyle(layout.tracks),
          }}
        >
          <TableHead>
            <tr>
              <TableHeadCell>{translate("billing.pos.colItem")}</TableHeadCell>
              <TableHeadCell align="center">{translate("billing.pos.colQty")}</TableHeadCell>
              {shown.map((id) => (
                <TableHeadCell
                  key={id}
                  align={lineFields.isText(id) ? "left" : "right"}
                  title={id === "disc" ? undefined : lineFields.label(id)}
                >
                  {id === "disc" ? (
                    <DiscUnitHeader
                      unit={policy.itemDiscountType}
                      onUnit={work.onDiscUnit}
                      guide={`${screen}.disc-unit`}
                    />
                  ) : id === "hsn" ? (
                    translate("billing.invoice.colHsn")
                  ) : (
                    lineFields.label(id)
                  )}
                </TableHeadCell>
              ))}
              <TableHeadCell align="right">{translate("billing.pos.colTotal")}</TableHeadCell>
              <TableHeadCell aria-label={translate("common.delete")} />
            </tr>
          </TableHead>
          <TableBody
            whole
            {...ROWS_OF_SALE}
            ref={bodyRef}
            onKeyDown={moveInColumn}
            onBlur={leaveField}
            {...guideId("billing.pos.cart")}
          >
            <LineRows
              row={CartLineRow}
              lines={lines}
              currentUid={currentUid}
              shared={{
                shown,
                policy,
                screen,
                isBelowCost,
                onPatch,
                onUnit,
                onRemove,
                onOpenItem: goods.openItem,
              }}
            />
            <ChargeRows
              look={CART_LOOK}
              charges={charges}
              shown={shown}
              taxPolicy={policy.taxPolicy}
              onPatch={edits.onPatchCharge}
              onRemove={edits.onRemoveCharge}
            />
            {!lines.length && !charges.length && (
              <TableRow>
                <td colSpan={4 + shown.length} className="px-3 pt-8">
                  <p className="font-medium">{translate("billing.pos.emptyTitle")}</p>
                  <p className="text-body text-ink-2">{translate("billing.pos.emptyHint")}</p>
                </td>
              </TableRow>
            )}
          </TableBody>
        </Table>
      </TableScroll>
      <footer className="flex h-(--strip) flex-none items-center gap-2 border-t border-line bg-sunken px-3 text-label text-ink-2">
        <span className="mr-auto">{countText(totals)}</span>
        <Button variant="subtle" onClick={() => edits.onAddCustom()} guide="billing.pos.add-custom-line">
          {translate("billing.posCart.addCustomItem")}
        </Button>
        <AddChargeButton onAdd={edits.onAddCharge} guide="billing.pos.add-charge">
          {translate("billing.posCart.addCharge")}
        </AddChargeButton>
      </footer>
    </>
  );
}

/** "10 items  ·  15.75 units" */
export function countText({ itemCount, unitCount }: Pick<CartTotals, "itemCount" | "unitCount">): string {
  // Counts items, not units, and leaves the choice between one and many to pluralize.
  const items = pluralize(
    itemCount,
    translate("billing.pos.footItemOne"),
    translate("billing.pos.footItems"),
  );
  // Only exactly 1 takes the singular, so 0 and 0.5 both read as "units". The two counts are
  // judged apart: one item sold as 15.75 units has a singular and a plural side by side.
  const units = translate(unitCount === 1 ? "billing.pos.footUnitOne" : "billing.pos.footUnits");
  return `${items}  ·  ${formatQty(unitCount)} ${units}`;
}
