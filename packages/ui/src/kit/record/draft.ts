import { useEffect, useEffectEvent, useState } from "react";
import { completed } from "#shared/rules/kept-records.ts";
import { useKeptWork } from "#ui/data/kept-work.ts";
import { useTypedOver } from "./form-over-record.ts";

interface DraftOptions<Values> {
  /** False for what nobody would miss: a choice that is made again in a moment. */
  isWorth?: (values: Values) => boolean;
  /** What was changed outlives a power cut. */
  keeps?: {
    /** "delivery" */
    as: string;
    /** What the changes were made for, and only mean something with. */
    along?: readonly (keyof Values)[];
    /** Whether it is what this form is about. */
    isMeant?: (kept: Partial<Values>) => boolean;
    /** What stands deeper in it, empty: an earlier version may have kept less. A list has one line in it. */
    blank?: { [Field in keyof Values]?: object };
    /** Makes it whole again: files are gone. */
    restore?: (values: Values) => Values;
  };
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
  const kept = useKeptWork<Partial<Values>>(keeps?.as ?? null, keeps?.isMeant);
  const [found] = useState(() => {
    if (!kept.found) return undefined;
    const values = completed<object>({ ...stored, ...kept.found.draft }, keeps?.blank ?? {}) as Values;
    return { values: keeps?.restore?.(values) ?? values, begun: stored };
  });
  const draft = useTypedOver(stored, undefined, found);
  const { values, begun, changes } = draft;
  const isDirty = Object.keys(changes).length > 0 && (isWorth?.(values) ?? true);
  const keep = useEffectEvent(() => {
    if (!keeps) return;
    const along = Object.fromEntries((keeps.along ?? []).map((field) => [field, values[field]]));
    if (isDirty) kept.keep({ ...along, ...changes } as Partial<Values>);
    else kept.forget();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever one of them changes.
  useEffect(() => keep(), [values, begun, isDirty]);
  return { ...draft, stored, isDirty, kept };
}
