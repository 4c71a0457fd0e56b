/*
 * Draws the settings form for the shop's own details and decides when its draft may be saved. What
 * is typed goes through `field` into the draft that useSettingsDraft holds, and the inputs read
 * their values back from there. Saving runs companyError first and mayEndGst after it, and
 * company.save is called only when both let the draft through. A failed check is kept as the name
 * of one field, which marks that input, gives its row a text and, in the layout effect, draws the
 * focus to it.
 */
import { type ComponentProps, useLayoutEffect, useRef, useState } from "react";
import type { z } from "zod";
import { Gstin } from "#shared/commerce/branches.ts";
import { EmailAddress, Phone } from "#shared/commerce/fields.ts";
import { COMPOSITION_RATE_PLACEHOLDER } from "#shared/money/gst.ts";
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
import { gstinText } from "#ui/kit/fields/text-readers.ts";
import { GstStartLine } from "#ui/session/gst-start-line.tsx";
import { mayEndGst } from "../branches/end-of-gst.ts";
import { SettingsInput, SettingsPhoneInput } from "../kit/controls.tsx";
import { choiceOf, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar } from "../kit/panel.tsx";
import { SettingsFieldRow, SettingsMenuRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import type { SettingsPanelProps } from "../panels.ts";

/**
 * The three keys left out are picked from menus through choiceOf. The rest are handled as plain
 * text, so `field` can show a missing value as "" and write what is typed straight back.
 */
type TextField = Exclude<
  keyof CompanyProfile,
  "gstRegistrationType" | "financialYearStart" | "msmeRegistration"
>;

/**
 * City, state and PIN share one row label, so each input has to carry its own name: as a
 * placeholder to read, as ariaLabel for a screen reader.
 */
const addressPart = (part: "city" | "pin") => {
  const name = translate(`settings.company.${part}`);
  return { placeholder: name, ariaLabel: name };
};

/** Who the shop is: what heads every document, and how it is taxed. */
export function CompanySettingsPanel({ settings, canEdit }: SettingsPanelProps) {
  // withCapitals touches gstin and pan only. companyError puts both through gstinText itself, so
  // its answer does not depend on whether the draft has been through withCapitals yet.
  const company = useSettingsDraft("company", settings.company, withCapitals);
  const { draft, set } = company;
  const fieldsRef = useRef<HTMLDivElement>(null);
  // A new object with each save: it leads back to the field also a second time.
  const [error, setError] = useState<{ field: CompanyErrorField } | null>(null);
  // Has to wait until React has put the new error into the DOM: straight after setError the input
  // would not carry its aria-invalid mark yet, and the query would miss it.
  useLayoutEffect(() => {
    if (!error) return;
    const wrong = fieldsRef.current?.querySelector<HTMLElement>('[aria-invalid="true"]');
    wrong?.focus();
    // A field that has the focus already is not scrolled to.
    wrong?.scrollIntoView({ block: "nearest" });
  }, [error]);

  const schemeOf = ({ gstin, gstRegistrationType: scheme }: typeof draft) => ({ gstin, scheme });
  const save = async () => {
    const wrong = companyError(draft);
    // With nothing wrong, `wrong` is null, so this also takes away the error of an earlier
    // attempt.
    setError(wrong && { field: wrong });
    // The order matters: mayEndGst is not asked while a field is wrong, and it is awaited, so
    // nothing is saved before it has answered. It gets the stored and the edited GSTIN and scheme.
    if (!wrong && (await mayEndGst(schemeOf(settings.company), schemeOf(draft)))) await company.save();
  };
  const discard = () => {
    // The error belongs to the draft that is thrown away; left standing, it would mark a restored
    // value as wrong.
    setError(null);
    company.discard();
  };
  const field = (name: TextField) => ({
    value: draft[name] ?? "",
    maxLength: textLimit(CompanyProfileSchema, name),
    invalid: error?.field === name,
    onChange: (text: string) => {
      // Typing in the marked field takes its mark away without checking the new text; that waits
      // for the next save. An error on another field stays.
      if (error?.field === name) setError(null);
      set(name, text);
    },
  });
  // Gives undefined when the field is not the wrong one, so that the GSTIN row can fall back with
  // ?? to the note from gstinNote.
  const errorOf = (name: TextField) =>
    error?.field === name ? translate(COMPANY_ERROR_TEXTS[error.field]) : undefined;
  // `look` is spread after `field`, so it wins: for the PAN, the undefined maxLength in `code`
  // lifts the text limit that `field` has set.
  const textRow = (name: TextField, look?: Partial<ComponentProps<typeof SettingsInput>>) => (
    <SettingsFieldRow label={`settings.company.${name}`} error={errorOf(name)}>
      <SettingsInput {...field(name)} {...look} />
    </SettingsFieldRow>
  );
  /** Every new shop stands on "Unregistered". Whoever types its first GSTIN is not. */
  const typeGstin = (text: string) => {
    field("gstin").onChange(text);
    // Looks at the stored GSTIN, not the draft: once a shop has saved one, retyping it leaves the
    // type alone. Without a stored one, a half-typed number changes nothing either; the type turns
    // to "regular" at the keystroke that makes the number valid.
    const isFirst = !settings.company.gstin && draft.gstRegistrationType === "unregistered";
    if (isFirst && Gstin.safeParse(gstinText(text)).success) set("gstRegistrationType", "regular");
  };
  // A pasted code may have blanks around it.
  const code = { mono: true, width: "medium", maxLength: undefined } as const;

  // The date input is keyed by company.discards, so a change of that value mounts it anew and
  // drops any text it holds itself. The start date and the composition rate come and go with the
  // registration type in the draft, before anything is saved.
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
        <div className="pt-4 empty:hidden">
          <GstStartLine />
        </div>
        <SettingsSection title="settings.company.profile">
          {textRow("businessName")}
          {textRow("legalName")}
          <SettingsFieldRow label="settings.company.primaryPhone" error={errorOf("primaryPhone")}>
            <SettingsPhoneInput {...field("primaryPhone")} />
          </SettingsFieldRow>
          {textRow("businessEmail", { type: "email" })}
          {textRow("website", { placeholder: translate("settings.company.websitePlaceholder") })}
        </SettingsSection>

        <SettingsSection title="settings.company.gstTax">
          <SettingsFieldRow
            label="settings.company.gstin"
            error={errorOf("gstin") ?? gstinNote(draft.gstin ?? "")}
          >
            <SettingsInput {...field("gstin")} {...code} onChange={typeGstin} />
          </SettingsFieldRow>
          <SettingsMenuRow
            {...choiceOf(company, "gstRegistrationType", GST_REGISTRATION_TYPES, "gstType_")}
          />
          {draft.gstRegistrationType !== "unregistered" && (
            <SettingsFieldRow label="settings.company.gstFrom">
              <DateInput
                key={company.discards}
                {...field("gstFrom")}
                disabled={!canEdit}
                ariaLabel={translate("settings.company.gstFrom")}
                className="w-50!"
                guide="settings.company.gst-from"
              />
            </SettingsFieldRow>
          )}
          {draft.gstRegistrationType === "composition" &&
            textRow("compositionRate", {
              mono: true,
              inputMode: "decimal",
              width: "narrow",
              placeholder: COMPOSITION_RATE_PLACEHOLDER,
            })}
          {textRow("pan", code)}
          <SettingsMenuRow {...choiceOf(company, "financialYearStart", FINANCIAL_YEAR_STARTS, "fy_")} />
        </SettingsSection>

        <SettingsSection title="settings.company.address">
          {textRow("addressLine1")}
          {textRow("addressLine2")}
          {textRow("area")}
          <SettingsFieldRow label="settings.company.cityStatePin">
            <div className="flex gap-2">
              <SettingsInput {...field("city")} {...addressPart("city")} width="part" />
              <GstinStateSelect
                value={draft.state ?? ""}
                // It also reports by itself, when the GSTIN names another state than the one that is stored.
                onValueChange={(state) => canEdit && set("state", state)}
                gstin={draft.gstin}
                disabled={!canEdit}
                aria-label={translate("settings.company.state")}
                wrapperClassName="w-36!"
              />
              <SettingsInput {...field("pin")} {...addressPart("pin")} mono width="narrow" />
            </div>
          </SettingsFieldRow>
        </SettingsSection>

        <SettingsSection title="settings.company.msme">
          <SettingsMenuRow {...choiceOf(company, "msmeRegistration", MSME_REGISTRATIONS, "msme_")} />
          {textRow("udyamNumber", { ...code, placeholder: translate("settings.company.udyamPlaceholder") })}
        </SettingsSection>
      </SettingsContent>
    </>
  );
}

