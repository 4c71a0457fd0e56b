import { randomUUID } from "node:crypto";
import type { Database } from "better-sqlite3";
import { prepareOnce } from "#main/mirror/prepare-once.ts";
import { readCustomer } from "#main/mirror/tables/customers.ts";
import { readItemsByIds } from "#main/mirror/tables/items.ts";
import { readPriceTiers } from "#main/mirror/tables/price-tiers.ts";
import { readCompany } from "#main/mirror/tables/settings.ts";
import { mayUndercut } from "#main/staff/users.ts";
import { chargedPrice, pricesAtTiers } from "#shared/commerce/listed-price.ts";
import { classifySupply, type Place, placeOfBuyer } from "#shared/documents/gst-states.ts";
import {
  type GstRate,
  GstTypeSchema,
  gstSlabOf,
  type SupplyKind,
  TaxCategorySchema,
  type TaxPolicy,
} from "#shared/money/gst.ts";
import { priceAboveMrp, toRateUnits } from "#shared/money/paise.ts";
import {
  computeDocument,
  type DocumentInput,
  type DocumentResult,
  type LineResult,
} from "#shared/rules/computation.ts";
import { chargedRate, resolveTaxPolicy } from "#shared/rules/tax-policy.ts";
import type {
  OfflineBillLine,
  OfflineCart,
  OfflineCartLine,
  OfflineSavedDraftCart,
} from "#shared/sync/offline-documents.ts";
import { OfflineFinalizeError } from "./refusal.ts";
import { type BillingRules, readBillingRules } from "./shop-rules.ts";

interface CatalogueItem {
  id: string;
  name: string;
  displayName: string | null;
  printNote: string | null;
  aliasCode: string | null;
  hsnCode: string | null;
  uom: string;
  sellingPrice: string;
  mrp: string | null;
  minSellingPrice: string | null;
  gstRate: string;
  gstType: string;
  taxCategory: string | null;
}

/** Those of a whole document in one question: an inactive one is sold, a deleted one is not. */
function readItems(db: Database, ids: readonly string[]): (id: string) => CatalogueItem {
  // As one text: rows of so many fields take twice as long to come out of SQLite.
  const read = prepareOnce<[string], string>(
    db,
    `SELECT json_group_array(json_object(
       'id', id, 'name', name, 'displayName', display_name, 'printNote', print_note, 'aliasCode', alias_code,
       'hsnCode', hsn_code, 'uom', uom, 'sellingPrice', selling_price, 'mrp', mrp,
       'minSellingPrice', min_selling_price, 'gstRate', gst_rate, 'gstType', gst_type, 'taxCategory', tax_category))
     FROM items WHERE id IN (SELECT value FROM json_each(?)) AND deleted_at IS NULL`,
  ).pluck();
  const found: CatalogueItem[] = JSON.parse(read.get(JSON.stringify(ids)) ?? "[]");
  const items = new Map(found.map((item) => [item.id, item]));
  return (id) => {
    const item = items.get(id);
    if (!item) throw new OfflineFinalizeError(`Item ${id} is not in this counter's catalogue`);
    return item;
  };
}

/** The lines with what the shop asks for them where the page names no price. */
function withListedPrices(
  db: Database,
  { lines, customerId }: Pick<OfflineCart, "lines" | "customerId">,
  { defaultPriceTierId }: BillingRules,
): readonly OfflineCartLine[] {
  const unpriced = lines.filter(({ unitPrice }) => unitPrice === undefined);
  if (unpriced.length === 0) return lines;
  const tiers = readPriceTiers(db);
  const usual = tiers.find(({ id }) => id === defaultPriceTierId) ?? tiers.find(({ isDefault }) => isDefault);
  const ownId = customerId && readCustomer(db, customerId)?.defaultPriceTierId;
  const tierId = tiers.find(({ id }) => id === ownId)?.id;
  const items = readItemsByIds(
    db,
    unpriced.map(({ itemId }) => itemId),
  );
  const prices = new Map(
    items.map((item) => [
      item.id,
      chargedPrice({ ...item, ...pricesAtTiers(item, { tierId, usualTierId: usual?.id }) }),
    ]),
  );
  return lines.map((line) => ({ ...line, unitPrice: line.unitPrice ?? prices.get(line.itemId) }));
}

interface OfflineTax {
  taxPolicy: TaxPolicy;
  supplyKind: SupplyKind;
}

type Buyer = Pick<OfflineCart, "customerId" | "document">;

/** As the document says; where it says nothing, as the customer's record does. */
function readPlace(db: Database, { customerId, document }: Buyer): Place {
  const said = placeOfBuyer(document);
  if (said.gstin || said.state || !customerId) return said;
  return readCustomer(db, customerId) ?? said;
}

