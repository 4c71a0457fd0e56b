/*
 * Lays out the overview of one item: a row of figures on top, then blocks of details, prices,
 * packs, tiers, branch stock and tags. ItemOverview works out the prices and the margin once and
 * hands them to the tiles and blocks, so that both tell the same. Two conditions run through it
 * all: whether the user may see costs, and whether the record is the counter's own copy, whose
 * gaps are marked as not stored instead of looking empty.
 */
import type { ReactNode } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice, packPrices } from "#shared/commerce/units.ts";
import { api } from "#ui/api/endpoints.ts";
import { useHasMultipleBranches } from "#ui/data/branches.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSettings, useTaxPolicy } from "#ui/data/settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine, DetailValue } from "#ui/kit/record/detail-line.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { formatQty, formatRupeesTrim } from "#ui/lib/money-format.ts";
import { unitLabelWithNote, unitShortLabel } from "#ui/lib/unit-label.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { bookedCost, itemMargin } from "../margin.ts";
import { STOCK_TONE_CLASSES } from "../stock-cell.tsx";

interface ItemOverviewProps {
  item: ItemWithCostResponse;
  categoryName: string;
  /**
   * Without it the purchase price and the margin are left out, and the price tile shows the tax
   * rate in place of the margin.
   */
  canSeeCost: boolean;
  /** The record is the counter's own copy, which holds less. */
  offline: boolean;
}

export function ItemOverview({ item, categoryName, canSeeCost, offline }: ItemOverviewProps) {
  const { minSellingPrice, mrp, tierPrices } = item;
  // Selling prices are told per price unit where the item has one, otherwise per stock unit. The
  // purchase price below is told per stock unit, so the two may carry different units.
  const perUnit = ` / ${unitShortLabel(item.priceUom ?? item.uom)}`;
  const sellingPrice = effectiveSellingPrice(item);
  // The effective price has to come after the spread, where it replaces the item's own: packs are
  // then worked out from the same price that the tile shows.
  const packs = packPrices({ ...item, sellingPrice });
  const rate = `${stripTrailingZeros(item.gstRate)}%`;
  const taxPolicy = useTaxPolicy();
  // Null if the user may not see costs or no margin can be told; the tile then falls back to the
  // tax rate and whether it is included.
  const margin = canSeeCost ? itemMargin(item, taxPolicy) : null;
  const cost = bookedCost(item);
  // A missing price is a dash without a unit, which keeps it apart from a price of zero.
  const amount = (value: string | null) => (value === null ? "-" : `${formatRupeesTrim(value)}${perUnit}`);

  // Blocks for packs and tags appear only if there are some, and tiers only from two on, since a
  // single one offers no choice. A tier without a price of its own shows the selling price with a
  // note that it is inherited. Branch stock needs the server, so offline the section isn't even
  // mounted.
  return (
    <div className="flex flex-col gap-4 px-4 pt-4 pb-2">
      <Figures item={item} offline={offline}>
        <StatTile
          label={translate("inventory.sort.price")}
          value={amount(sellingPrice)}
          sub={
            margin
              ? `${margin.pct >= 0 ? "+" : ""}${margin.pct}% ${translate("inventory.view.margin")}`
              : `${rate} ${translate(item.gstType === "inclusive" ? "inventory.form.gstTypes.inclusive" : "inventory.form.gstTypes.exclusive")}`
          }
        />
      </Figures>
      <div className="columns-2 gap-8 [--label-width:9.375rem] *:break-inside-avoid">
        <DetailBlock
          label={translate("inventory.view.details")}
          facts={[
            ["words.category", categoryName, { notStored: offline && item.categoryId !== null }],
            ["inventory.filter.gstSlab", rate],
            ["inventory.view.saleUnit", saleUnitText(item)],
            item.brand && ["words.brand", item.brand],
            ["inventory.form.hsnCode", item.hsnCode],
            ["words.barcode", item.barcode, { mono: true }],
          ]}
        />
        <DetailBlock
          label={translate("inventory.view.pricing")}
          facts={[
            canSeeCost && [
              "inventory.export.purchasePrice",
              cost ? `${formatRupeesTrim(cost)} / ${unitShortLabel(item.uom)}` : "-",
              { mono: true, notStored: offline },
            ],
            canSeeCost && offline && ["words.margin", null, { notStored: true }],
            ["inventory.sort.price", amount(sellingPrice), { mono: true }],
            margin && ["words.margin", `${margin.rupees} (${margin.pct}%)`, { mono: true }],
            ["inventory.form.minSellingPrice", amount(minSellingPrice), { mono: true }],
            ["words.mrp", amount(mrp), { mono: true }],
          ]}
        />
        {packs.length > 0 && (
          <DetailBlock label={translate("inventory.form.packs")}>
            {packs.map((pack) => (
              <DetailValue
                key={pack.key}
                label={unitLabelWithNote(pack.label)}
                mono
                notStored={offline}
                note={pack.derived && translate("inventory.view.packDerived")}
                value={formatRupeesTrim(pack.price)}
              />
            ))}
          </DetailBlock>
        )}
        {tierPrices.length > 1 && (
          <DetailBlock label={translate("inventory.view.tiers")}>
            {tierPrices.map((tier) => (
              <DetailValue
                key={tier.tierId}
                label={tier.tierName}
                mono
                notStored={offline}
                note={tier.price === null && translate("inventory.view.tierInherits")}
                value={amount(tier.price ?? sellingPrice)}
              />
            ))}
          </DetailBlock>
        )}
        {!offline && item.trackInventory && <BranchStockSection itemId={item.id} uom={item.uom} />}
        {item.tags.length > 0 && (
          <DetailBlock label={translate("inventory.form.tags")}>
            <div className="flex flex-wrap gap-1 pt-1">
              {item.tags.map(({ id, name }) => (
                <span key={id} className="badge badge-neutral">
                  {name}
                </span>
              ))}
            </div>
          </DetailBlock>
        )}
      </div>
    </div>
  );
}

