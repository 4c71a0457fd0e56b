import type { ShareMessageVariable } from "#shared/settings/sharing.ts";

interface TypedMessage {
  text: string;
  /** Where the cursor belongs. */
  caret: number;
}

/** Puts a placeholder in place of what is selected. An empty message starts from the built-in one. */
export function insertVariable(
  message: string,
  fallback: string,
  variable: ShareMessageVariable,
  selection?: { start: number; end: number },
): TypedMessage {
  const base = message || fallback;
  const { start, end } = (message && selection) || { start: base.length, end: base.length };
  const before = `${base.slice(0, start)}{${variable}}`;
  return { text: before + base.slice(end), caret: before.length };
}
