/** What the forms of customers, suppliers and salespeople all ask for. */
export const partyFields = {
  f_addressLine1: "Address line 1",
  f_addressLine1_desc: "Door number and street",
  f_addressLine2: "Address line 2",
  f_addressLine2_desc: "Building or landmark",
  f_area: "Area",
  f_area_desc: "Locality within the city",
  f_city: "City",
  f_city_desc: "City or town",
  f_state: "State",
  f_state_desc: "Decides whether their bills carry IGST",
  f_pincode: "PIN code",
  f_pincode_desc: "Six digits",
  f_notes: "Notes",
  f_notes_desc: "Seen by staff only",
};
