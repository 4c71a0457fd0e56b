import type { CustomFieldFilter, CustomFieldFilters } from "#shared/rules/custom-fields.ts";

/** Does a record fit what a list asks of the shop's own fields? */
export const fitsCustomFilters = (
  values: Readonly<Record<string, unknown>>,
  filters: CustomFieldFilters | null | undefined,
) => Object.entries(filters ?? {}).every(([key, filter]) => fits(values[key], filter));

function fits(value: unknown, filter: CustomFieldFilter): boolean {
  if (filter.kind === "is") return (value === true) === filter.value;
  if (value === undefined || value === null || value === "") return false;
  const text = String(value);
  switch (filter.kind) {
    case "any":
      return filter.values.includes(text);
    case "contains":
      return text.toLowerCase().includes(filter.value.toLowerCase());
    case "equals":
      return Number(text) === Number(filter.value);
    case "between":
      return (
        Number(text) >= Number(filter.min ?? -Infinity) && Number(text) <= Number(filter.max ?? Infinity)
      );
    case "range":
      // Days are written so that their text has their order.
      return text >= (filter.from ?? "") && text <= (filter.to ?? "9999-12-31");
  }
}
