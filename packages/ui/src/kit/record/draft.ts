import { useEffect, useState } from "react";
import { useKeptWork } from "#ui/data/kept-work.ts";
import { useTypedOver } from "./typed-over.ts";

interface DraftOptions<Values> {
  /** False for what nobody would miss: a choice that is made again in a moment. */
  isWorth?: (values: Values) => boolean;
  /** What is typed outlives a power cut, under this name: "delivery". `restore` makes it whole again: files are gone. */
  keeps?: { as: string; restore: (values: Values) => Values };
}

export type Draft<Values extends object> = ReturnType<typeof useDraft<Values>>;

/**
 * What is being edited, for `useEditing`. `stored` is what it begins with: read again, it comes in under what was typed. A form
 * with lines, which have no lasting ids, holds on to the first reading instead.
 */
export function useDraft<Values extends object>(
  stored: Values,
  { isWorth, keeps }: DraftOptions<Values> = {},
) {
  const kept = useKeptWork<{ values: Values; begun: Values }>(keeps?.as ?? null);
  const [found] = useState(() => {
    const left = kept.found?.draft;
    return left && keeps && { values: keeps.restore({ ...stored, ...left.values }), begun: left.begun };
  });
  const draft = useTypedOver(stored, undefined, found);
  const { values, begun, changes } = draft;
  const isDirty = Object.keys(changes).length > 0 && (isWorth?.(values) ?? true);
  useEffect(() => {
    if (isDirty) kept.keep({ values, begun });
    else kept.forget();
  }, [kept, values, begun, isDirty]);
  return { ...draft, stored, isDirty, kept };
}
