import type { z } from "zod";
import type { FieldRules } from "#ui/data/field-rules.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { changedFields, faultsOf } from "#ui/kit/record/changes.ts";

interface PartyRequest {
  create: z.ZodType;
  update: z.ZodType;
  /** What would save the stored party as it is; none for a new one. */
  before: object | undefined;
  /** What would be sent of a new one. */
  now: object;
  /** As typed. */
  values: Readonly<Record<string, unknown>>;
  /** The fields that the shop's settings can ask for. */
  settable: readonly string[];
  /** How the form puts what is wrong, where it knows better than the record. */
  words: Readonly<Record<string, TextKey>>;
}

/** What is wrong with a new party, or with what was changed of a stored one, also on a tab that is not open. */
export function partyFaults(request: PartyRequest, rules: FieldRules) {
  const { create, update, before, now, values, settable, words } = request;
  const found = before ? faultsOf(update, changedFields(before, now)) : faultsOf(create, now);
  // Nobody could mend a field that the shop has switched off.
  const shown = Object.entries(found).filter(([field]) => rules.isShown(field.split(".")[0] ?? ""));
  const faults = Object.fromEntries(shown);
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
