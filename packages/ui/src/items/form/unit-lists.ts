import type { UnitResponse } from "#shared/commerce/units.ts";

export const activeUnits = (units: readonly UnitResponse[]) => units.filter((unit) => unit.isActive);

/**
 * The choices of a select, with the chosen unit even when it should no longer be chosen: a select without it
 * would show another unit than the one that is saved.
 */
export function withChosenUnit(
  choices: readonly UnitResponse[],
  units: readonly UnitResponse[],
  chosenId: string,
): readonly UnitResponse[] {
  const chosen = units.find(({ id }) => id === chosenId);
  return !chosen || choices.includes(chosen) ? choices : [...choices, chosen];
}
