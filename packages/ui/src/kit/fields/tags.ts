/** The tags with one more: the same ones when there is nothing new in the text, null when there is no room. */
export function addTag(
  tags: readonly string[],
  text: string,
  max: number,
  matchCase = false,
): readonly string[] | null {
  const tag = text.trim().replace(/,$/, "").trim();
  const isKnown = tags.some(
    (known) => known === tag || (!matchCase && known.toLowerCase() === tag.toLowerCase()),
  );
  if (tag === "" || isKnown) return tags;
  return tags.length < max ? [...tags, tag] : null;
}
