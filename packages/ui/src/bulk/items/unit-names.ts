/*
 * Recognises units by a table in which one line holds the spellings of one unit. Texts are
 * normalised before they are looked up, so the table has to hold the normalised forms. On it rest
 * the check for any unit name, the comparison of two names and the list of further names that an
 * import may match with a unit of the shop.
 */
import type { UnitResponse } from "#shared/commerce/units.ts";
import { normalizeName } from "#ui/lib/names.ts";

/** How lists write one unit, a line each; those with a dash are the codes of GST returns. */
const SPELLINGS = [
  "pcs pc piece pieces nos no number numbers each ea unit units pcs-pieces nos-numbers unt-units पीस नग",
  "kg kgs kilo kilos kilogram kilograms kgs-kilograms किलो किलोग्राम किग्रा",
  "g gm gms gr grm grms gram grams gramme grammes gms-grammes ग्राम",
  "l lt ltr ltrs lit liter liters litre litres ltr-litres लीटर",
  "ml mls mlt millilitre millilitres milliliter milliliters mlt-millilitre मिली",
  "m mt mtr mtrs meter meters metre metres mtr-meters मीटर",
  "dozen dozens doz dz dzn doz-dozens दर्जन",
  "packet packets pkt pkts pck pack packs pac pac-packs पैकेट",
  "box boxes bx box-box डिब्बा",
  "bag bags bag-bags बोरी",
  "bottle bottles btl btls btl-bottles बोतल",
  "roll rolls rol rol-rolls",
  "set sets set-sets",
  "pair pairs pr prs prs-pairs",
].map((line) => line.split(" "));

export const isUnitName = (text: string) => SPELLINGS.some((line) => line.includes(normalizeName(text)));

export function isSameUnit(one: string, other: string): boolean {
  // One full stop at the end is dropped, so that "kg." and "kilos" meet in the same line.
  const [a, b] = [one, other].map((text) => normalizeName(text).replace(/\.$/, ""));
  // Units that are in no line are the same only if their normalised texts are equal.
  return a === b || SPELLINGS.some((line) => line.includes(a ?? "") && line.includes(b ?? ""));
}

/** What else files may call a unit, but for the names of the shop's other units. */
export function otherNamesOfUnit({ code, name }: UnitResponse, units: readonly UnitResponse[]): string[] {
  // Holds the names of all units given. In a shop with both "pcs" and "nos", the unit "pcs"
  // doesn't get "nos" as another name, but still gets "piece" and "piece.".
  const taken = new Set(units.flatMap((unit) => [unit.code, unit.name]).map(normalizeName));
  const isOwn = (spelling: string) => [code, name].some((own) => normalizeName(own) === spelling);
  const spellings = SPELLINGS.filter((line) => line.some(isOwn)).flat();
  return [code, ...spellings.filter((spelling) => !taken.has(spelling)).flatMap((one) => [one, `${one}.`])];
}
