/*
 * Gathers the text fields of a party into a draft and picks from it those that are asked for, both
 * bound to one list of field names.
 */
import { BUYER_FIELDS } from "#shared/commerce/buyer-copies.ts";

/** What the forms of customers, suppliers and salespersons have in common. */
export const PARTY_DRAFT_FIELDS = ["name", "phone", ...BUYER_FIELDS, "notes"] as const;
type PartyDraftField = (typeof PARTY_DRAFT_FIELDS)[number];
export type PartyDraft = Partial<Record<PartyDraftField, string>>;

export function partyDraftOf(values: Readonly<Record<string, unknown>>): PartyDraft {
  const draft: PartyDraft = {};
  for (const field of PARTY_DRAFT_FIELDS) {
    const value = values[field];
    // An empty string is kept here; values of other types are dropped.
    if (typeof value === "string") draft[field] = value;
  }
  return draft;
}

/** The given fields, without the empty ones. */
export function pickDraftFields<Field extends PartyDraftField>(
  draft: PartyDraft | undefined,
  fields: readonly Field[],
): Partial<Record<Field, string>> {
  const picked: Partial<Record<Field, string>> = {};
  for (const field of fields) {
    const value = draft?.[field];
    // Empty text is falsy and left out, and without a draft the result is an empty object.
    if (value) picked[field] = value;
  }
  return picked;
}
