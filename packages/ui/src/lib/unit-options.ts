import type { SellableUnit } from "#shared/commerce/units.ts";
import { unitLabelWithNote } from "./unit-label.ts";

export const PRIMARY_UNIT_KEY = "primary";

/** Two packs may be the same unit in different sizes: a pack goes by its own id. */
export function unitOptionKey({ isPrimary, packId, unitId }: SellableUnit): string {
  if (isPrimary) return PRIMARY_UNIT_KEY;
  return packId ? `pack:${packId}` : `unit:${unitId}`;
}

/** The item's units for a select. */
export const unitOptions = (units: readonly SellableUnit[]) =>
  units.map((unit) => ({ value: unitOptionKey(unit), label: unitLabelWithNote(unit.label || unit.code) }));

const unitOf = (units: readonly SellableUnit[], key: string) =>
  key === PRIMARY_UNIT_KEY ? undefined : units.find((unit) => unitOptionKey(unit) === key);

/** How many primary units one of the chosen units is. */
export function unitFactorOf(units: readonly SellableUnit[], key: string): number {
  const unit = unitOf(units, key);
  const primary = units.find(({ isPrimary }) => isPrimary);
  // Six decimals are too few for a gram out of a bag of 30 Kg; in the stock unit it has an exact size.
  return unit?.factorToStock && primary?.factorToStock
    ? Number(unit.factorToStock) / Number(primary.factorToStock)
    : Number(unit?.factorToPrimary ?? 1);
}

/** How a request names the chosen unit; the primary unit goes without a name. */
export function unitRefOf(units: readonly SellableUnit[], key: string): { packId?: string; unitId?: string } {
  const unit = unitOf(units, key);
  if (!unit) return {};
  return unit.packId ? { packId: unit.packId } : { unitId: unit.unitId };
}
