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
export const unitFactorOf = (units: readonly SellableUnit[], key: string) =>
  Number(unitOf(units, key)?.factorToPrimary ?? 1);

/** How a request names the chosen unit; the primary unit goes without a name. */
export function unitRefOf(units: readonly SellableUnit[], key: string): { packId?: string; unitId?: string } {
  const unit = unitOf(units, key);
  if (!unit) return {};
  return unit.packId ? { packId: unit.packId } : { unitId: unit.unitId };
}
