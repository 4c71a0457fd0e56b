/** As many as a notice holds. */
const NAMED = 4;

/** "Atta, Besan, Chana, Dal, …" */
export function namesOf(items: readonly { name: string; displayName?: string | null }[]): string {
  const names = items.slice(0, NAMED).map(({ displayName, name }) => displayName || name);
  return names.join(", ") + (items.length > NAMED ? ", …" : "");
}
