import type { ReactNode } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice, packPrices } from "#shared/commerce/units.ts";
import { useSettings, useTaxPolicy } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailValue } from "#ui/kit/record/detail-line.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { formatQty, formatRupeesTrim } from "#ui/lib/money-format.ts";
import { unitLabelWithNote, unitShortLabel } from "#ui/lib/unit-label.ts";
import { bookedCost, itemMargin } from "../margin.ts";
import { STOCK_TONE_CLASSES } from "../stock-cell.tsx";
import { BranchStockSection } from "./branch-stock.tsx";

interface ItemOverviewProps {
  item: ItemWithCostResponse;
  categoryName: string;
  canSeeCost: boolean;
  /** The record is the counter's own copy, which holds less. */
  offline: boolean;
}

export function ItemOverview({ item, categoryName, canSeeCost, offline }: ItemOverviewProps) {
  const { minSellingPrice, mrp, tierPrices } = item;
  const perUnit = ` / ${unitShortLabel(item.priceUom ?? item.uom)}`;
  const sellingPrice = effectiveSellingPrice(item);
  const packs = packPrices({ ...item, sellingPrice });
  const rate = `${stripTrailingZeros(item.gstRate)}%`;
  const taxPolicy = useTaxPolicy();
  const margin = canSeeCost ? itemMargin(item, taxPolicy) : null;
  const cost = bookedCost(item);
  const amount = (value: string | null) => (value === null ? "-" : `${formatRupeesTrim(value)}${perUnit}`);

  return (
    <div className="flex flex-col gap-4 px-4 pt-4 pb-2">
      <Figures item={item} offline={offline}>
        <StatTile
          label={translate("inventory.view.sellingPrice")}
          value={amount(sellingPrice)}
          sub={
            margin
              ? `${margin.pct >= 0 ? "+" : ""}${margin.pct}% ${translate("inventory.view.margin")}`
              : `${rate} ${translate(item.gstType === "inclusive" ? "inventory.view.inclusive" : "inventory.view.exclusive")}`
          }
        />
      </Figures>
      <div className="columns-2 gap-8 [--label-width:9.375rem] *:break-inside-avoid">
        <DetailBlock label={translate("inventory.view.details")}>
          <DetailValue
            label={translate("inventory.view.category")}
            notStored={offline && item.categoryId !== null}
            value={categoryName}
          />
          <DetailValue label={translate("inventory.view.gstSlab")} value={rate} />
          <DetailValue label={translate("inventory.view.saleUnit")} value={saleUnitText(item)} />
          {item.brand && <DetailValue label={translate("inventory.view.brand")} value={item.brand} />}
          <DetailValue label={translate("inventory.view.hsnCode")} value={item.hsnCode} />
          <DetailValue label={translate("inventory.view.barcode")} mono value={item.barcode} />
        </DetailBlock>
        <DetailBlock label={translate("inventory.view.pricing")}>
          {canSeeCost && (
            <DetailValue
              label={translate("inventory.view.costPrice")}
              mono
              notStored={offline}
              value={cost ? `${formatRupeesTrim(cost)} / ${unitShortLabel(item.uom)}` : "-"}
            />
          )}
          {canSeeCost && offline && <DetailValue label={translate("inventory.view.marginRow")} notStored />}
          <DetailValue label={translate("inventory.view.sellingPrice")} mono value={amount(sellingPrice)} />
          {margin && (
            <DetailValue
              label={translate("inventory.view.marginRow")}
              mono
              value={`${margin.rupees} (${margin.pct}%)`}
            />
          )}
          <DetailValue label={translate("inventory.view.minPrice")} mono value={amount(minSellingPrice)} />
          <DetailValue label={translate("inventory.view.mrp")} mono value={amount(mrp)} />
        </DetailBlock>
        {packs.length > 0 && (
          <DetailBlock label={translate("inventory.view.packs")}>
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
          <DetailBlock label={translate("inventory.view.tags")}>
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
  const content = item.sellableUnits.find((sold) => !sold.packId && sold.unitId === contentUnitId);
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
  const shopLimit = useSettings().inventory.globalLowStockQty ?? null;
  // The list marks an item without a limit of its own by the shop's.
  const ownOrShops = item.lowStockAlertQty ?? (item.trackInventory ? shopLimit : null);
  const lowStockAlertQty = offline ? null : ownOrShops;
  const unit = unitShortLabel(item.uom);
  const notStored = translate("common.offlineMode.notStoredHere");
  const hasStock = currentStock !== null && stockStatus !== null;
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
