/*
 * Shows an item's stock movements as a table that grows page by page. An item whose stock is not
 * tracked gets a plain sentence instead. With batch pricing on, a batch column is added, and a
 * movement that touched several batches can be opened to show the share of each in rows below it.
 * The header cells, the movement rows and the opened rows must keep the same columns in the same
 * order, since the opened rows fill theirs by position.
 */
import { useState } from "react";
import type { StockMovementResponse } from "#shared/commerce/stock.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePages } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { movementBatchLabel, STOCK_HISTORY_PAGE_SIZE, STOCK_MOVEMENT_REASONS } from "#ui/data/stock.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { LoadMoreButton } from "#ui/kit/list/load-more-footer.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";

interface StockLedgerProps {
  itemId: string;
  itemName: string;
  /** The primary unit. */
  uom: string;
  trackInventory: boolean;
}

/** Every movement of the item's stock, newest first. */
export function StockLedger({ itemId, itemName, uom, trackInventory }: StockLedgerProps) {
  // Hooks have to run on every render in the same order, so this stands above the early return and
  // takes null in place of the id for an untracked item.
  const query = usePages(api.stock.movements, trackInventory ? itemId : null, {
    limit: STOCK_HISTORY_PAGE_SIZE,
  });
  const showBatch = useSettings().inventory.batchPricing;
  if (!trackInventory) {
    return <p className="p-8 text-center text-ink-3">{translate("inventory.ledger.notTracked")}</p>;
  }
  const { data, hasNextPage } = query;
  // Falls back to an empty list before the first answer. That is why the message for no movements
  // also asks for `data`: otherwise it would stand beside the pending rows.
  const movements = data?.pages.flatMap((page) => page.items) ?? [];
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <header className="flex h-9 flex-none items-center gap-2 border-b border-line px-4">
        <h3 className="truncate font-semibold">
          {translate("inventory.ledger.title")} - {itemName}
        </h3>
        <span className="flex-none text-label text-ink-3">{translate("inventory.ledger.newestFirst")}</span>
        <Button type="button" variant="subtle" size="sm" disabled className="ml-auto">
          {translate("common.export")}
        </Button>
      </header>
      <div className="min-h-0 flex-1 overflow-auto" {...guideId("inventory.item-view.stock-ledger")}>
        {!data && <RowsPending error={query.error} refetch={query.refetch} />}
        {data && movements.length === 0 && (
          <p className="p-4 text-ink-3">{translate("inventory.ledger.empty")}</p>
        )}
        {movements.length > 0 && (
          <Table rows="list" className="min-w-165 table-fixed">
            <TableHead>
              <tr>
                <HeadCell label={translate("words.date")} width={106} />
                <HeadCell label={translate("words.type")} width={128} />
                <HeadCell label={translate("inventory.ledger.colReference")} width={130} />
                {showBatch && <HeadCell label={translate("inventory.ledger.colBatch")} width={110} />}
                <HeadCell label={translate("words.qty")} width={80} align="right" />
                <HeadCell label={translate("words.unit")} width={64} />
                <HeadCell label={translate("words.balance")} align="right" />
              </tr>
            </TableHead>
            <TableBody>
              {movements.map((row) => (
                <StockLedgerRow key={row.id} row={row} unit={unitShortLabel(uom)} showBatch={showBatch} />
              ))}
            </TableBody>
          </Table>
        )}
        {hasNextPage && (
          <p className="flex items-center justify-center gap-3 py-2">
            <LoadMoreButton list={query} />
          </p>
        )}
      </div>
    </div>
  );
}

interface HeadCellProps {
  label: string;
  width?: number;
  align?: "right";
}

/**
 * The table has a fixed layout, so a column without a width, here the balance, takes the room that
 * the others leave.
 */
const HeadCell = ({ label, width, align }: HeadCellProps) => (
  <TableHeadCell align={align} style={width ? { width: rem(width) } : undefined}>
    {label}
  </TableHeadCell>
);

