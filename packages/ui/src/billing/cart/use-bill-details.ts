import { useCallback, useMemo } from "react";
import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import type { OfflineDocumentDetails } from "#shared/sync/offline-documents.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { type BillExtrasForm, billExtrasPayload, blankBillExtras } from "./extras.ts";
import { documentField, missingRequiredFields } from "./field-values.ts";
import { type BillPartyForm, billPartyPayload, blankBillParty } from "./party.ts";

/** What the details dialog of a bill holds; null until someone touches it. */
export interface BillDetails {
  party: BillPartyForm;
  extras: BillExtrasForm;
}

export type BillDetailsPayload = Partial<
  ReturnType<typeof billPartyPayload> & ReturnType<typeof billExtrasPayload>
>;

type Change = (details: BillDetails | null) => BillDetails | null;

const NO_FIELDS: readonly CustomFieldDefResponse[] = [];

export const useBillCustomFields = () => useFieldConfig("bill").data?.customFields ?? NO_FIELDS;

/** Bill details as the offline counter takes them: with the labels that the receipt prints. */
export function offlineDetails(
  { party, extras }: BillDetails,
  definitions: readonly CustomFieldDefResponse[],
): OfflineDocumentDetails {
  const { customFields: _, ...dispatch } = billExtrasPayload(extras);
  const customFields = definitions.flatMap((definition): DocumentCustomField[] => {
    const field = documentField(definition, extras.custom[definition.key]);
    return field ? [field] : [];
  });
  return { ...billPartyPayload(party), ...dispatch, customFields };
}

/** Binds the details of a bill to its dialog, its save and its checks. */
export function useBillDetailsState(details: BillDetails | null, setDetails: (change: Change) => void) {
  const definitions = useBillCustomFields();
  const { party, extras } = details ?? { party: blankBillParty, extras: blankBillExtras };

  const setParty = useCallback(
    (patch: Partial<BillPartyForm>) =>
      setDetails((current) => ({
        party: { ...(current?.party ?? blankBillParty), ...patch },
        extras: current?.extras ?? blankBillExtras,
      })),
    [setDetails],
  );
  const setExtras = useCallback(
    (changed: BillExtrasForm) =>
      setDetails((current) => ({ party: current?.party ?? blankBillParty, extras: changed })),
    [setDetails],
  );
  return useMemo(
    () => ({
      party,
      extras,
      setParty,
      setExtras,
      /** A bill whose details nobody opened sends none of them. */
      payload: details ? { ...billPartyPayload(details.party), ...billExtrasPayload(details.extras) } : {},
      offlineDocument: details ? offlineDetails(details, definitions) : null,
      missingCustom: missingRequiredFields(definitions, extras.custom),
      /** What the check of the shop's required fields reads. */
      fieldValues: {
        customerEmail: party.email,
        billingAddress: party.addressLine1,
        shippingAddress: party.shipSameAsBilling ? party.addressLine1 : party.shipping.addressLine1,
        ...extras.dispatch,
      },
    }),
    [details, definitions, party, extras, setParty, setExtras],
  );
}
