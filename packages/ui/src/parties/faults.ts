import type { z } from "zod";
import type { FieldRules } from "#ui/data/field-rules.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { faultsOf } from "#ui/kit/record/changes.ts";

interface PartyRequest {
  schema: z.ZodType;
  /** What would be sent. */
  request: object;
  /** As typed. */
  values: Readonly<Record<string, unknown>>;
  /** The fields that the shop's settings can ask for. */
  settable: readonly string[];
  /** How the form puts what is wrong, where it knows better than the record. */
  words: Readonly<Record<string, TextKey>>;
}

/** What is wrong in a party's form, also on a tab that is not open. */
export function partyFaults({ schema, request, values, settable, words }: PartyRequest, rules: FieldRules) {
  const found = Object.entries(faultsOf(schema, request));
  // Nobody could mend a field that the shop has switched off.
  const faults = Object.fromEntries(found.filter(([field]) => rules.isShown(field.split(".")[0] ?? "")));
  for (const [field, text] of Object.entries(words)) if (faults[field]) faults[field] = translate(text);
  for (const field of ["name", "phone"]) {
    if (!String(values[field]).trim()) faults[field] = translate("common.required");
  }
  for (const field of settable) {
    const verdict = !rules.isShown(field) || rules.requiredRule(field)(values[field]);
    if (typeof verdict === "string") faults[field] = verdict;
  }
  return faults;
}
