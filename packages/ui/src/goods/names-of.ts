/** As many as a notice holds. */
const NAMED = 4;

interface NamedItem {
  name: string;
  displayName?: string | null;
  model?: string | null;
}

/** "Cotton kurti XL": clothes of one name are told apart by their model. */
export const fullName = ({ name, displayName, model }: NamedItem) =>
  [displayName || name, model].filter(Boolean).join(" ");

/** "Atta, Besan, Chana, Dal, …" */
export const namesOf = (items: readonly NamedItem[], most = NAMED): string =>
  items.slice(0, most).map(fullName).join(", ") + (items.length > most ? ", …" : "");
