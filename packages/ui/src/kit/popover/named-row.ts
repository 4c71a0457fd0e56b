import { lastTenDigits } from "#ui/kit/fields/phone.ts";
import { readPhone } from "#ui/kit/fields/text-readers.ts";
import { isSameName } from "#ui/lib/names.ts";

/** What a picker offers. */
export interface NamedRow {
  id: string;
  name: string;
  phone?: string | null;
}

const only = <Row>(rows: readonly Row[]): Row | undefined => (rows.length === 1 ? rows[0] : undefined);

/** The one row that a whole text names: by its name, or by ten digits in any dress. Of two namesakes neither. */
export function rowNamed<Row extends NamedRow>(rows: readonly Row[], text: string): Row | undefined {
  const phone = readPhone(text);
  return only(
    rows.filter((row) =>
      phone.is === "value" ? lastTenDigits(row.phone) === phone.value : isSameName(row.name, text),
    ),
  );
}

/** What Enter means by a text: besides, a single match. A whole number is its owner's alone. */
export const rowMeant = <Row extends NamedRow>(rows: readonly Row[], text: string): Row | undefined =>
  rowNamed(rows, text) ?? (readPhone(text).is === "value" ? undefined : only(rows));
