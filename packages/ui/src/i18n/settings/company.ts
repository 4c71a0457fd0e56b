/**
 * Validation messages, tax hints and section names of the business profile. An empty phone is
 * accepted, and an empty GST start date means that GST applies to all bills.
 */
export const companySettings = {
  businessNameRequired: "Business name is required",
  primaryPhoneInvalid: "Enter a 10-digit mobile number, or leave it empty",
  gstFromDesc: "Bills before this date carry no GST. Empty means all bills.",
  compositionRateDesc: "Tax on turnover, paid quarterly. 1% for most traders.",
  profile: "Business profile",
  gstTax: "GST & Tax",
  address: "Address",
  msme: "MSME",
};
