/*
 * Lists an item's price changes in a table, page by page. The pages read so far are joined into
 * one list of rows, and the same query feeds the button that loads more. Until there is data, the
 * pending view takes the error and the retry, so an empty list is told apart from one that has not
 * been read. Each row shows its cost and its selling price through the same old-to-new display.
 */
import type { ItemResponse } from "#shared/commerce/items.ts";
import type { PriceHistoryEntry } from "#shared/commerce/stock.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePages } from "#ui/data/reads.ts";
import { STOCK_HISTORY_PAGE_SIZE } from "#ui/data/stock.ts";
import { guideId } from "#ui/guides/registry.ts";
import { findText, translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { LoadMoreButton } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { priceUnitNote } from "#ui/lib/unit-label.ts";

/**
 * The key is built from the server's value, so a source without a text of its own gets the general
 * one instead of a bare key.
 */
const sourceLabel = (source: string) =>
  findText(`inventory.priceHistory.src_${source}`) ?? translate("inventory.priceHistory.src_other");

/** Every change of what the item costs and sells at. */
export function PriceHistory({ item }: { item: Pick<ItemResponse, "id" | "uom" | "priceUom"> }) {
  const query = usePages(api.stock.priceHistory, item.id, { limit: STOCK_HISTORY_PAGE_SIZE });
  const { data } = query;
  if (!data) return <RowsPending error={query.error} refetch={query.refetch} />;
  // The pages are joined in the order they were loaded, so the rows of a further page come below
  // those already shown.
  const entries = data.pages.flatMap((page) => page.items);
  if (entries.length === 0) {
    return (
      <ListNotice
        icon="tag"
        title={translate("inventory.priceHistory.empty")}
        hint={translate("inventory.priceHistory.emptyHint")}
      />
    );
  }
  return (
    <div {...guideId("inventory.item-view.price-history")}>
      <Table rows="compact">
        <TableHead>
          <tr>
            <TableHeadCell>{translate("inventory.priceHistory.colWhen")}</TableHeadCell>
            <TableHeadCell>{translate("inventory.priceHistory.colSource")}</TableHeadCell>
            <TableHeadCell align="right">{translate("words.cost")}</TableHeadCell>
            <TableHeadCell align="right">
              {translate("inventory.layers.colSelling") + priceUnitNote(item)}
            </TableHeadCell>
            <TableHeadCell>{translate("inventory.priceHistory.colBy")}</TableHeadCell>
          </tr>
        </TableHead>
        <TableBody>
          {entries.map((entry) => (
            <PriceHistoryRow key={entry.id} entry={entry} />
          ))}
        </TableBody>
      </Table>
      <LoadMoreButton list={query} variant="subtle" size="md" className="w-full" />
    </div>
  );
}

/**
 * An entry with a batch id gets a badge, as its change was for that batch alone. A missing name of
 * who made the change becomes a dash.
 */
function PriceHistoryRow({ entry }: { entry: PriceHistoryEntry }) {
  return (
    <TableRow>
      <TableCell className="text-ink-2">{formatDayMonthYear(entry.createdAt)}</TableCell>
      <TableCell>
        {sourceLabel(entry.sourceType)}
        {entry.batchId && (
          <ToneBadge tone="accent" className="ml-2">
            {translate("inventory.priceHistory.batchOnly")}
          </ToneBadge>
        )}
      </TableCell>
      <TableCell align="right">
        <PriceChange from={entry.oldPurchasePrice} to={entry.newPurchasePrice} />
      </TableCell>
      <TableCell align="right">
        <PriceChange from={entry.oldSellingPrice} to={entry.newSellingPrice} />
      </TableCell>
      <TableCell>{entry.createdByName ?? "-"}</TableCell>
    </TableRow>
  );
}

/**
 * From 40.00 to 45.00 shows the old price struck out, an arrow and the new one in the warning
 * colour. From 45.00 to 40.00 looks the same but without that colour. With no old price, the new
 * one stands alone.
 */
function PriceChange({ from, to }: { from?: string | null; to?: string | null }) {
  // A price of "0.00" is a non-empty string and therefore still shown; null, undefined and an
  // empty text give the dash.
  if (!to) return <span className="text-ink-3">—</span>;
  // `Number(null)` is 0, so without the first check a first price would count as a rise.
  const hasRisen = Boolean(from) && Number(to) > Number(from);
  // Compared as numbers, so "38" and "38.00" are no change. A missing old price can still come out
  // as changed here, which is why the markup tests `from` as well.
  const hasChanged = Number(from) !== Number(to);
  return (
    <span className="inline-flex items-center gap-1">
      {from && hasChanged && (
        <>
          <s className="text-ink-3">{formatRupees(from)}</s>
          <Icon name="arrowRight" size={12} className="text-ink-3" />
        </>
      )}
      <span className={hasRisen ? "font-medium text-warning-ink" : "font-medium"}>{formatRupees(to)}</span>
    </span>
  );
}
