import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import type { TaxPolicy } from "#shared/money/gst.ts";
import { toRupees } from "#shared/money/paise.ts";
import type { LineResult } from "#shared/rules/computation.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { billFormulaValues, evaluateFormulaFields } from "#shared/rules/formula.ts";
import { chargedRate } from "#shared/rules/tax-policy.ts";
import { lineDiscount } from "../lines/amounts.ts";
import type { CartLine } from "../lines/line.ts";
import type { CartTotals } from "./totals.ts";

type Definitions = readonly CustomFieldDefResponse[];

/**
 * What a formula of a bill line comes to. `priced`: the line with its share of what was taken off the whole bill, as it stands
 * on paper.
 */
export function lineFormulaValue(
  definition: CustomFieldDefResponse,
  definitions: Definitions,
  line: CartLine,
  { taxPolicy, priced }: { taxPolicy: TaxPolicy; priced: LineResult },
): string | null {
  const { quantity, unitPrice: rate } = line;
  const amounts = {
    ...{ quantity, rate, discount: toRupees(lineDiscount(line)), gstRate: chargedRate(taxPolicy, line) },
    ...{ taxable: priced.taxableValue, tax: priced.taxAmount, amount: priced.lineTotal },
  };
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
