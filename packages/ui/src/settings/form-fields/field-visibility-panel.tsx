/*
 * Lets a shop choose the state of each field of one form and switch its sections on or off.
 * Choices change a local draft; the save bar writes it together with whatever the caller passes as
 * `further`. `FieldVisibilityPanel` draws and coordinates, while `useFieldSettingDraft` decides
 * when the draft follows the stored setting and when it stands on its own.
 */
import { type ReactNode, useState } from "react";
import type { FieldSettingResponse } from "#shared/rules/custom-fields.ts";
import { errorText } from "#ui/api/errors.ts";
import { useFieldSetting, useSaveFieldSetting } from "#ui/data/field-config.ts";
import { missingOf, type Read } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { IncompleteFieldError } from "../custom-fields/use-custom-field-editor.ts";
import { SettingsPillChoice } from "../kit/controls.tsx";
import { SettingsContent, SettingsSaveBar } from "../kit/panel.tsx";
import { SettingsRow } from "../kit/row.tsx";
import { SettingsSwitch } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import {
  EMPTY_FIELD_SETTING,
  FIELD_STATE_OPTIONS,
  fieldStateOf,
  isSameFieldSetting,
  SHOWN_STATE_OPTIONS,
  withFieldState,
  withSection,
} from "./field-state.ts";
import { type ConfigurableForm, fieldTexts, sectionTexts } from "./forms.ts";

/** What a panel edits besides the built-in fields; it is saved and discarded with them. */
interface FurtherEditors {
  reads: readonly Read[];
  dirty: boolean;
  /** Throws when something is not complete, before anything is written. */
  check: () => void;
  /**
   * Called on each save that passes the check, also when `dirty` is false, so it must cope with
   * having nothing to write.
   */
  save: () => Promise<void>;
  discard: () => void;
  content: ReactNode;
}

interface FieldVisibilityPanelProps {
  form: ConfigurableForm;
  canEdit: boolean;
  further?: FurtherEditors;
}

/** Which fields a form of the shop asks for, offers or leaves out. */
export function FieldVisibilityPanel({ form, canEdit, further }: FieldVisibilityPanelProps) {
  const { draft, setDraft, dirty, save, discard, read } = useFieldSettingDraft(form);
  const showToast = useToast();
  const [saving, setSaving] = useState(false);
  const isDirty = dirty || (further?.dirty ?? false);

  // What was not read would look as if the shop had set nothing.
  const missing = missingOf([read, ...(further?.reads ?? [])]);
  // Stands below the hooks, which React needs called in the same order in each render.
  if (missing) return <RowsPending {...missing} />;

  async function saveAll() {
    setSaving(true);
    try {
      // Comes before both writes, so an incomplete further field also holds back the built-in
      // ones.
      further?.check();
      await save();
      // If this fails, the built-in fields are already written; `save` has marked them as seen, so
      // the next attempt does not send the same draft again.
      await further?.save();
      showToast({ tone: "success", message: translate("settings.itemFields.saved") });
    } catch (error) {
      const message = error instanceof IncompleteFieldError ? error.message : errorText(error);
      showToast({ tone: "error", message });
    } finally {
      setSaving(false);
    }
  }

  // For the panel "item-fields" the save button gets the guide "settings.item-fields.save-btn".
  const guide = `settings.${form.panel}`;
  return (
    <>
      <SettingsSaveBar
        title={translate(`settings.${form.entity}Fields.title`)}
        canEdit={canEdit}
        dirty={isDirty}
        saving={saving}
        justSaved={false}
        saveGuide={`${guide}.save-btn`}
        onSave={saveAll}
        onDiscard={() => {
          discard();
          further?.discard();
        }}
      />
      <SettingsContent canEdit={canEdit}>
        <SettingsSection
          title="settings.itemFields.optionalFields"
          desc={form.entity === "bill" ? "settings.billFields.optionalFieldsHint" : undefined}
        >
          {[...form.fields, ...(form.hideOnly ?? [])].map((field) => (
            <SettingsRow key={field} {...fieldTexts(form, field)}>
              <SettingsPillChoice
                value={fieldStateOf(draft, field)}
                onChange={(state) => setDraft(withFieldState(draft, field, state))}
                options={form.hideOnly?.includes(field) ? SHOWN_STATE_OPTIONS : FIELD_STATE_OPTIONS}
                guide={`${guide}.field-${field}`}
              />
            </SettingsRow>
          ))}
        </SettingsSection>
        {form.sections && (
          <SettingsSection title="settings.fields.sectionsTitle" desc="settings.fields.sectionsHint">
            {form.sections.map((section) => (
              <SettingsRow key={section} {...sectionTexts(form, section)}>
                <SettingsSwitch
                  checked={!draft.hiddenSections.includes(section)}
                  onChange={(isShown) => setDraft(withSection(draft, section, isShown))}
                  guide={`${guide}.section-${section}`}
                />
              </SettingsRow>
            ))}
          </SettingsSection>
        )}
        {further?.content}
      </SettingsContent>
    </>
  );
}

/** Follows the shop's setting until the first change; from then on `seen` stays what that was made in. */
function useFieldSettingDraft({ entity }: ConfigurableForm) {
  const read = useFieldSetting(entity);
  const saved = read.data;
  const write = useSaveFieldSetting(entity);
  // `seen` is the stored setting the draft began from, and null until the first read. One state
  // holds both, so they change together.
  const [state, setState] = useState<{ draft: FieldSettingResponse; seen: FieldSettingResponse | null }>({
    draft: EMPTY_FIELD_SETTING,
    seen: null,
  });
  const { draft, seen } = state;
  // Compared by content: setting a field back to its old state makes the draft clean again.
  const dirty = seen !== null && !isSameFieldSetting(draft, seen);
  // Runs during render: React then renders again at once with the new state, and `seen` being
  // `saved` ends the loop. A dirty draft is left alone, so a fresh read does not wipe out unsaved
  // choices.
  if (saved && saved !== seen && !dirty) setState({ draft: saved, seen: saved });

  return {
    draft,
    dirty,
    read,
    setDraft: (changed: FieldSettingResponse) => setState((now) => ({ ...now, draft: changed })),
    async save() {
      if (!dirty || !seen) return;
      // Both sides go along, so the write can tell what was changed here from what others stored
      // meanwhile.
      await write.mutateAsync({ before: seen, now: draft });
      // Sets only `seen`: a choice made while the write ran stays in the draft and counts as
      // unsaved.
      setState((now) => ({ ...now, seen: draft }));
    },
    discard: () => setState((now) => ({ ...now, draft: now.seen ?? EMPTY_FIELD_SETTING })),
  };
}
