/*
 * Draws the summary of an order: its date, deliveries, supplier, first few goods and sums. Line
 * costs and totals follow one rule, that a figure known from deliveries wins over the one ordered
 * or estimated. The supplier's card comes ready-made from the caller. Opening an item goes through
 * one shared opener, whose dialog is drawn after the rest.
 */
import type { ReactNode } from "react";
import type { PurchaseOrderLineResponse, PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { sumPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { gstLabel } from "#ui/sales/estimates/summary-tab.tsx";
import { GoodsRow } from "../goods-row.tsx";
import { usePurchaseItemOpener } from "../use-purchase-item-opener.ts";
import { OrderDeliveries } from "./deliveries.tsx";

/**
 * Shortens only what is drawn. The totals come from the order's own figures and so cover the lines
 * left out.
 */
const SUMMARY_LINE_LIMIT = 4;

interface PurchaseOrderDetailBodyProps {
  order: PurchaseOrderResponse;
  supplierCard: ReactNode;
}

/** What was ordered, what came of it, and what is owed. */
export function PurchaseOrderDetailBody({ order, supplierCard }: PurchaseOrderDetailBodyProps) {
  // One opener serves all the rows. Its `dialog` has to be part of the output, which is why it
  // stands at the end below.
  const { openItem, dialog } = usePurchaseItemOpener();
  const { lines } = order;
  // Asks for the models of all the lines in one hook call, since a hook must not be called within
  // the loop over them.
  const modelOf = useModels(lines);
  // Seven lines show four and "+ 3". With four or fewer this is zero or negative, and the hint is
  // left out.
  const further = lines.length - SUMMARY_LINE_LIMIT;
  return (
    <>
      <DetailBlock
        label={translate("purchasing.detail.order")}
        facts={[
          ["words.date", formatDayMonthYear(order.poDate)],
          ["purchasing.form.createdBy", order.createdByName ?? "-"],
        ]}
      />
      <OrderDeliveries order={order} />
      <DetailBlock label={translate("words.supplier")}>{supplierCard}</DetailBlock>
      <DetailBlock label={`${translate("words.items")} (${lines.length})`}>
        {lines.slice(0, SUMMARY_LINE_LIMIT).map((line) => (
          <OrderedGoods key={line.id} line={line} model={modelOf(line)} onOpen={openItem} />
        ))}
        {further > 0 && (
          <p className="mt-1 text-label text-ink-3">
            + {further} {translate("purchasing.detail.moreItems")}
          </p>
        )}
      </DetailBlock>
      <OrderTotals order={order} />
      {dialog}
    </>
  );
}

interface OrderedGoodsProps {
  line: PurchaseOrderLineResponse;
  model: string | null | undefined;
  /**
   * Null where items cannot be opened; it is passed on to the row as it is.
   */
  onOpen: ((itemId: string) => void) | null;
}

/** At what it cost; until something has arrived, at what it is expected to cost. */
function OrderedGoods({ line, model, onOpen }: OrderedGoodsProps) {
  const { receivedUnitCost, estimatedUnitCost } = line;
  // Null only when neither cost is known, and the line's value is then a dash. Otherwise the value
  // is `quantity` times this cost: 3 at "120.50" gives 361.50. It uses the line's `quantity`, not
  // what has been received.
  const cost = receivedUnitCost ?? estimatedUnitCost;
  // Tests for null and not for truthiness, so that goods received at a cost of "0" still count as
  // actual.
  const isActual = receivedUnitCost !== null;
  return (
    <GoodsRow
      name={line.name}
      model={model}
      itemId={line.itemId}
      onOpen={onOpen}
      value={cost === null ? "-" : formatRupees(Number(line.quantity) * Number(cost))}
    >
      {formatQty(line.quantity)} {unitShortLabel(line.unit)} ×{" "}
      <span
        title={translate(isActual ? "purchasing.detail.actualCost" : "purchasing.detail.estimatedCost")}
        className={isActual ? "text-success-ink" : undefined}
      >
        {formatRupees(cost)}
      </span>
    </GoodsRow>
  );
}

/**
 * Each sum uses its current figure where there is one and the ordered figure otherwise. The
 * fallback is made for each amount separately.
 */
function OrderTotals({ order }: { order: PurchaseOrderResponse }) {
  const { total, currentTotal, lines } = order;
  // When this comes to zero, the label below gets an empty list in place of the order's lines.
  const gst = order.currentGstTotal ?? order.gstTotal;
  // When true, an extra row keeps the ordered total in view below the current one. Comparing as
  // numbers keeps "500" and "500.00" from counting as a change.
  const hasMoved = currentTotal !== null && Number(currentTotal) !== Number(total);
  // Less than the total while goods are still to come, and after a debit note.
  const payable = toRupees(sumPaise([order.paidAmount, order.balance].map(toPaiseSigned)));
  // `payable` is paid plus balance, added in whole paise to avoid the rounding errors of decimal
  // fractions. Its row appears only when it differs from the total above: with a total of 1,000,
  // paid 400 and balance 500, it shows 900. With a balance of 600 it would merely repeat the
  // total.
  return (
    <>
      <FigureRow
        label={translate("purchasing.form.subtotal")}
        amount={formatRupees(order.currentSubtotal ?? order.subtotal)}
      />
      <FigureRow label={gstLabel(Number(gst) === 0 ? [] : lines)} amount={formatRupees(gst)} />
      <FigureRow
        isSum
        label={translate("words.total")}
        amount={formatRupees(currentTotal ?? total)}
        className="text-title"
      />
      {hasMoved && (
        <FigureRow
          label={<span className="text-label text-ink-3">{translate("purchasing.detail.orderedAt")}</span>}
          amount={formatRupees(total)}
          className="text-label text-ink-3"
        />
      )}
      <div className="mt-1 border-t border-line pt-1">
        {Number(payable) !== Number(currentTotal ?? total) && (
          <FigureRow label={translate("purchasing.detail.payable")} amount={formatRupees(payable)} />
        )}
        <FigureRow label={translate("words.paid")} amount={formatRupees(order.paidAmount)} />
        <FigureRow
          label={translate("words.balance")}
          amount={formatRupees(order.balance)}
          className="font-medium text-danger-ink"
        />
      </div>
    </>
  );
}