/**
 * Its keys are also the type of what companyError may return, so a new check needs its text here
 * first.
 */
const COMPANY_ERROR_TEXTS = {
  businessName: "settings.company.businessNameRequired",
  businessEmail: "settings.users.drawer.emailInvalid",
  gstin: "settings.company.gstinInvalid",
  pan: "settings.company.panInvalid",
  primaryPhone: "settings.company.primaryPhoneInvalid",
} as const;

type CompanyErrorField = keyof typeof COMPANY_ERROR_TEXTS;

/**
 * Knows capitals only: "ABCDE1234F" passes and "abcde1234f" does not, which is why the text goes
 * through gstinText before the test.
 */
const PAN_PATTERN = /^[A-Z]{5}\d{4}[A-Z]$/;

/**
 * An empty or blank text is not wrong, as these fields may be left out; anything else is checked
 * without the blanks around it.
 */
const isWrong = (text: string | undefined, schema: z.ZodType) =>
  Boolean(text?.trim()) && !schema.safeParse(text?.trim()).success;

/** The numbers that the tax office gives, as it writes them. */
const withCapitals = <Profile extends CompanyProfile>(profile: Profile): Profile => ({
  ...profile,
  ...(profile.gstin && { gstin: gstinText(profile.gstin) }),
  ...(profile.pan && { pan: gstinText(profile.pan) }),
});

/** What has to be put right before the server is asked; it checks the rest. */
function companyError(profile: CompanyProfile): CompanyErrorField | null {
  // Returns at the first fault, so one field is marked at a time: with no name and a bad PAN, the
  // name is reported now and the PAN at the next save. The phone is checked last, although its row
  // stands near the top.
  const { businessName, primaryPhone } = profile;
  if (!businessName?.trim()) return "businessName";
  if (isWrong(profile.businessEmail, EmailAddress)) return "businessEmail";
  if (isWrong(gstinText(profile.gstin ?? ""), Gstin)) return "gstin";
  if (profile.pan?.trim() && !PAN_PATTERN.test(gstinText(profile.pan))) return "pan";
  if (primaryPhone?.trim() && !Phone.safeParse(primaryPhone).success) return "primaryPhone";
  return null;
}
