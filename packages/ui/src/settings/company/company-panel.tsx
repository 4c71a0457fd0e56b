import { useLayoutEffect, useRef, useState } from "react";
import {
  type CompanyProfile,
  CompanyProfileSchema,
  FINANCIAL_YEAR_STARTS,
  GST_REGISTRATION_TYPES,
  MSME_REGISTRATIONS,
} from "#shared/settings/company.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { gstinNote } from "#ui/kit/fields/faults.ts";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { SettingsInput, SettingsPhoneInput } from "../kit/controls.tsx";
import { fieldOf, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar } from "../kit/panel.tsx";
import { SettingsFieldRow, SettingsMenuRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { SettingsPanelProps } from "../panels.ts";
import { COMPANY_ERROR_TEXTS, type CompanyErrorField, companyError, withCapitals } from "./company-error.ts";

type TextField = Exclude<
  keyof CompanyProfile,
  "gstRegistrationType" | "financialYearStart" | "msmeRegistration"
>;

const addressPart = (part: "city" | "pin") => {
  const name = translate(`settings.company.${part}`);
  return { placeholder: name, ariaLabel: name };
};

/** Who the shop is: what heads every document, and how it is taxed. */
export function CompanySettingsPanel({ settings, canEdit }: SettingsPanelProps) {
  const company = useSettingsDraft("company", settings.company, withCapitals);
  const { draft, set } = company;
  const fieldsRef = useRef<HTMLDivElement>(null);
  // A new object with each save: it leads back to the field also a second time.
  const [error, setError] = useState<{ field: CompanyErrorField } | null>(null);
  const [discards, setDiscards] = useState(0);
  useLayoutEffect(() => {
    if (!error) return;
    const wrong = fieldsRef.current?.querySelector<HTMLElement>('[aria-invalid="true"]');
    wrong?.focus();
    // A field that has the focus already is not scrolled to.
    wrong?.scrollIntoView({ block: "nearest" });
  }, [error]);

  const save = () => {
    const wrong = companyError(draft);
    setError(wrong && { field: wrong });
    if (!wrong) void company.save();
  };
  const discard = () => {
    setError(null);
    setDiscards(discards + 1);
    company.discard();
  };
  const field = (name: TextField) => ({
    value: draft[name] ?? "",
    maxLength: textLimit(CompanyProfileSchema, name),
    invalid: error?.field === name,
    onChange: (text: string) => {
      if (error?.field === name) setError(null);
      set(name, text);
    },
  });
  const errorOf = (name: CompanyErrorField) =>
    error?.field === name ? translate(COMPANY_ERROR_TEXTS[name]) : undefined;
  // A pasted code may have blanks around it.
  const code = { mono: true, width: "medium", maxLength: undefined } as const;

  return (
    <>
      <SettingsSaveBar
        title={translate("settings.nav.company")}
        canEdit={canEdit}
        {...company.bar}
        onSave={save}
        onDiscard={discard}
      />
      <SettingsContent ref={fieldsRef} canEdit={canEdit}>
        <SettingsSection title="settings.company.profile" layout="inline">
          <SettingsFieldRow label="settings.company.businessName" error={errorOf("businessName")}>
            <SettingsInput {...field("businessName")} />
          </SettingsFieldRow>
          <SettingsFieldRow label="settings.company.legalName">
            <SettingsInput {...field("legalName")} />
          </SettingsFieldRow>
          <SettingsFieldRow label="settings.company.primaryPhone" error={errorOf("primaryPhone")}>
            <SettingsPhoneInput {...field("primaryPhone")} />
          </SettingsFieldRow>
          <SettingsFieldRow label="settings.company.businessEmail" error={errorOf("businessEmail")}>
            <SettingsInput {...field("businessEmail")} type="email" />
          </SettingsFieldRow>
          <SettingsFieldRow label="settings.company.website">
            <SettingsInput
              {...field("website")}
              placeholder={translate("settings.company.websitePlaceholder")}
            />
          </SettingsFieldRow>
        </SettingsSection>

        <SettingsSection title="settings.company.gstTax" layout="inline">
          <SettingsFieldRow
            label="settings.company.gstin"
            error={errorOf("gstin") ?? gstinNote(draft.gstin ?? "")}
          >
            <SettingsInput {...field("gstin")} {...code} />
          </SettingsFieldRow>
          <SettingsMenuRow
            {...fieldOf(company, "gstRegistrationType")}
            options={textOptions(GST_REGISTRATION_TYPES, "settings.company.gstType_")}
          />
          {draft.gstRegistrationType !== "unregistered" && (
            <SettingsFieldRow label="settings.company.gstFrom">
              <DateInput
                key={discards}
                {...field("gstFrom")}
                disabled={!canEdit}
                ariaLabel={translate("settings.company.gstFrom")}
                className="w-50!"
                guide="settings.company.gst-from"
              />
            </SettingsFieldRow>
          )}
          {draft.gstRegistrationType === "composition" && (
            <SettingsFieldRow label="settings.company.compositionRate">
              <SettingsInput
                {...field("compositionRate")}
                mono
                inputMode="decimal"
                width="narrow"
                placeholder="1"
              />
            </SettingsFieldRow>
          )}
          <SettingsFieldRow label="settings.company.pan" error={errorOf("pan")}>
            <SettingsInput {...field("pan")} {...code} />
          </SettingsFieldRow>
          <SettingsMenuRow
            {...fieldOf(company, "financialYearStart")}
            options={textOptions(FINANCIAL_YEAR_STARTS, "settings.company.fy_")}
          />
        </SettingsSection>

        <SettingsSection title="settings.company.address" layout="inline">
          <SettingsFieldRow label="settings.company.addressLine1">
            <SettingsInput {...field("addressLine1")} />
          </SettingsFieldRow>
          <SettingsFieldRow label="settings.company.addressLine2">
            <SettingsInput {...field("addressLine2")} />
          </SettingsFieldRow>
          <SettingsFieldRow label="settings.company.area">
            <SettingsInput {...field("area")} />
          </SettingsFieldRow>
          <SettingsFieldRow label="settings.company.cityStatePin">
            <SettingsInput {...field("city")} {...addressPart("city")} width="part" />
            <GstinStateSelect
              value={draft.state ?? ""}
              // It also reports by itself, when the GSTIN names another state than the one that is stored.
              onValueChange={(state) => canEdit && set("state", state)}
              gstin={draft.gstin}
              disabled={!canEdit}
              aria-label={translate("settings.company.state")}
              wrapperClassName="w-42!"
            />
            <SettingsInput {...field("pin")} {...addressPart("pin")} mono width="narrow" />
          </SettingsFieldRow>
        </SettingsSection>

        <SettingsSection title="settings.company.msme" layout="inline">
          <SettingsMenuRow
            {...fieldOf(company, "msmeRegistration")}
            options={textOptions(MSME_REGISTRATIONS, "settings.company.msme_")}
          />
          <SettingsFieldRow label="settings.company.udyamNumber">
            <SettingsInput
              {...field("udyamNumber")}
              {...code}
              placeholder={translate("settings.company.udyamPlaceholder")}
            />
          </SettingsFieldRow>
        </SettingsSection>
      </SettingsContent>
    </>
  );
}
