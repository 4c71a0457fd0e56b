/*
 * Labels and help lines for the salesperson form, made from the shared party texts plus a few of
 * its own.
 */
import { partyFields } from "./party-fields.ts";

/**
 * f_state_desc must stay below the spread, or the shared line about IGST on bills would win.
 */
export const salespersonFieldsSettings = {
  title: "Salesperson Fields",
  ...partyFields,
  f_email: "Email",
  f_email_desc: "For statements of commission",
  f_joiningDate: "Joining date",
  f_joiningDate_desc: "Their first day in the shop",
  f_state_desc: "State or union territory",
};
