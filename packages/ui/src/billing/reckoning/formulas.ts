import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { billFormulaValues, evaluateFormulaFields } from "#shared/rules/formula.ts";
import { chargedRate } from "#shared/rules/tax-policy.ts";
import type { DiscountTaxMode } from "#shared/settings/billing.ts";
import { cartLineAmounts } from "../lines/amounts.ts";
import type { CartLine } from "../lines/line.ts";
import type { CartTotals } from "./totals.ts";

type Definitions = readonly CustomFieldDefResponse[];

/** The figures that a formula of a bill line may name. */
export function lineAmountsForFormula(line: CartLine, mode: DiscountTaxMode) {
  const { discount, taxable, tax, total } = cartLineAmounts(line, mode);
  const { quantity, unitPrice: rate } = line;
  const gstRate = chargedRate("regular", line);
  return { quantity, rate, discount, gstRate, taxable, tax, amount: total };
}

export function lineFormulaValue(
  definition: CustomFieldDefResponse,
  definitions: Definitions,
  line: CartLine,
  mode: DiscountTaxMode,
): string | null {
  const amounts = lineAmountsForFormula(line, mode);
  return documentFormulaValue(definition, definitions, amounts, line.customFields);
}

/** The figures that a formula of a bill may name. */
export const documentFormulaAmounts = (totals: CartTotals, lines: readonly CartLine[]) =>
  billFormulaValues(
    {
      taxable: totals.taxable,
      discount: totals.cartDiscount,
      tax: totals.tax,
      charges: totals.chargesTotal,
      roundOff: totals.roundOff,
      total: totals.total,
    },
    lines,
  );

export type BillFormulaAmounts = ReturnType<typeof documentFormulaAmounts>;

export function documentFormulaValue(
  definition: CustomFieldDefResponse,
  definitions: Definitions,
  amounts: Readonly<Record<string, unknown>>,
  values: Readonly<Record<string, unknown>> | undefined,
): string | null {
  const numbers = definitions.filter(({ fieldType }) => fieldType === "number");
  return evaluateFormulaFields([...numbers, definition], amounts, values)[0]?.value ?? null;
}

/** A bill's custom values with its formulas worked out anew, in the order of the shop's fields. */
export function documentFieldsWithFormulas(
  saved: readonly DocumentCustomField[],
  definitions: Definitions,
  amounts: BillFormulaAmounts,
): DocumentCustomField[] {
  const typed = saved.filter(({ fieldType }) => fieldType !== "formula");
  const values = Object.fromEntries(typed.map(({ key, value }) => [key, value]));
  const position = ({ key }: { key: string }) => definitions.findIndex((field) => field.key === key);
  return [...typed, ...evaluateFormulaFields(definitions, amounts, values)].toSorted(
    (a, b) => position(a) - position(b),
  );
}
