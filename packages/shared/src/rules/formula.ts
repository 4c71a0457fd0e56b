/**
 * Turns the text of a shop's formula into a tree and the tree into a two-decimal text.
 * `parseFormula` reads the text and refuses names outside the lists it is given; `evaluateFormula`
 * then walks the tree and asks a resolver for the number behind each reference. Null stands for
 * "no number" throughout: a missing figure or a division by zero passes it up the tree, and
 * `evaluateFormulaFields` then leaves the field out. The same name may stand in more than one
 * list, so a name alone doesn't tell which record it belongs to.
 */
export const FORMULA_ITEM_REFS = [
  "sellingPrice",
  "mrp",
  "minSellingPrice",
  "currentStock",
  "lowStockAlertQty",
  "gstRate",
] as const;
export const FORMULA_BILL_REFS = [
  "taxable",
  "discount",
  "tax",
  "charges",
  "roundOff",
  "total",
  "lineCount",
  "totalQuantity",
] as const;
export const FORMULA_LINE_REFS = [
  "quantity",
  "rate",
  "discount",
  "taxable",
  "tax",
  "amount",
  "gstRate",
] as const;
export type FormulaItemRef = (typeof FORMULA_ITEM_REFS)[number];
export type FormulaBillRef = (typeof FORMULA_BILL_REFS)[number];

export const FORMULA_REFS_BY_ENTITY = {
  item: FORMULA_ITEM_REFS,
  bill: FORMULA_BILL_REFS,
  bill_line: FORMULA_LINE_REFS,
} as const;
/**
 * The set drops names that several records share, such as `gstRate` of an item and of a bill line.
 */
export const ALL_BUILTIN_REFS: readonly string[] = [
  ...new Set<string>([...FORMULA_ITEM_REFS, ...FORMULA_BILL_REFS, ...FORMULA_LINE_REFS]),
];

/**
 * The pattern in `isKnownRefShape` spells this prefix out again, so the two have to change
 * together.
 */
export const FORMULA_CUSTOM_PREFIX = "custom.";
export const FORMULA_MAX_LENGTH = 500;

/**
 * Brackets have no node of their own: "(2 + 3) * 4" is a product whose left side is the sum.
 */
export type FormulaNode =
  | { kind: "num"; value: number }
  | { kind: "ref"; ref: string }
  | { kind: "neg"; arg: FormulaNode }
  | { kind: "bin"; op: FormulaOperator; left: FormulaNode; right: FormulaNode };
type FormulaOperator = "+" | "-" | "*" | "/";

export type FormulaParseResult =
  { ok: true; node: FormulaNode; refs: string[] } | { ok: false; error: string };

/**
 * Marks a fault in the formula's text, so that `parseFormula` can turn it into a message and let
 * every other error through.
 */
export class FormulaSyntaxError extends Error {
  override name = "FormulaSyntaxError";
}

/**
 * Checks only the form of a custom name: `custom.pack_2` passes even in a shop without such a
 * field, which `checkFormulaRefs` finds out later. Capitals and a leading digit are refused.
 */
export function isKnownRefShape(ref: string, builtins: readonly string[]): boolean {
  return builtins.includes(ref) || /^custom\.[a-z][a-z0-9_]*$/.test(ref);
}

/**
 * Without `builtins` the names of all records are accepted, so a bill's `total` parses in an
 * item's formula too and merely finds no value there.
 */
export function parseFormula(
  text: string,
  builtins: readonly string[] = ALL_BUILTIN_REFS,
): FormulaParseResult {
  const formula = text.trim();
  if (!formula) return { ok: false, error: "Enter a formula" };
  if (formula.length > FORMULA_MAX_LENGTH) {
    return { ok: false, error: `Keep the formula under ${FORMULA_MAX_LENGTH} characters` };
  }
  try {
    return { ok: true, ...readFormula(formula, builtins) };
  } catch (error) {
    if (error instanceof FormulaSyntaxError) return { ok: false, error: error.message };
    throw error;
  }
}

/**
 * A recursive descent over one shared position, `at`: a sum is made of products and a product of
 * primaries, which is what makes * and / bind tighter than + and -. Each reader leaves `at` just
 * behind what it has used.
 */
