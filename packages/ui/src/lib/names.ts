/** How names are compared: case and outer blanks don't count. */
export const normalizeName = (name: string) => name.trim().toLowerCase();

export const isSameName = (a: string, b: string) => normalizeName(a) === normalizeName(b);

const compact = (name: string) => normalizeName(name).replace(/[^a-z0-9]/g, "");

/** Whether so many characters inserted, deleted or replaced at most lead from one text to the other. */
export function withinEditDistance(a: string, b: string, max: number): boolean {
  let row = Array.from({ length: b.length + 1 }, (_, column) => column);
  for (let line = 1; line <= a.length; line++) {
    const next = [line];
    for (let column = 1; column <= b.length; column++) {
      const replaced = (row[column - 1] ?? 0) + Number(a[line - 1] !== b[column - 1]);
      next.push(Math.min(replaced, (row[column] ?? 0) + 1, (next[column - 1] ?? 0) + 1));
    }
    row = next;
  }
  return (row[b.length] ?? 0) <= max;
}

/** The first name that is probably the typed one, spelled otherwise: "Coca Cola" for "coca-cola". */
export function findNearName<Option extends { label: string }>(
  typed: string,
  options: readonly Option[],
): Option | undefined {
  const name = compact(typed);
  if (!name) return undefined;
  return options.find((option) => {
    const label = compact(option.label);
    if (!label) return false;
    if (label.includes(name) || name.includes(label)) return true;
    const mistakes = Math.min(2, Math.floor(Math.max(name.length, label.length) / 5));
    return mistakes > 0 && withinEditDistance(label, name, mistakes);
  });
}

/** One name a line; on a single line, commas part them. */
export function splitNameList(typed: string): string[] {
  return typed
    .split(/[\r\n]/.test(typed) ? /[\r\n]+/ : ",")
    .map((name) => name.trim())
    .filter((name) => name !== "");
}
