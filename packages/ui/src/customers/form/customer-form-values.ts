import type { CreateCustomer, CustomerResponse } from "#shared/commerce/customers.ts";
import type { BillPaymentMode } from "#shared/commerce/fields.ts";
import { BILL_PAYMENT_MODES } from "#shared/commerce/fields.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";

/** What the form holds, as typed. */
export interface CustomerFormValues {
  name: string;
  phone: string;
  email: string;
  companyName: string;
  gstin: string;
  defaultPriceTierId: string;
  defaultPaymentMode: string;
  addressLine1: string;
  addressLine2: string;
  area: string;
  city: string;
  state: string;
  pincode: string;
  openingBalance: string;
  creditLimit: string;
  notes: string;
  tags: string[];
}

export const CUSTOMER_FORM_DEFAULTS: CustomerFormValues = {
  name: "",
  phone: "",
  email: "",
  companyName: "",
  gstin: "",
  defaultPriceTierId: "",
  defaultPaymentMode: "",
  addressLine1: "",
  addressLine2: "",
  area: "",
  city: "",
  state: "",
  pincode: "",
  openingBalance: "",
  creditLimit: "",
  notes: "",
  tags: [],
};

export const customerFormValues = (customer: CustomerResponse): CustomerFormValues => ({
  name: customer.name,
  phone: customer.phone ?? "",
  email: customer.email ?? "",
  companyName: customer.companyName ?? "",
  gstin: customer.gstin ?? "",
  defaultPriceTierId: customer.defaultPriceTierId ?? "",
  defaultPaymentMode: customer.defaultPaymentMode ?? "",
  addressLine1: customer.addressLine1 ?? "",
  addressLine2: customer.addressLine2 ?? "",
  area: customer.area ?? "",
  city: customer.city ?? "",
  state: customer.state ?? "",
  pincode: customer.pincode ?? "",
  openingBalance: tidyAmountText(customer.openingBalance),
  creditLimit: tidyAmountText(customer.creditLimit),
  notes: customer.notes ?? "",
  tags: customer.tags.map(({ name }) => name),
});

const textOrNull = (typed: string) => typed.trim() || null;

const paymentMode = (chosen: string): BillPaymentMode | null =>
  BILL_PAYMENT_MODES.find((mode) => mode === chosen) ?? null;

/** Every field goes along, so that one emptied here is emptied in the record. */
export const customerFromForm = (values: CustomerFormValues): CreateCustomer => ({
  name: values.name.trim(),
  phone: values.phone.trim(),
  email: textOrNull(values.email),
  companyName: textOrNull(values.companyName),
  gstin: textOrNull(values.gstin),
  defaultPriceTierId: values.defaultPriceTierId || null,
  defaultPaymentMode: paymentMode(values.defaultPaymentMode),
  addressLine1: textOrNull(values.addressLine1),
  addressLine2: textOrNull(values.addressLine2),
  area: textOrNull(values.area),
  city: textOrNull(values.city),
  state: textOrNull(values.state),
  pincode: textOrNull(values.pincode),
  openingBalance: textOrNull(values.openingBalance),
  creditLimit: textOrNull(values.creditLimit),
  notes: textOrNull(values.notes),
  tags: values.tags,
});
