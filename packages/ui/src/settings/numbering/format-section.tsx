/*
 * Edits the settings that the numbers of every document share, writing into a draft that the
 * caller holds. Each separator option carries an invoice number built from the current draft with
 * that separator swapped in, so the examples follow other unsaved changes. The year toggle shows
 * what numberShowsYear works out from the draft, not the raw field, and can be turned just while
 * the reset is financialYear.
 */
import { numberShowsYear, previewDocumentNumber } from "#shared/rules/number-preview.ts";
import { NUMBER_SEPARATORS, NUMBERING_RESETS, type NumberingSettings } from "#shared/rules/numbering.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { choiceOf, fieldOf, type SettingsDraft } from "../kit/draft.ts";
import { SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";

/**
 * Turns separator values into the words that complete their translation keys.
 */
const SEPARATOR_TEXTS = { "-": "dash", "/": "slash", none: "none" } as const;

/** What holds for the numbers of every document. */
export const FormatSection = ({
  numbering,
}: {
  numbering: SettingsDraft<NumberingSettings, "numbering">;
}) => (
  <SettingsSection title="settings.numbering.format" layout="inline">
    <SettingsPillRow
      {...fieldOf(numbering, "separator")}
      options={NUMBER_SEPARATORS.map((value) => ({
        value,
        label: fillPlaceholders(translate(`settings.numbering.sep.${SEPARATOR_TEXTS[value]}`), {
          example: previewDocumentNumber({ ...numbering.draft, separator: value }, "invoice", { seq: 1 }),
        }),
      }))}
    />
    <SettingsPillRow {...choiceOf(numbering, "reset", NUMBERING_RESETS, "resets.")} />
    <SettingsToggleRow
      label="settings.numbering.showYear"
      checked={numberShowsYear(numbering.draft)}
      onChange={(on) => numbering.set("showYear", on)}
      disabled={numbering.draft.reset !== "financialYear"}
      guide="settings.numbering.show-year"
    />
  </SettingsSection>
);
