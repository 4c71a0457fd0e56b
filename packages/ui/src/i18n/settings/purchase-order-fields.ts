/**
 * Labels and help lines for purchase orders. The two notes differ in audience: one prints for the
 * supplier, the other stays with staff.
 */
export const purchaseOrderFieldsSettings = {
  title: "Purchase Order Fields",
  f_shipTo: "Ship to",
  f_shipTo_desc: "Where the goods are to be delivered",
  f_notes: "Notes",
  f_notes_desc: "Prints on the order for the supplier",
  f_internalNotes: "Internal notes",
  f_internalNotes_desc: "Seen by staff only",
};
