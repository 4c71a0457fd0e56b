import { useDebouncedValue } from "#ui/lib/debounced-value.ts";

/**
 * Longer than from key to key, and from one hurried scan to the next: a screen reader says each text that was there, also
 * that of half an amount.
 */
const SETTLED_MS = 400;

/** For whoever cannot see what has changed. */
export const Heard = ({ text }: { text: string }) => (
  <span role="status" className="sr-only">
    {useDebouncedValue(text, SETTLED_MS)}
  </span>
);
