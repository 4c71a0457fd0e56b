/** The forms of customers and suppliers. */
export const partyForm = {
  statusActive: "Active",
  tabDetails: "Details",
  sectionCustom: "Custom Fields",
  phone: "Phone",
  email: "Email",
  gstin: "GSTIN",
  creditDays: "Credit Days",
  tags: "Tags",
  notes: "Notes",
  notesInternal: "internal",
  addressLine1: "Address Line 1",
  addressLine2: "Address Line 2",
  area: "Area / Locality",
  areaPlaceholder: "Indiranagar",
  city: "City",
  state: "State",
};

/** Their columns in an import, an export and the bulk grids. */
export const partyColumns = {
  colPhone: "Phone",
  colEmail: "Email",
  colCompany: "Company",
  colGstin: "GSTIN",
  colAddress1: "Address Line 1",
  colAddress2: "Address Line 2",
  colArea: "Area / Locality",
  colCity: "City",
  colState: "State",
  colPincode: "Pincode",
  colTags: "Tags",
  colNotes: "Notes",
};
