import { useState } from "react";
import { translate } from "#ui/i18n/translate.ts";

/** For a form with dates that may be left empty: one that is half typed would be saved as none. */
export function useUnfinishedDates<Name extends string>() {
  const [names, setNames] = useState<readonly Name[]>([]);
  const faults: Partial<Record<Name, string>> = {};
  for (const name of names) faults[name] = translate("common.date.unfinished");
  return {
    /** What is wrong, by the name of the date. */
    faults,
    /** For the `onUnfinished` of the date with this name. */
    watch: (name: Name) => (isUnfinished: boolean) =>
      setNames((current) => {
        const others = current.filter((other) => other !== name);
        return isUnfinished ? [...others, name] : others;
      }),
  };
}
