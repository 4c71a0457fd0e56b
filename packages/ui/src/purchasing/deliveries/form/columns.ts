import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { shownColumns } from "#ui/kit/list/column-prefs.ts";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useSteadyList } from "#ui/lib/steady-list.ts";
import type { NumberField } from "./lines.ts";

const RECEIVE_LIST_ID = "purchasing.receive";

/** Batch and expiry are typed from every pack: they come before what scrolls out of view on a small screen. */
const RECEIVE_COLUMNS = [
  "ordered",
  "batchNo",
  "expiry",
  "mrp",
  "listCost",
  "discount",
  "sellingPrice",
  "inStock",
  "currentPrice",
] as const;
export type ReceiveColumn = (typeof RECEIVE_COLUMNS)[number];

export const RECEIVE_COLUMN_LABELS: Readonly<Record<ReceiveColumn, string>> = {
  ordered: translate("purchasing.receive.colOrdered"),
  mrp: translate("purchasing.receive.colMrp"),
  listCost: translate("purchasing.receive.colListCost"),
  discount: translate("purchasing.receive.colDiscount"),
  sellingPrice: translate("purchasing.receive.colSellingPrice"),
  inStock: translate("purchasing.receive.colInStock"),
  currentPrice: translate("purchasing.receive.colCurrentPrice"),
  batchNo: translate("purchasing.receive.batchNo"),
  expiry: translate("purchasing.receive.expiry"),
};

/** In pixels at 100 % interface scale. On a screen of 1366 the columns up to the new price are in sight. */
export const RECEIVE_COLUMN_WIDTHS: Readonly<Record<ReceiveColumn, number>> = {
  ordered: 84,
  mrp: 100,
  listCost: 96,
  discount: 80,
  sellingPrice: 120,
  inStock: 88,
  currentPrice: 96,
  batchNo: 112,
  expiry: 136,
};

const HIDDEN_AT_FIRST: readonly ReceiveColumn[] = ["mrp", "listCost", "discount"];
const DEFAULTS = {
  order: [...RECEIVE_COLUMNS],
  visible: RECEIVE_COLUMNS.filter((column) => !HIDDEN_AT_FIRST.includes(column)),
};

/** What the shop does when goods arrive. */
export const useReceivingPolicy = () => useSettings().inventory;

/** The columns of a delivery's lines: the user's choice, as far as the shop uses them. */
export function useReceiveColumns() {
  const { updatePricesOnReceive, captureBatchNo, captureExpiry } = useReceivingPolicy();
  const prefs = useColumnPrefs(RECEIVE_LIST_ID, RECEIVE_COLUMNS, DEFAULTS);
  const used: Partial<Record<ReceiveColumn, boolean>> = {
    sellingPrice: updatePricesOnReceive,
    inStock: updatePricesOnReceive,
    currentPrice: updatePricesOnReceive,
    batchNo: captureBatchNo,
    expiry: captureExpiry,
  };
  const locked = RECEIVE_COLUMNS.filter((column) => used[column] === false);
  return { prefs, locked, shown: useSteadyList(shownColumns(prefs, locked)) };
}

const AMOUNTS: Readonly<Partial<Record<NumberField, string>>> = {
  unitCost: translate("purchasing.receive.colUnitCost"),
  listUnitCost: RECEIVE_COLUMN_LABELS.listCost,
  mrp: RECEIVE_COLUMN_LABELS.mrp,
  sellingPrice: RECEIVE_COLUMN_LABELS.sellingPrice,
};

/** Why a number of a line cannot be posted. */
export function wrongNote(field: NumberField): string {
  const amount = AMOUNTS[field];
  if (amount) return translate("purchasing.receive.wrongNumber.amount", { field: amount });
  return translate(`purchasing.receive.wrongNumber.${field === "quantity" ? field : "discountPercent"}`);
}
