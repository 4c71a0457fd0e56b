/** As many as a notice holds. */
const NAMED = 4;

/** "Atta, Besan, Chana, Dal, …" */
export function namesOf(
  items: readonly { name: string; displayName?: string | null }[],
  most = NAMED,
): string {
  const names = items.slice(0, most).map(({ displayName, name }) => displayName || name);
  return names.join(", ") + (items.length > most ? ", …" : "");
}
