import { useDebouncedValue } from "#ui/lib/debounced-value.ts";

/** Longer than from key to key: a screen reader says each text that was there, also those of half an amount or a scan. */
const SETTLED_MS = 300;

/** For whoever cannot see what has changed. */
export const Heard = ({ text }: { text: string }) => (
  <span role="status" className="sr-only">
    {useDebouncedValue(text, SETTLED_MS)}
  </span>
);
