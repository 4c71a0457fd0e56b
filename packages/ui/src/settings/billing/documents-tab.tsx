/*
 * Edits the default dates and texts for documents: days until due, validity of estimates, notes
 * and terms. Values flow from the billing draft through a labelled row into each control, and
 * edits go back the same way.
 */
import { translate } from "#ui/i18n/translate.ts";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { fieldOf, switchOf } from "../kit/draft.ts";
import { useCanEdit } from "../kit/panel.tsx";
import { useControlName } from "../kit/row.tsx";
import { SettingsFieldRow, SettingsNumberRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import type { BillingTabProps } from "./billing-draft.ts";

export function DocumentsTab({ billing }: BillingTabProps) {
  // One range for both day counts, 0 to 365. It is built during render because the unit is
  // translated.
  const days = { min: 0, max: 365, unit: translate("settings.billing.days") };
  return (
    <>
      <SettingsSection title="settings.billing.dates">
        <SettingsNumberRow
          {...fieldOf(billing, "defaultDueDays")}
          label="settings.billing.defaultDue"
          {...days}
        />
        <SettingsNumberRow
          {...fieldOf(billing, "defaultEstimateValidityDays")}
          label="settings.billing.estimateValidity"
          {...days}
        />
        <SettingsToggleRow {...switchOf(billing, "allowEditEstimateValidity")} />
      </SettingsSection>
      <SettingsSection layout="stacked" title="settings.billing.documentDefaults">
        <DocumentText billing={billing} field="defaultNotes" guide="settings.billing.default-notes" />
        <DocumentText billing={billing} field="defaultTerms" guide="settings.billing.default-terms" />
      </SettingsSection>
    </>
  );
}

interface DocumentTextProps extends BillingTabProps {
  /**
   * The name serves twice, as the draft field and as part of a text key: "defaultNotes" looks up
   * "settings.billing.defaultNotesPlaceholder".
   */
  field: "defaultNotes" | "defaultTerms";
  guide: string;
}

function DocumentText({ billing, field, guide }: DocumentTextProps) {
  const { label, value, onChange } = fieldOf(billing, field);
  return (
    <SettingsFieldRow label={label}>
      <LongText
        value={value}
        onChange={onChange}
        placeholder={translate(`settings.billing.${field}Placeholder`)}
        guide={guide}
      />
    </SettingsFieldRow>
  );
}

interface LongTextProps {
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
  guide: string;
}

/**
 * A component of its own so that useControlName runs inside the SettingsFieldRow and not in the
 * component that renders the row. Text is limited to 2000 characters at the input.
 */
function LongText({ value, onChange, placeholder, guide }: LongTextProps) {
  // Read here because the text area is a general control that has to be told explicitly when
  // editing is not allowed.
  const canEdit = useCanEdit();
  return (
    <TextArea
      {...useControlName()}
      value={value}
      onChange={(event) => onChange(event.target.value)}
      placeholder={placeholder}
      maxLength={2000}
      minHeight={84}
      disabled={!canEdit}
      guide={guide}
    />
  );
}
