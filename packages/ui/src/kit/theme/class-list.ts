/** Joins class names and leaves out the empty ones: `classList("a", isOpen && "b")`. */
export function classList(...names: (string | false | null | undefined)[]): string {
  return names.filter(Boolean).join(" ");
}