function readFormula(formula: string, builtins: readonly string[]): { node: FormulaNode; refs: string[] } {
  const refs: string[] = [];
  let at = 0;

  function skipSpace(): void {
    at += /^\s*/.exec(formula.slice(at))?.[0].length ?? 0;
  }

  // Moves past spaces even when the sign isn't there. `primary` relies on this: after its failed
  // attempts `at` stands on the next real character or at the end.
  function take(sign: string): boolean {
    skipSpace();
    if (!formula.startsWith(sign, at)) return false;
    at += sign.length;
    return true;
  }

  // Called only while text is left. Reading a code point keeps a character outside the basic
  // plane, such as an emoji, whole in the message.
  function unexpected(): FormulaSyntaxError {
    return new FormulaSyntaxError(`Unexpected "${String.fromCodePoint(formula.codePointAt(at) ?? 0)}"`);
  }

  // Grows the tree to the left, so "10 - 2 - 3" becomes (10 - 2) - 3 = 5. `find(take)` both looks
  // for an operator and consumes it, so the operand that follows starts right behind it.
  function chain(operand: () => FormulaNode, operators: readonly FormulaOperator[]): FormulaNode {
    let left = operand();
    for (let op = operators.find(take); op; op = operators.find(take)) {
      left = { kind: "bin", op, left, right: operand() };
    }
    return left;
  }
  // May name `product` before its declaration because the body runs only once both constants are
  // set.
  const sum = (): FormulaNode => chain(product, ["+", "-"]);
  const product = (): FormulaNode => chain(primary, ["*", "/"]);

  function primary(): FormulaNode {
    if (take("(")) {
      const inner = sum();
      if (!take(")")) throw new FormulaSyntaxError("A bracket is not closed");
      return inner;
    }
    // The minus takes just the next primary, so it binds tighter than any operator, and "--3"
    // nests two of them.
    if (take("-")) return { kind: "neg", arg: primary() };
    if (take("{")) return reference();
    // A point needs digits on both sides, and exponents aren't read: "1e5" stops after the 1 with
    // `Unexpected "e"`.
    const digits = /^[0-9]+(\.[0-9]+)?/.exec(formula.slice(at))?.[0];
    if (digits) {
      at += digits.length;
      return { kind: "num", value: Number(digits) };
    }
    throw at === formula.length ? new FormulaSyntaxError("The formula ends too early") : unexpected();
  }

  function reference(): FormulaNode {
    const end = formula.indexOf("}", at);
    if (end < 0) throw new FormulaSyntaxError("A field name is missing its closing }");
    const ref = formula.slice(at, end).trim();
    if (!isKnownRefShape(ref, builtins)) {
      throw new FormulaSyntaxError(`"${ref}" is not a field a formula can use`);
    }
    // Kept in reading order with repeats, so "{mrp} + {mrp}" lists `mrp` twice.
    refs.push(ref);
    at = end + 1;
    return { kind: "ref", ref };
  }

  const node = sum();
  // `sum` stops quietly at the first thing that can't continue it, so without this check "2 {mrp}"
  // would count as 2.
  if (at < formula.length) throw unexpected();
  return { node, refs };
}

/** The first problem of a formula for one kind of record and the number fields that the shop has. */
export function checkFormulaRefs(
  text: string,
  numberFieldKeys: readonly string[],
  builtins: readonly string[] = FORMULA_ITEM_REFS,
): string | null {
  const parsed = parseFormula(text, builtins);
  if (!parsed.ok) return parsed.error;
  // Built-in names were already checked while parsing; only custom ones still need to be matched
  // with the shop's fields, without their prefix.
  const unknown = parsed.refs.find(
    (ref) =>
      ref.startsWith(FORMULA_CUSTOM_PREFIX) &&
      !numberFieldKeys.includes(ref.slice(FORMULA_CUSTOM_PREFIX.length)),
  );
  return unknown === undefined ? null : `{${unknown}} is not one of this shop's number fields`;
}

/**
 * One null operand makes the whole result null, so a missing price is never taken as 0. An
 * overflow to Infinity is returned as it is and is dropped by `formulaValueText`.
 */
export function evaluateFormula(node: FormulaNode, resolve: (ref: string) => number | null): number | null {
  if (node.kind === "num") return node.value;
  if (node.kind === "ref") return resolve(node.ref);
  if (node.kind === "neg") {
    const arg = evaluateFormula(node.arg, resolve);
    return arg === null ? null : -arg;
  }
  const left = evaluateFormula(node.left, resolve);
  const right = evaluateFormula(node.right, resolve);
  if (left === null || right === null) return null;
  if (node.op === "+") return left + right;
  if (node.op === "-") return left - right;
  if (node.op === "*") return left * right;
  return right === 0 ? null : left / right;
}

