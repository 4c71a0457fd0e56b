/*
 * Labels and help lines for the customer form, built by merging the shared address and notes texts
 * with those that only customers need. An f_ key is the label and its _desc twin the help line.
 */
import { partyFields } from "./party-fields.ts";

/**
 * Keys after the spread would replace shared ones of the same name; none do here, so a change in
 * partyFields shows up unaltered.
 */
export const customerFieldsSettings = {
  title: "Customer Fields",
  ...partyFields,
  f_priceTier: "Price tier",
  f_priceTier_desc: "The rate list that their bills start with",
  f_paymentMode: "Payment mode",
  f_paymentMode_desc: "How they usually pay",
  f_email: "Email",
  f_email_desc: "Where invoices and statements are sent",
  f_companyName: "Company name",
  f_companyName_desc: "For business buyers",
  f_gstin: "GSTIN",
  f_gstin_desc: "Prints on the invoice, so that the buyer can claim credit",
  f_creditLimit: "Credit limit",
  f_creditLimit_desc: "The most that they may owe",
  f_openingBalance: "Opening balance",
  f_openingBalance_desc: "What they owed before you started using {appName}",
  f_tags: "Tags",
  f_tags_desc: "Your own labels, to find and group customers",
};