/** How a document of this date is taxed, under the registration of the counter's branch. */
export function readOfflineTax(db: Database, date: string, buyer: Buyer): OfflineTax {
  const company = readCompany(db);
  // Field by field: a broken address must not make the shop's bills untaxed.
  const text = (field: string) => (typeof company?.[field] === "string" ? company[field] : undefined);
  const gstin = text("gstin");
  return {
    taxPolicy: resolveTaxPolicy(
      { gstin, scheme: text("gstRegistrationType"), gstFrom: text("gstFrom") },
      date,
    ),
    supplyKind: classifySupply({ gstin, state: text("state") }, readPlace(db, buyer)),
  };
}

/** The server's records of a line are shorter than the catalogue's. */
const LINE_ITEM_CODE_MAX = 60;
const LINE_HSN_CODE_MAX = 10;

/** A line with its rate; its amounts depend on the whole document. */
type RatedLine = Omit<OfflineBillLine, keyof LineResult | "billDiscountShare">;

function slabOf({ name, gstRate }: CatalogueItem): GstRate {
  try {
    return gstSlabOf(gstRate);
  } catch {
    throw new OfflineFinalizeError(`${name}: ${gstRate}% is not a GST slab this counter can bill at`);
  }
}

/** Everything is sold in the item's own unit, at the price that the page sent or else the catalogue's. */
export function priceLine(
  item: CatalogueItem,
  line: OfflineCartLine,
  position: number,
  minimumPrice: BillingRules["minSellingPriceEnforcement"],
  taxPolicy: TaxPolicy,
): RatedLine {
  const { name, mrp, minSellingPrice: floor } = item;
  const unitPrice = line.unitPrice ?? item.sellingPrice;
  const slab = slabOf(item);
  if (minimumPrice === "block" && floor && toRateUnits(unitPrice) < toRateUnits(floor)) {
    throw new OfflineFinalizeError(`${name}: ${unitPrice} is below this shop's floor of ${floor}`);
  }
  // By the item's own slab, also where no tax is charged: the MRP on the packet includes it.
  if (priceAboveMrp({ price: unitPrice, mrp, gstRate: slab, gstType: item.gstType })) {
    throw new OfflineFinalizeError(`${name}: ${unitPrice} is above the MRP of ${mrp}`);
  }
  // One that this build does not know is taxed.
  const taxCategory = TaxCategorySchema.options.find((known) => known === item.taxCategory) ?? "taxable";
  return {
    id: randomUUID(),
    itemId: item.id,
    itemName: item.displayName || name,
    itemCode: item.aliasCode?.slice(0, LINE_ITEM_CODE_MAX) ?? null,
    description: line.description || item.printNote || null,
    hsnCode: item.hsnCode?.slice(0, LINE_HSN_CODE_MAX) ?? null,
    uom: item.uom,
    unitId: null,
    unitFactor: "1",
    quantity: line.quantity,
    baseQuantity: line.quantity,
    unitPrice,
    discountAmount: line.discountAmount ?? "0.00",
    gstRate: chargedRate(taxPolicy, { gstRate: slab, taxCategory }),
    gstType: GstTypeSchema.parse(item.gstType),
    taxCategory,
    batchId: null,
    position,
    ...(line.customFields?.length && { customFields: line.customFields }),
  };
}

/** Prices a cart from the mirror alone, by the rules with which the server checks it again. */
export function priceOfflineDocument(
  db: Database,
  cart: Pick<OfflineSavedDraftCart, "lines" | "customerId" | "billDiscount" | "roundOff">,
  taxPolicy: TaxPolicy,
  madeById: string | null,
) {
  const rules = readBillingRules(db);
  const minimumPrice = mayUndercut(db, madeById) ? "warn" : rules.minSellingPriceEnforcement;
  const itemOf = readItems(
    db,
    cart.lines.map(({ itemId }) => itemId),
  );
  const lines = withListedPrices(db, cart, rules).map((line, index) =>
    priceLine(itemOf(line.itemId), line, index, minimumPrice, taxPolicy),
  );
  const figures = computeOrRefuse({
    lines,
    billDiscount: cart.billDiscount ?? "0.00",
    rounding: { enabled: rules.enableRoundOff && cart.roundOff !== false, mode: rules.roundOffMode },
    mode: rules.discountTaxMode,
  });
  // The records of bills, estimates and drafts take from this what they carry.
  return {
    // A copy of each line would take longer than all the arithmetic.
    lines: lines.map((line, index) => Object.assign(line, figures.lines[index])),
    totals: figures.totals,
    discountAfterTax: figures.totals.discountAfterTax,
  };
}

function computeOrRefuse(input: DocumentInput): DocumentResult {
  try {
    return computeDocument(input);
  } catch (error) {
    throw new OfflineFinalizeError(error instanceof Error ? error.message : String(error));
  }
}
