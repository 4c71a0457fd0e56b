import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import type { OfflineDocumentDetails } from "#shared/sync/offline-documents.ts";
import type { BillPartyForm, BuyerEntry } from "#ui/data/buyer.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { type BillExtrasForm, billExtrasPayload } from "./extras.ts";
import { documentField, missingRequiredFields } from "./field-values.ts";
import { billPartyPayload } from "./party.ts";

const NO_FIELDS: readonly CustomFieldDefResponse[] = [];

export const useBillCustomFields = () => useFieldConfig("bill").data?.customFields ?? NO_FIELDS;

/** Bill details as the offline counter takes them: with the labels that the receipt prints. */
function offlineDetails(
  party: BillPartyForm,
  extras: BillExtrasForm,
  definitions: readonly CustomFieldDefResponse[],
): OfflineDocumentDetails {
  const { customFields: _, ...dispatch } = billExtrasPayload(extras);
  const customFields = definitions.flatMap((definition): DocumentCustomField[] => {
    const field = documentField(definition, extras.custom[definition.key]);
    return field ? [field] : [];
  });
  return { ...billPartyPayload(party), ...dispatch, customFields };
}

/** What the details of a bill are read from and written to. */
export interface BillToDetail extends BuyerEntry {
  extras: BillExtrasForm;
  setExtras: (extras: BillExtrasForm) => void;
}

/** What the details of a bill tell its save and its checks. */
export function useBillDetailsState({ customer, party, extras }: BillToDetail) {
  const definitions = useBillCustomFields();
  const isOffline = useOfflineMode();
  const canEditCustomer = usePermission("customers.edit") && !isOffline;
  // What nobody here can fill in must not keep the goods at the till.
  const isFillable = customer === null || canEditCustomer;
  return {
    offlineDocument: () => offlineDetails(party, extras, definitions),
    missingCustom: missingRequiredFields(definitions, extras.custom),
    /** What the check of the shop's required fields reads. */
    fieldValues: {
      ...(isFillable && { customerEmail: party.email, billingAddress: party.addressLine1 }),
      ...((isFillable || !party.shipSameAsBilling) && {
        shippingAddress: party.shipSameAsBilling ? party.addressLine1 : party.shipping.addressLine1,
      }),
      ...extras.dispatch,
    },
  };
}
