import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { listPrice } from "#shared/commerce/units.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import type { inventory } from "#ui/i18n/inventory.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ExportColumnDef, exportCellValue } from "#ui/kit/list/list-export.ts";
import type { ExportColumnType } from "#ui/lib/export-table.ts";

interface ExportOptions {
  categoryName: (id: string | null) => string;
  customFields: readonly CustomFieldDefResponse[];
  seesCost: boolean;
}

type Column = ExportColumnDef<ItemWithCostResponse>;
type PlainField = Exclude<keyof typeof inventory.export, "category" | "tags">;

/** A value as the item has it. A shop that hides the field of that name has no such column. */
const column = (field: PlainField, type: ExportColumnType = "text"): Column => ({
  header: translate(`inventory.export.${field}`),
  value: (item) => item[field],
  type,
  field,
});

/** Of the unit that the row names: sugar may be priced per Kg and counted in bags. */
const price = (field: Parameters<typeof listPrice>[1]): Column => ({
  ...column(field, "money"),
  value: (item) => listPrice(item, field),
  required: field === "sellingPrice",
});

/** Another shop would else read each cost as it enters its own: with GST, or without. */
const costType = (): Column => ({
  header: translate("inventory.bulk.colCostType"),
  value: ({ costPriceType }) => costPriceType,
  hasData: ({ purchasePrice }) => Number(purchasePrice) > 0,
  field: "purchasePrice",
});

/** Stays although every cell is empty. */
const always = (field: PlainField, type?: ExportColumnType): Column => ({
  ...column(field, type),
  required: true,
});

/** What an exported item list tells of each item. */
export function itemExportColumns({ categoryName, customFields, seesCost }: ExportOptions): Column[] {
  return [
    always("name"),
    column("displayName"),
    column("itemCode"),
    column("aliasCode"),
    column("barcode"),
    column("hsnCode"),
    {
      header: translate("inventory.export.category"),
      value: ({ categoryId }) => categoryId && categoryName(categoryId),
      field: "categoryId",
    },
    column("brand"),
    column("model"),
    column("itemType"),
    price("sellingPrice"),
    price("mrp"),
    price("minSellingPrice"),
    ...(seesCost ? [column("purchasePrice", "money"), costType()] : []),
    always("gstRate", "percent"),
    always("gstType"),
    always("uom"),
    always("currentStock", "qty"),
    column("lowStockAlertQty", "qty"),
    column("rackLocation"),
    {
      header: translate("inventory.export.tags"),
      value: (item) => item.tags.map((tag) => tag.name).join(", "),
    },
    column("printNote"),
    column("internalNotes"),
    ...customFields
      .filter((field) => field.isActive)
      .map(
        ({ key, label }): Column => ({
          header: label,
          value: (item) => exportCellValue(item.customFields[key]),
        }),
      ),
    always("status"),
  ];
}
