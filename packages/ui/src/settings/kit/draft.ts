import { useState } from "react";
import type { SettingsBundle, SettingsSection } from "#shared/settings/registry.ts";
import { errorText } from "#ui/api/errors.ts";
import { useSaveSettings } from "#ui/data/settings.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { withRowChanges, withSetChanges } from "#ui/kit/record/changes.ts";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { isSameValue } from "#ui/lib/same-value.ts";
import { isPlainRecord } from "#ui/lib/stored-json.ts";
import { useSavedFlash } from "./saved.tsx";
import { textOptions } from "./texts.ts";

/**
 * One section of the settings while it is changed. It follows the shop until the first change, and from then on keeps
 * what was typed; a save writes what differs from the section that the first change was made in.
 */
export function useSettingsDraft<Key extends SettingsSection, Draft extends SettingsBundle[Key]>(
  key: Key,
  server: Draft,
  /** Makes of the draft what is sent, and what stands here afterwards. */
  transform?: (draft: Draft) => Draft,
) {
  const [state, setState] = useState({ draft: server, seen: server, dirty: false });
  const [discards, setDiscards] = useState(0);
  const [saved, flash] = useSavedFlash<Key>();
  const update = useSaveSettings<Key>();
  const showToast = useToast();
  const { draft, dirty } = state;
  if (!dirty && state.seen !== server) setState({ draft: server, seen: server, dirty });

  async function save(): Promise<boolean> {
    const sent = transform ? transform(draft) : draft;
    try {
      await update.mutateAsync({
        key,
        change: (stored) => changesOver(stored, state.seen, sent) as SettingsBundle[Key],
      });
    } catch (error) {
      showToast({ tone: "error", message: errorText(error) });
      return false;
    }
    // What was typed while the save was on its way is still to be saved.
    setState((now) => (now.draft === draft ? { ...now, draft: sent, dirty: false } : { ...now, seen: sent }));
    flash(key);
    return true;
  }

  function discard() {
    setState({ draft: server, seen: server, dirty: false });
    setDiscards(discards + 1);
  }

  return {
    section: key,
    draft,
    set<Field extends keyof Draft>(field: Field, value: Draft[Field]) {
      flash(null);
      setState((now) => ({ ...now, draft: { ...now.draft, [field]: value }, dirty: true }));
    },
    dirty,
    save,
    discard,
    /** For the `SettingsContent`. */
    discards,
    /** Shows the tick for something that the panel saved by a request of its own. */
    flashSaved: () => flash(key),
    /** For the `SettingsSaveBar`. */
    bar: {
      dirty,
      saving: update.isPending,
      justSaved: saved !== null,
      onSave: () => void save(),
      onDiscard: discard,
    },
  };
}

/** What was changed here, laid over what is stored by now: part by part, and of lists row by row. */
function changesOver(stored: unknown, before: unknown, now: unknown): unknown {
  if (isSameValue(now, before)) return stored;
  if (isPlainRecord(stored) && isPlainRecord(before) && isPlainRecord(now)) {
    const names = Object.keys({ ...stored, ...now });
    return Object.fromEntries(
      names.map((name) => [name, changesOver(stored[name], before[name], now[name])]),
    );
  }
  if (!Array.isArray(stored) || !Array.isArray(before) || !Array.isArray(now)) return now;
  if ([...stored, ...now].every(isPlainRecord)) return withRowChanges("id", stored, before, now);
  // Names stand in the order that they have here, with what somebody else added at the end.
  return withSetChanges(now, before, stored);
}

export type SettingsDraft<Draft, Key extends string = string> = {
  readonly section: Key;
  readonly draft: Draft;
  set<Field extends keyof Draft>(field: Field, value: Draft[Field]): void;
};

type Name<Draft> = keyof Draft & string;

/** What the texts and the guides know a field by. */
const namesOf = <Key extends string, Field extends string>(section: Key, field: Field) => ({
  label: `settings.${section}.${field}` as const,
  guide: `settings.${section}.${kebabCase(field)}`,
});

/** A field of the draft for a row: `<SettingsNumberRow {...fieldOf(billing, "returnWindowDays")} />`. */
export const fieldOf = <Draft, Key extends string, Field extends Name<Draft>>(
  { section, draft, set }: SettingsDraft<Draft, Key>,
  field: Field,
) => ({
  ...namesOf(section, field),
  value: draft[field],
  onChange: (value: Draft[Field]) => set(field, value),
});

/** The same for a choice, whose values have their texts under "settings.billing.roundOffMode_" and the like. */
export const choiceOf = <Draft, Key extends string, Field extends Name<Draft>>(
  draft: SettingsDraft<Draft, Key>,
  field: Field,
  values: readonly (Draft[Field] & string)[],
  texts: string,
) => ({
  ...fieldOf(draft, field),
  options: textOptions(values, `settings.${draft.section}.${texts}`),
});

/** The same for a switch. */
export const switchOf = <Draft, Key extends string, Field extends Name<Draft>>(
  { section, draft, set }: SettingsDraft<Draft, Key>,
  field: Field,
) => ({
  ...namesOf(section, field),
  checked: draft[field],
  onChange: (on: Draft[Field]) => set(field, on),
});
