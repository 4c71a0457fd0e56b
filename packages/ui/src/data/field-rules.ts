import type { FieldFormConfig } from "#shared/rules/custom-fields.ts";
import { translate } from "#ui/i18n/translate.ts";

type FormConfig = Pick<
  FieldFormConfig,
  "hiddenFields" | "hiddenSections" | "requiredFields" | "coreRequiredFields"
>;

export type FieldRules = ReturnType<typeof fieldRules>;

/** What a form asks of the shop's field settings. Until they are there, only `hiddenAtFirst` is hidden. */
export function fieldRules(config: FormConfig | undefined, hiddenAtFirst: readonly string[] = []) {
  const hidden = config?.hiddenFields ?? hiddenAtFirst;
  const required = config ? [...config.requiredFields, ...config.coreRequiredFields] : [];
  const isShown = (field: string) => !hidden.includes(field);
  const isRequired = (field: string) => required.includes(field);
  return {
    isShown,
    isRequired,
    isSectionShown: (section: string) => !config?.hiddenSections.includes(section),
    anyShown: (...fields: readonly string[]) => fields.some(isShown),
    /** A form's check: true, or what is wrong. */
    requiredRule: (field: string) => (value: unknown) =>
      !isRequired(field) || isFilled(value) || translate("common.required"),
  };
}

function isFilled(value: unknown): boolean {
  if (Array.isArray(value)) return value.length > 0;
  return typeof value === "string" ? value.trim() !== "" : value !== undefined && value !== null;
}
