/**
 * Labels and hints for the optional, custom and line fields of bills and estimates. An f_ key
 * holds a field's label and the same key with _desc its help line; here only the notes field has
 * one, since it alone is required on one page.
 */
export const billFieldsSettings = {
  f_notes_desc: "A note at the foot of the invoice. Required on the invoice page only",
  f_ewayBillNumber: "E-way bill no.",
  f_transporterName: "Transporter",
  f_vehicleNumber: "Vehicle no.",
  f_lrNumber: "LR no.",
  f_notes: "Notes",
  f_terms: "Terms & conditions",
  optionalFieldsHint: "Used on bills and estimates.",
  customFieldsHint:
    "Your own fields: route, beat, order taker. They show in the invoice's details, in POS and Quick POS under Additional details, and can be placed on your print template.",
  lineFieldsTitle: "Line fields",
};
