/** Saved addresses settings and picker. */
export const savedAddresses = {
  intro:
    "Transporters, consignees, warehouses and delivery points. Type a name or phone number into the first field of any address on an invoice, estimate or purchase order and pick one to fill it in.",
  emptyError: "Fill in at least one field besides the name.",
  nameRequired: "Give the address a name",
  phoneInvalid: "Enter a 10-digit mobile number",
  noMatch: "No saved address matches that name or phone.",
  searchHint: "search saved",
};