const DECIMAL_NUMBER = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

/** A number, or a text that is one; `Number` alone would take "", "0x10" and "Infinity" as well. */
export function toFiniteNumber(value: unknown): number | null {
  // A text that fails the pattern stays a text and so becomes null in the next step. `Number`
  // ignores outer spaces itself, so only the test needs the trim.
  const number = typeof value === "string" && DECIMAL_NUMBER.test(value.trim()) ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : null;
}

/**
 * From 1e21 on a number has no fraction left, so `BigInt` can't throw here and ".00" is exact.
 * Below that, `Math.round` sends halves upwards: 0.125 gives "0.13" and -0.125 gives "-0.12".
 */
export function formulaValueText(value: number | null): string | null {
  if (value === null || !Number.isFinite(value)) return null;
  // `toFixed` writes these as "1e+21".
  if (Math.abs(value) >= 1e21) return `${BigInt(value)}.00`;
  return (Math.round(value * 100) / 100).toFixed(2);
}

export interface FormulaFieldValue {
  key: string;
  label: string;
  fieldType: "formula";
  value: string;
}

/** The values of a record's formula fields. Only its number fields feed them, never another formula. */
export function evaluateFormulaFields(
  definitions: readonly { key: string; label: string; fieldType: string; formula?: string | null }[],
  values: Readonly<Record<string, unknown>>,
  customValues: Readonly<Record<string, unknown>> = {},
): FormulaFieldValue[] {
  // Keyed by the full reference. A custom name that isn't a number field is missing here and
  // resolves to null, which also keeps formulas from running in a circle.
  const numberRefs = new Map(
    definitions
      .filter((definition) => definition.fieldType === "number")
      .map(({ key }) => [FORMULA_CUSTOM_PREFIX + key, customValues[key]]),
  );
  const resolve = (ref: string) =>
    toFiniteNumber(ref.startsWith(FORMULA_CUSTOM_PREFIX) ? numberRefs.get(ref) : values[ref]);

  // A field whose formula is empty, doesn't parse or has no value gives no entry, so the result
  // may be shorter than the definitions but keeps their order.
  return definitions.flatMap(({ key, label, fieldType, formula }) => {
    if (fieldType !== "formula" || !formula) return [];
    const parsed = parseFormula(formula);
    const value = parsed.ok ? formulaValueText(evaluateFormula(parsed.node, resolve)) : null;
    return value === null ? [] : [{ key, label, fieldType: "formula" as const, value }];
  });
}

type BillFigure = Exclude<FormulaBillRef, "lineCount" | "totalQuantity">;

/**
 * A total that can't be read is null and silences the formulas that use it; an unreadable quantity
 * just adds 0 to `totalQuantity`.
 */
export function billFormulaValues(
  totals: Readonly<Record<BillFigure, unknown>>,
  lines: readonly { quantity: unknown }[],
): Record<FormulaBillRef, number | null> {
  return {
    taxable: toFiniteNumber(totals.taxable),
    discount: toFiniteNumber(totals.discount),
    tax: toFiniteNumber(totals.tax),
    charges: toFiniteNumber(totals.charges),
    roundOff: toFiniteNumber(totals.roundOff),
    total: toFiniteNumber(totals.total),
    lineCount: lines.length,
    totalQuantity: lines.reduce((sum, line) => sum + (toFiniteNumber(line.quantity) ?? 0), 0),
  };
}

/** Item references that stand for an item form field, which a shop may hide. */
export const ITEM_FORMULA_REF_FIELDS: Partial<Record<FormulaItemRef, string>> = {
  mrp: "mrp",
  minSellingPrice: "minSellingPrice",
  lowStockAlertQty: "lowStockAlertQty",
};

/**
 * `sellingPrice`, `currentStock` and `gstRate` have no entry in the map above, so they stay on
 * offer even when a field of that name is listed as hidden.
 */
export function visibleItemFormulaRefs(hiddenFields: readonly string[]): FormulaItemRef[] {
  return FORMULA_ITEM_REFS.filter((ref) => !hiddenFields.includes(ITEM_FORMULA_REF_FIELDS[ref] ?? ""));
}
