/*
 * Holds the pure functions between a branch and the form that edits it. branchDraftFrom fills the
 * draft; branchUpdateFrom and newBranchFrom turn it back into what is sent, trimming text and
 * flipping the head office box into isTrading.
 */
import {
  type Branch,
  type BranchSharing,
  type CreateBranch,
  DEFAULT_BRANCH_SHARING,
  type GstRegistration,
  type GstScheme,
  type UpdateBranch,
} from "#shared/commerce/branches.ts";
import { gstinText } from "#ui/kit/fields/text-readers.ts";

/** Chosen in place of a registration that exists. */
export const NEW_REGISTRATION_ID = "__new";
const INVOICE_CODE_LENGTH = 3;

export interface BranchDraft {
  name: string;
  registrationId: string;
  newScheme: GstScheme;
  /**
   * Kept as typed; gstinText reads it when the new branch is built.
   */
  newGstin: string;
  invoiceCode: string;
  isOffice: boolean;
  sharing: BranchSharing;
}

/**
 * A new branch starts on the first registration, or on the entry for a new one if the shop has
 * none.
 */
export const branchDraftFrom = (
  branch: Branch | null,
  registrations: readonly GstRegistration[],
): BranchDraft => ({
  name: branch?.name ?? "",
  registrationId: branch?.registrationId ?? registrations[0]?.id ?? NEW_REGISTRATION_ID,
  newScheme: "regular",
  newGstin: "",
  invoiceCode: branch?.invoiceCode ?? "",
  isOffice: branch ? !branch.isTrading : false,
  sharing: DEFAULT_BRANCH_SHARING,
});

/**
 * Upper case comes before the cut, as it can lengthen text: ß turns into SS, so ßab gives SSA and
 * stays within three characters. kb1x gives KB1.
 */
export const typedInvoiceCode = (text: string) => text.toUpperCase().slice(0, INVOICE_CODE_LENGTH);
/** Null for the registration's one branch without a code. */
export const invoiceCodeOf = (draft: BranchDraft) => draft.invoiceCode.trim() || null;

const takesNewGstin = ({ registrationId, newScheme }: BranchDraft) =>
  registrationId === NEW_REGISTRATION_ID && newScheme !== "unregistered";

export const isBranchComplete = (draft: BranchDraft) =>
  draft.name.trim() !== "" && (!takesNewGstin(draft) || draft.newGstin.trim() !== "");

/**
 * A cleared code goes out as null, so that it counts as a change; newBranchFrom leaves the key out
 * instead.
 */
export const branchUpdateFrom = (draft: BranchDraft): UpdateBranch => ({
  name: draft.name.trim(),
  invoiceCode: invoiceCodeOf(draft),
  isTrading: !draft.isOffice,
});

/** `asksSharing`: the second branch settles what the branches have in common. */
export function newBranchFrom(draft: BranchDraft, asksSharing: boolean): CreateBranch {
  const invoiceCode = invoiceCodeOf(draft);
  const scheme = draft.newScheme;
  const registration =
    draft.registrationId !== NEW_REGISTRATION_ID
      ? { registrationId: draft.registrationId }
      : {
          newRegistration: takesNewGstin(draft) ? { scheme, gstin: gstinText(draft.newGstin) } : { scheme },
        };
  // Spreading null or false adds no key, so a missing code and an unasked sharing question are
  // absent from the result.
  return {
    name: draft.name.trim(),
    isTrading: !draft.isOffice,
    ...(invoiceCode && { invoiceCode }),
    ...(asksSharing && { sharing: draft.sharing }),
    ...registration,
  };
}