interface StockLedgerRowProps {
  row: StockMovementResponse;
  unit: string;
  showBatch: boolean;
}

/**
 * One movement, and when it is opened, a further row for each of its batches. Those rows span
 * date, type and reference with one empty cell, then give batch, quantity and unit and leave the
 * balance empty: 3 + 1 + 1 + 1 + 1 makes the seven columns of the table with batches.
 */
function StockLedgerRow({ row, unit, showBatch }: StockLedgerRowProps) {
  // Held by the row itself, so several movements can be open at the same time.
  const [isExpanded, setExpanded] = useState(false);
  const { batches, qtyDelta } = row;
  // The fallback is needed because taking fields out of undefined would throw. With a null label
  // the badge shows the reason just as the server sent it, in the neutral tone.
  const { labelKey, tone } = STOCK_MOVEMENT_REASONS[row.reason] ?? { labelKey: null, tone: "neutral" };
  // The note stands in when there is no reference, and a dash when there is neither. An empty text
  // is not null, so it would be shown as it is.
  const reference = row.reference ?? row.note ?? "-";
  // Used when there is at most one batch, and undefined when there is none. No batch gives a dash,
  // one gives its label, and three give a button with the count.
  const [only] = batches;
  return (
    <>
      <TableRow>
        <TableCell className="text-ink-2">{formatDayMonthYear(row.createdAt)}</TableCell>
        <TableCell>
          {/* A newer server may know reasons that this version has no words for. */}
          <ToneBadge tone={tone}>{labelKey ? translate(labelKey) : row.reason}</ToneBadge>
        </TableCell>
        <TableCell title={reference} className="input-mono">
          {reference}
        </TableCell>
        {showBatch && (
          <TableCell>
            {batches.length > 1 ? (
              <PlainButton
                aria-expanded={isExpanded}
                className="inline-flex items-center gap-1 text-accent-ink hover:underline"
                onClick={() => setExpanded(!isExpanded)}
                guide="inventory.item-view.stock-ledger-batches"
              >
                {translate("inventory.ledger.batchCount", { count: batches.length })}
                <Icon name={isExpanded ? "chevronUp" : "chevronDown"} size={12} />
              </PlainButton>
            ) : (
              (only && movementBatchLabel(only)) || "-"
            )}
          </TableCell>
        )}
        <QuantityCell qtyDelta={qtyDelta} />
        <TableCell className="text-ink-3">{unit}</TableCell>
        <TableCell align="right">
          <span className="font-medium">{formatQty(row.balanceAfter)}</span>{" "}
          <span className="text-label text-ink-3">{unit}</span>
        </TableCell>
      </TableRow>
      {isExpanded &&
        batches.map((entry) => (
          <TableRow key={entry.batchId ?? "none"} className="[--back:var(--sunken)]">
            <TableCell colSpan={3} />
            <TableCell>{movementBatchLabel(entry)}</TableCell>
            <QuantityCell qtyDelta={entry.qtyDelta} />
            <TableCell className="text-ink-3">{unit}</TableCell>
            <TableCell />
          </TableRow>
        ))}
    </>
  );
}

/**
 * Used for the movement as a whole and for its share per batch, so both show sign and colour in
 * the same way. The quantity comes as a signed decimal text.
 */
function QuantityCell({ qtyDelta }: { qtyDelta: string }) {
  // 20 g out of a bag of 50 Kg: less than the thousandths that are told.
  if (Number(qtyDelta) === 0) return <TableCell align="right">&lt; 0.001</TableCell>;
  // Zero has been dealt with above, so a text without a minus is an increase. The sign is taken
  // off before formatting and a typographic one is put in front: "-2.5" is formatted as 2.5 behind
  // a minus, and "4" gets a plus and the success colour.
  const isDecrease = qtyDelta.startsWith("-");
  return (
    <TableCell align="right" className={classList("font-medium", !isDecrease && "text-success-ink")}>
      {isDecrease ? "−" : "+"}
      {formatQty(qtyDelta.replace("-", ""))}
    </TableCell>
  );
}
