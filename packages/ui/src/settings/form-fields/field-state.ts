/*
 * Turns the lists of a field setting into one state for each field and back. A panel reads a state
 * with `fieldStateOf`, makes a changed copy with `withFieldState` or `withSection`, and compares
 * two settings with `isSameFieldSetting`. Nothing here changes its input, so a setting kept for
 * comparison stays as it was.
 */
import type { FieldSettingResponse } from "#shared/rules/custom-fields.ts";
import { translate } from "#ui/i18n/translate.ts";

export type FieldState = "off" | "optional" | "required";

export const FIELD_STATE_OPTIONS: readonly { value: FieldState; label: string }[] = [
  { value: "off", label: translate("settings.itemFields.stateOff") },
  { value: "optional", label: translate("settings.itemFields.stateOn") },
  { value: "required", label: translate("settings.itemFields.stateRequired") },
];
/** For fields that nobody can be asked to fill in. */
export const SHOWN_STATE_OPTIONS = FIELD_STATE_OPTIONS.filter(({ value }) => value !== "required");

export const EMPTY_FIELD_SETTING: FieldSettingResponse = { fields: [], hidden: [], hiddenSections: [] };

export function fieldStateOf({ fields, hidden }: FieldSettingResponse, field: string): FieldState {
  // `hidden` wins: a field found in both lists counts as off.
  if (hidden.includes(field)) return "off";
  return fields.includes(field) ? "required" : "optional";
}

/**
 * Takes the member out first, so adding it twice leaves it once: ["a", "b"] with "a" becomes ["b",
 * "a"].
 */
const withMember = (list: readonly string[], member: string, isIn: boolean) => [
  ...list.filter((other) => other !== member),
  ...(isIn ? [member] : []),
];

/** A field stands in one of the lists at most: what is hidden cannot be asked for. */
export const withFieldState = (
  setting: FieldSettingResponse,
  field: string,
  state: FieldState,
): FieldSettingResponse => ({
  ...setting,
  fields: withMember(setting.fields, field, state === "required"),
  hidden: withMember(setting.hidden, field, state === "off"),
});

export const withSection = (
  setting: FieldSettingResponse,
  section: string,
  isShown: boolean,
): FieldSettingResponse => ({
  ...setting,
  hiddenSections: withMember(setting.hiddenSections, section, !isShown),
});

/**
 * Order does not count, as `withMember` moves a re-added member to the end.
 */
const sameMembers = (a: readonly string[], b: readonly string[]) =>
  a.length === b.length && a.every((member) => b.includes(member));

export const isSameFieldSetting = (a: FieldSettingResponse, b: FieldSettingResponse) =>
  sameMembers(a.fields, b.fields) &&
  sameMembers(a.hidden, b.hidden) &&
  sameMembers(a.hiddenSections, b.hiddenSections);