/** "Bag (holds 50 Kg)" */
function saleUnitText(item: ItemWithCostResponse): string {
  const unit = unitShortLabel(item.uom);
  const { contentQty, contentUnitId } = item;
  // Only an entry without a pack names the plain unit of the content; a pack may refer to the same
  // unit and is passed over.
  const content = item.sellableUnits.find((sold) => !sold.packId && sold.unitId === contentUnitId);
  // Without a quantity, or if its unit is not among the sellable ones, the unit stands alone:
  // "Bag".
  if (!contentQty || !content) return unit;
  const holds = translate("inventory.view.holds", {
    qty: formatQty(contentQty),
    unit: unitShortLabel(content.code),
  });
  return `${unit} (${holds})`;
}

interface FiguresProps {
  item: ItemWithCostResponse;
  offline: boolean;
  /** The price. */
  children: ReactNode;
}

function Figures({ item, offline, children }: FiguresProps) {
  const { currentStock, stockStatus } = item;
  // Turned into null, so that below a missing limit has one form to test for.
  const shopLimit = useSettings().inventory.globalLowStockQty ?? null;
  // The list marks an item without a limit of its own by the shop's.
  const ownOrShops = item.lowStockAlertQty ?? (item.trackInventory ? shopLimit : null);
  // The item's own limit wins, even one of 0, since only a missing one gives way to the shop's.
  // With none of its own and 5 for the shop, a tracked item shows 5 and an untracked one a dash.
  // Offline neither is shown: the copy can't tell whether the item has a limit of its own.
  const lowStockAlertQty = offline ? null : ownOrShops;
  const unit = unitShortLabel(item.uom);
  const notStored = translate("common.offlineMode.notStoredHere");
  // Compared with null, so that a stock of 0 still counts as a figure and gets its colour. Both
  // are checked because the tile formats the one and looks up its tone by the other.
  const hasStock = currentStock !== null && stockStatus !== null;
  // The grid has four columns for three tiles of its own and the price, which comes in as children
  // before the last one.
  return (
    <dl className="grid grid-cols-4 divide-x divide-line">
      <StatTile
        label={translate("inventory.view.currentStock")}
        value={hasStock ? formatQty(currentStock) : "-"}
        sub={offline ? notStored : unit}
        tone={hasStock ? STOCK_TONE_CLASSES[stockStatus] : "text-ink-3"}
      />
      <StatTile
        label={translate("inventory.view.lowStockAlert")}
        value={lowStockAlertQty === null ? "-" : formatQty(lowStockAlertQty)}
        sub={offline ? notStored : `${unit} ${translate("inventory.view.threshold")}`}
        tone={lowStockAlertQty === null ? "text-ink-3" : undefined}
      />
      {children}
      <StatTile
        label={translate("inventory.view.sales30d")}
        value="-"
        sub={translate("inventory.view.unitsSold")}
        tone="text-ink-3"
      />
    </dl>
  );
}

/**
 * Texts arrive formatted, units and dashes included; the tone is a class name and colours the
 * value alone.
 */
interface StatTileProps {
  label: string;
  value: string;
  sub: string;
  tone?: string;
}

function StatTile({ label, value, sub, tone }: StatTileProps) {
  return (
    <div className="min-w-0 px-3 first:pl-0">
      <dt className="text-label text-ink-2">{label}</dt>
      <dd className={classList("truncate text-figure font-semibold", tone)}>{value}</dd>
      <dd className="truncate text-label text-ink-3">{sub}</dd>
    </div>
  );
}

/** What the other branches have of the item, for those who may know. */
function BranchStockSection({ itemId, uom }: { itemId: string; uom: string }) {
  const mayKnow = usePermission("inventory.stock.other_branches");
  const hasSeveral = useHasMultipleBranches();
  // The hook runs on every render, whatever the checks say; they decide whether it is given the
  // item's id or null.
  const { data } = useRead(api.stock.atBranches, mayKnow && hasSeveral ? itemId : null);
  // Nothing takes the section's place while its figures are being read or after a failure, so the
  // other blocks stand without it.
  if (!mayKnow || !hasSeveral || !data) return null;
  // Null tells a branch that never had the item from one that has run out, which shows 0 and the
  // unit.
  return (
    <DetailBlock label={translate("inventory.ledger.branchStock")}>
      <div {...guideId("inventory.item-view.branch-stock")}>
        {data.branches.map(({ branchId, branchName, qty }) => (
          <DetailLine key={branchId} label={branchName}>
            {qty === null ? (
              <span className="text-ink-3">{translate("inventory.ledger.neverStocked")}</span>
            ) : (
              `${formatQty(qty)} ${unitShortLabel(uom)}`
            )}
          </DetailLine>
        ))}
      </div>
    </DetailBlock>
  );
}
