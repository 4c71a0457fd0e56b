/*
 * Builds the conditions of custom field filters from typed text, dates and ticked options, with
 * undefined standing for no condition. The builders make one condition, `withCondition` puts it
 * into the filters or takes it out, and `conditionOf` reads it back only if it is of the kind
 * asked for.
 */
import type { CustomFieldFilter, CustomFieldFilters } from "#shared/rules/custom-fields.ts";

type Condition<Kind extends CustomFieldFilter["kind"]> = Extract<CustomFieldFilter, { kind: Kind }>;

/** The condition of one field, or nothing. */
export type FieldCondition = CustomFieldFilter | undefined;

/**
 * Keeps the trimmed text, so "12.50" does not become 12.5. "12a", ".5" and "5." are no numbers
 * here.
 */
const numberText = (text: string) => (/^-?\d+(\.\d+)?$/.test(text.trim()) ? text.trim() : undefined);

export function withCondition(
  filters: CustomFieldFilters,
  key: string,
  condition: FieldCondition,
): CustomFieldFilters {
  // Drops the key instead of storing undefined, since `itemListRequest` counts keys to tell
  // whether anything is set.
  const { [key]: _, ...others } = filters;
  return condition ? { ...others, [key]: condition } : others;
}

export function equalsCondition(text: string): FieldCondition {
  const value = numberText(text);
  return value === undefined ? undefined : { kind: "equals", value };
}

export function containsCondition(text: string): FieldCondition {
  const value = text.trim();
  return value ? { kind: "contains", value } : undefined;
}

/** Only the ends that are numbers count. */
export function betweenCondition(minText: string, maxText: string): FieldCondition {
  const min = numberText(minText);
  const max = numberText(maxText);
  if (min === undefined && max === undefined) return undefined;
  // An unset end gets no key at all: "-3" and "x" give only `min: "-3"`.
  return { kind: "between", ...(min !== undefined && { min }), ...(max !== undefined && { max }) };
}

export const rangeCondition = (from: string, to: string): FieldCondition =>
  from || to ? { kind: "range", ...(from && { from }), ...(to && { to }) } : undefined;

export function withOptionToggled(condition: FieldCondition, option: string): FieldCondition {
  const chosen = conditionOf(condition, "any")?.values ?? [];
  // A new option goes last, and unticking the last one removes the condition.
  const values = chosen.includes(option) ? chosen.filter((other) => other !== option) : [...chosen, option];
  return values.length > 0 ? { kind: "any", values } : undefined;
}

/** A field may have changed its type since the filters were saved. */
const isOfKind = <Kind extends CustomFieldFilter["kind"]>(
  condition: CustomFieldFilter,
  kind: Kind,
): condition is Condition<Kind> => condition.kind === kind;

export const conditionOf = <Kind extends CustomFieldFilter["kind"]>(condition: FieldCondition, kind: Kind) =>
  condition && isOfKind(condition, kind) ? condition : undefined;
