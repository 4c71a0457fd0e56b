/*
 * Shows the page on which items picked elsewhere are changed together in a grid. It takes item ids
 * and column keys handed to it, reads the items afresh along with field settings and reference
 * lists, and opens the grid once all are there. The screen then supplies what is particular to
 * items: which columns may be seen, how an item becomes a row and a row an update, and which
 * changes need a yes first. After a save it may also remind of items whose GST rate nobody has
 * chosen.
 */
import { useCallback } from "react";
import { Navigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import { FIRST_GST_RATE } from "#shared/money/gst.ts";
import { api } from "#ui/api/endpoints.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { useFreshRows } from "#ui/data/fresh-record.ts";
import { useItemRowUpdater } from "#ui/data/item-writes.ts";
import { useUsualTier } from "#ui/data/price-tiers.ts";
import { GoodsPicker } from "#ui/goods/goods-picker.tsx";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { itemCount } from "#ui/items/list/item-count.ts";
import { tillChargesNote } from "#ui/items/till-price.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { readUnchosenRates, unchosenOf, useGstStart } from "#ui/session/gst-start.ts";
import { usePermission } from "#ui/session/permissions.ts";
import type { GridFieldConfig, ReferenceOptions } from "../columns.ts";
import { BulkEditGrid } from "../edit-grid.tsx";
import { useHandedIds } from "../handed-ids.ts";
import { GridLoading } from "../loading.tsx";
import { type BulkGridRow, type CellValues, ROW_NOTE } from "../rows.ts";
import {
  ITEM_ALWAYS_ON_COLUMNS,
  ITEM_BULK_EDIT_DEFAULT_COLUMNS,
  ITEM_BULK_EDIT_EXCLUDED_COLUMNS,
  ITEM_BULK_EDIT_LIST_ID,
  ITEM_COST_COLUMNS,
  itemBulkDescriptor,
} from "./columns.ts";
import { itemRowValues, itemUpdatePayload } from "./payloads.ts";
import { mayCostThat } from "./price-question.ts";
import { useItemReferences } from "./references.ts";

/** Clothes of one name are told apart by it. */
const WITH_MODEL = [...ITEM_BULK_EDIT_DEFAULT_COLUMNS, "model"];
/**
 * Four columns in all: openingStock and imageFile, which editing never has, and the two that tell
 * the cost.
 */
const EXCLUDED_WITHOUT_COSTS = [...ITEM_BULK_EDIT_EXCLUDED_COLUMNS, ...ITEM_COST_COLUMNS];

export function ItemBulkEditPage() {
  const ids = useHandedIds("itemIds");
  const columns = useHandedIds("columns");
  const { data: config, isError: isConfigMissing, refetch: readConfig } = useItemFieldConfig();
  const { row: items, error, retry: readItems } = useFreshRows(ids, api.items.get);
  const { references, hasFailed, retry: readLists } = useItemReferences();
  // Without ids there is nothing to edit, so the page goes back to the list, replacing its own
  // entry in the history. The check stands below the hooks because React needs them called in the
  // same order on every render.
  if (ids.length === 0) return <Navigate to={ITEM_ROUTES.list} replace />;
  // Unlike on the adding page, the config has no default here, so a failed read keeps the grid
  // closed and shows the failure.
  if (config && references && items) {
    return <ItemBulkEditScreen config={config} items={items} references={references} columns={columns} />;
  }
  return (
    <GridLoading
      titleKey="inventory.bulkEdit.title"
      descriptor={itemBulkDescriptor}
      guide="inventory.bulk-edit"
      failure={(error || hasFailed || isConfigMissing) && "inventory.list.loadError"}
      onRetry={() => {
        // Items and config are read again only if they failed; the lists are asked in any case.
        if (error) readItems();
        if (isConfigMissing) void readConfig();
        readLists();
      }}
    />
  );
}

interface ItemBulkEditScreenProps {
  config: GridFieldConfig;
  items: readonly ItemWithCostResponse[];
  references: ReferenceOptions;
  /** What whoever led here wants to see changed. */
  columns: readonly string[];
}

function ItemBulkEditScreen({ config, items, references, columns }: ItemBulkEditScreenProps) {
  const { customFields } = config;
  const { updateRow, readAgain } = useItemRowUpdater();
  const usualTier = useUsualTier();
  const { asksRatesOf, ratesAreRight, rateIsPicked } = useGstStart();
  const toast = useToast();
  /** The others go on being billed at a rate that nobody chose. */
  const tellOfOthers = async () => {
    // Three outcomes share this value: a number above zero, zero when no rate is left unchosen,
    // and another falsy value when nobody asks about rates. Zero must be tested first, since the
    // plain falsy check after it would swallow it and ratesAreRight would never run.
    const left = asksRatesOf && unchosenOf(await readUnchosenRates(), asksRatesOf).length;
    if (left === 0) return ratesAreRight();
    if (!left) return;
    const text = translate(left === 1 ? "inventory.bulkEdit.oneMoreAtRate" : "inventory.bulkEdit.moreAtRate");
    // Lets the user settle the matter from the message itself, by the same function that runs when
    // no item is left.
    const way = { label: translate("settings.company.firstGstin.right"), go: ratesAreRight };
    toast({
      tone: "warning",
      message: fillPlaceholders(text, { n: left, rate: FIRST_GST_RATE }),
      duration: 0,
      way,
    });
  };
  const maySeeCosts = usePermission("billing.margin.view");
  // The columns handed over are always shown beside the selling price, and the grid starts at the
  // first of them, or at no given column if there were none. One item with a model is enough to
  // show that column for all. Only picks in the gstRate column are passed on to rateIsPicked.
  // Changes of unit and of selling price each go through a question of their own.
  return (
    <BulkEditGrid
      records={items}
      descriptor={itemBulkDescriptor}
      config={config}
      excludedColumns={maySeeCosts ? ITEM_BULK_EDIT_EXCLUDED_COLUMNS : EXCLUDED_WITHOUT_COSTS}
      alwaysOnColumns={[...ITEM_ALWAYS_ON_COLUMNS, ...columns]}
      defaultVisible={items.some(({ model }) => model) ? WITH_MODEL : ITEM_BULK_EDIT_DEFAULT_COLUMNS}
      startsAt={columns[0]}
      columnsListId={ITEM_BULK_EDIT_LIST_ID}
      guidePrefix="inventory.bulk-edit"
      titleKey="inventory.bulkEdit.title"
      references={references}
      canManage={usePermission("inventory.item.manage")}
      toRowValues={useCallback(
        (item: ItemWithCostResponse) => itemRowValues(item, customFields),
        [customFields],
      )}
      toUpdatePayload={(row, changed) => itemUpdatePayload(row, changed, customFields)}
      update={updateRow}
      onPick={(ids, column, rate) => column === "gstRate" && rateIsPicked(ids, rate)}
      noteOn={(item, changed, shown) => noteOnPrice(item, changed, shown, usualTier)}
      read={api.items.get}
      asked={[
        { column: "uom", mayChange: mayChangeUnits },
        { column: "sellingPrice", mayChange: mayCostThat },
      ]}
      onSaved={(saved) => {
        // Runs only if at least one row was saved. It is not awaited, so reading the items again
        // doesn't wait for the reminder, and the empty catch keeps a failed count from becoming an
        // unhandled rejection.
        if (saved > 0 && asksRatesOf) {
          // The first screen goes on asking.
          void tellOfOthers().catch(() => {});
        }
        return readAgain();
      }}
      toolbar={(excludeIds, add) => (
        <GoodsPicker
          className="h-8! w-70"
          showKbd={false}
          showBarcode={false}
          shows="stock"
          placeholder={translate("inventory.bulkEdit.addItemPlaceholder")}
          guide="inventory.bulk-edit.add-item"
          isOffered={({ id }) => !excludeIds.has(id)}
          add={(item) => {
            add(item);
            // The grid's own add reports nothing that is used here; the picker is told that the
            // item was taken.
            return true;
          }}
        />
      )}
    />
  );
}

const PRICES = ["sellingPrice", "mrp", "minSellingPrice", "purchasePrice"];
/**
 * The note belongs here because itemRowValues sets it only when the price is in another unit than
 * the item: it can appear or vanish while uom stays the same.
 */
const UNITS = ["uom", ROW_NOTE];

/**
 * Warns about a changed price in two cases, the unit coming first. It compares three things: the
 * item as it is now, the values the row shows, and the keys the user changed.
 */
function noteOnPrice(
  item: ItemWithCostResponse,
  changed: readonly string[],
  shown: CellValues,
  usualTier: PriceTierResponse | undefined,
) {
  // The shop's own fields are left out, as only units are compared.
  const now = itemRowValues(item, []);
  // A difference that the user didn't make: the row shows unit A, the item now has B, and uom is
  // not among the changes. If mrp was changed, the new price was typed with the wrong unit in view
  // and gets the note; if only the name was changed, nothing is said about units.
  const isInOtherUnit = !changed.includes("uom") && UNITS.some((key) => now[key] !== shown[key]);
  if (isInOtherUnit && PRICES.some((key) => changed.includes(key)))
    return translate("inventory.form.unitOvertaken");
  if (!changed.includes("sellingPrice")) return undefined;
  // The lookup gives undefined for a tier in which the item has no price.
  return tillChargesNote(item, usualTier, (id) => item.tierPrices.find(({ tierId }) => tierId === id)?.price);
}

/** A stock counted in pieces would be one in dozens, at the price of a piece. */
async function mayChangeUnits({ length }: readonly BulkGridRow[]): Promise<boolean> {
  // Only the number of rows matters for the question; which rows they are is not looked at.
  return agreesTo({
    title: translate("inventory.bulkEdit.changeUnit.title", { items: itemCount(length) }),
    text: translate("inventory.bulkEdit.changeUnit.text"),
    yes: translate("inventory.form.changeUnit.change"),
    no: translate("inventory.form.changeUnit.keep"),
  });
}
