import { useState } from "react";
import type { SettingsBundle, SettingsSection } from "#shared/settings/registry.ts";
import { errorText } from "#ui/api/errors.ts";
import { useSaveSettings } from "#ui/data/settings.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { withRowChanges, withSetChanges } from "#ui/kit/record/changes.ts";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { isSameValue } from "#ui/lib/keep-typed.ts";
import { useSavedFlash } from "./saved.tsx";
import { useUnsavedChanges } from "./unsaved.ts";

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
  const [saved, flash] = useSavedFlash<Key>();
  const update = useSaveSettings<Key>();
  const showToast = useToast();
  const { draft, dirty } = state;
  useUnsavedChanges(dirty);
  if (!dirty && state.seen !== server) setState({ draft: server, seen: server, dirty });

  async function save(): Promise<boolean> {
    const sent = transform ? transform(draft) : draft;
    try {
      await update.mutateAsync({
        key,
        change: (stored) =>
          changesOver({ ...stored }, { ...state.seen }, { ...sent }) as Partial<SettingsBundle[Key]>,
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

  const discard = () => setState({ draft: server, seen: server, dirty: false });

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

type Part = Readonly<Record<string, unknown>>;

const isPart = (value: unknown): value is Part =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** What was changed here; of a part or a list within the section, too, only that is laid over what is stored by now. */
function changesOver(stored: Part, before: Part, now: Part): Part {
  const names = Object.keys({ ...before, ...now });
  const changed = names.filter((name) => !isSameValue(now[name], before[name]));
  return Object.fromEntries(
    changed.map((name) => {
      const [theirs, old, own] = [stored[name], before[name], now[name]];
      if (Array.isArray(theirs) && Array.isArray(old) && Array.isArray(own))
        return [name, listOver(theirs, old, own)];
      const isInParts = isPart(theirs) && isPart(old) && isPart(own);
      return [name, isInParts ? { ...theirs, ...changesOver(theirs, old, own) } : own];
    }),
  );
}

/** Rows go by their ids. Plain names stand in the order that they have here, with what somebody else added at the end. */
function listOver(theirs: unknown[], old: unknown[], own: unknown[]): unknown[] {
  if ([...theirs, ...own].every(isPart))
    return withRowChanges("id", theirs.filter(isPart), old.filter(isPart), own.filter(isPart));
  const merged = withSetChanges(theirs, old, own);
  return [...own.filter((name) => merged.includes(name)), ...merged.filter((name) => !own.includes(name))];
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

/** The same for a switch. */
export const switchOf = <Draft, Key extends string, Field extends Name<Draft>>(
  { section, draft, set }: SettingsDraft<Draft, Key>,
  field: Field,
) => ({
  ...namesOf(section, field),
  checked: draft[field],
  onChange: (on: Draft[Field]) => set(field, on),
});
