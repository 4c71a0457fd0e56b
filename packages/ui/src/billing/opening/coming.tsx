import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";

/** A saved document is on its way to the counter. */
export const Coming = ({ text }: { text: TextKey }) => (
  <p aria-busy="true" className="flex h-full items-center justify-center gap-2 text-ink-2">
    <Spinner />
    {translate(text)}
  </p>
);
