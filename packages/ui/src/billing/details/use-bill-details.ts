/*
 * Supplies the bill's custom field definitions and turns party and extras into the details that an
 * offline document carries. Both halves come from the payload builders; only the custom fields are
 * rebuilt here.
 */
import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import type { OfflineDocumentDetails } from "#shared/sync/offline-documents.ts";
import type { BillPartyForm, BuyerEntry } from "#ui/data/buyer.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { billPartyPayload } from "../sale/buyer.ts";
import { type BillExtrasForm, billExtrasPayload } from "../sale/extras.ts";
import { documentField, undefinedFields } from "../sale/field-values.ts";

/**
 * One shared array, so the hook returns the same reference in each render until the config is
 * there.
 */
const NO_FIELDS: readonly CustomFieldDefResponse[] = [];

export const useBillCustomFields = () => useFieldConfig("bill").data?.customFields ?? NO_FIELDS;

/** Bill details as the offline counter takes them: with the labels that the receipt prints. */
export function offlineDetails(
  party: BillPartyForm,
  extras: BillExtrasForm,
  definitions: readonly CustomFieldDefResponse[],
): OfflineDocumentDetails {
  // Drops the payload's own custom fields, as the list below takes their place.
  const { customFields: _, ...dispatch } = billExtrasPayload(extras);
  const defined = definitions.flatMap((definition): DocumentCustomField[] => {
    const field = documentField(definition, extras.custom[definition.key]);
    return field ? [field] : [];
  });
  // Without definitions the fields are built from the stored values alone, so what was typed is
  // not lost.
  const customFields = definitions.length > 0 ? defined : undefinedFields(extras.custom);
  return { ...billPartyPayload(party), ...dispatch, customFields };
}

/** What the details of a bill are read from and written to. */
export interface BillToDetail extends BuyerEntry {
  extras: BillExtrasForm;
  setExtras: (extras: BillExtrasForm) => void;
}
