const MAX_HEAD_LABEL = 18;

/** A long header, cut at a blank where there is one in a good place. */
export function truncateLabel(text: string, max = MAX_HEAD_LABEL): string {
  const label = text.trim();
  if (label.length <= max) return label;
  const cut = label.slice(0, max);
  const blank = cut.lastIndexOf(" ");
  return `${(blank >= max / 3 ? cut.slice(0, blank) : cut).trimEnd()}…`;
}

/** The tooltip of a header that was cut. */
export function headerTitleFor(child: unknown): string | undefined {
  const label = typeof child === "string" ? child.trim() : "";
  return label.length > MAX_HEAD_LABEL ? label : undefined;
}
