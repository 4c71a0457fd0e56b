import { recordOf } from "#shared/rules/record-of.ts";

/** A record's texts as a form holds them: empty where the record has none, or where there is none yet. */
export const textsOf = <Field extends string>(
  fields: readonly Field[],
  record?: Readonly<Partial<Record<Field, string | null>>>,
) => recordOf(fields, (field) => record?.[field] ?? "");

/** What is sent of them. All go along, so that one emptied in the form is emptied in the record. */
export const textsToSend = <Field extends string>(
  fields: readonly Field[],
  typed: Readonly<Record<Field, string>>,
) => recordOf(fields, (field) => typed[field].trim() || null);
