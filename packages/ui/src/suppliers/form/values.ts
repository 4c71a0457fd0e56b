import type { CreateSupplier, SupplierResponse, SupplierStatus } from "#shared/commerce/suppliers.ts";
import {
  SUPPLIER_ACCOUNT_TYPES,
  SUPPLIER_CATEGORIES,
  SUPPLIER_PAYMENT_MODES,
  SUPPLIER_TDS_SECTIONS,
} from "#shared/commerce/suppliers.ts";
import { webAddress } from "#ui/kit/fields/typed.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";

export type SupplierContactRow = Record<"firstName" | "lastName" | "role" | "contact", string>;
export type SupplierCustomFieldRow = Record<"label" | "value", string>;

/** Everything that the form holds as one text. */
type SupplierTexts = Record<
  | "name"
  | "code"
  | "phone"
  | "email"
  | "website"
  | "companyName"
  | "gstin"
  | "category"
  | "notes"
  | "addressLine1"
  | "addressLine2"
  | "area"
  | "city"
  | "state"
  | "pincode"
  | "country"
  | "bankName"
  | "accountHolderName"
  | "accountNumber"
  | "accountType"
  | "ifscCode"
  | "branchName"
  | "upiId"
  | "creditDays"
  | "defaultPaymentMode"
  | "minimumOrderValue"
  | "tdsSection"
  | "tdsRate",
  string
>;

/** What the form holds, as typed. */
export interface SupplierFormValues extends SupplierTexts {
  tags: string[];
  contactPersons: SupplierContactRow[];
  customFields: SupplierCustomFieldRow[];
  purchasePriceIncludesGst: boolean;
  tcsApplicable: boolean;
  reverseChargeApplicable: boolean;
  status: SupplierStatus;
}

export const BLANK_SUPPLIER_CONTACT: SupplierContactRow = {
  firstName: "",
  lastName: "",
  role: "",
  contact: "",
};

export const SUPPLIER_FORM_DEFAULTS: SupplierFormValues = {
  name: "",
  code: "",
  phone: "",
  email: "",
  website: "",
  companyName: "",
  gstin: "",
  category: "",
  tags: [],
  notes: "",
  contactPersons: [BLANK_SUPPLIER_CONTACT],
  addressLine1: "",
  addressLine2: "",
  area: "",
  city: "",
  state: "",
  pincode: "",
  country: "India",
  bankName: "",
  accountHolderName: "",
  accountNumber: "",
  accountType: "current",
  ifscCode: "",
  branchName: "",
  upiId: "",
  creditDays: "",
  defaultPaymentMode: "neft",
  purchasePriceIncludesGst: false,
  minimumOrderValue: "",
  tdsSection: "not_applicable",
  tdsRate: "",
  tcsApplicable: false,
  reverseChargeApplicable: false,
  customFields: [],
  status: "active",
};

export function supplierToFormValues(supplier: SupplierResponse): SupplierFormValues {
  const { accountType, country, defaultPaymentMode, tdsSection } = SUPPLIER_FORM_DEFAULTS;
  const contacts = supplier.contactPersons.map(({ firstName, lastName, role, contact }) => ({
    firstName,
    lastName: lastName ?? "",
    role: role ?? "",
    contact: contact ?? "",
  }));
  return {
    name: supplier.name,
    code: supplier.code,
    phone: supplier.phone,
    email: supplier.email ?? "",
    website: supplier.website ?? "",
    companyName: supplier.companyName ?? "",
    gstin: supplier.gstin ?? "",
    category: supplier.category ?? "",
    tags: supplier.tags,
    notes: supplier.notes ?? "",
    contactPersons: contacts.length > 0 ? contacts : [BLANK_SUPPLIER_CONTACT],
    addressLine1: supplier.addressLine1 ?? "",
    addressLine2: supplier.addressLine2 ?? "",
    area: supplier.area ?? "",
    city: supplier.city ?? "",
    state: supplier.state ?? "",
    pincode: supplier.pincode ?? "",
    country: supplier.country ?? country,
    bankName: supplier.bankName ?? "",
    accountHolderName: supplier.accountHolderName ?? "",
    accountNumber: supplier.accountNumber ?? "",
    accountType: supplier.accountType ?? accountType,
    ifscCode: supplier.ifscCode ?? "",
    branchName: supplier.branchName ?? "",
    upiId: supplier.upiId ?? "",
    creditDays: supplier.creditDays === null ? "" : String(supplier.creditDays),
    defaultPaymentMode: supplier.defaultPaymentMode ?? defaultPaymentMode,
    purchasePriceIncludesGst: supplier.purchasePriceIncludesGst,
    minimumOrderValue: tidyAmountText(supplier.minimumOrderValue),
    tdsSection: supplier.tdsSection ?? tdsSection,
    tdsRate: tidyAmountText(supplier.tdsRate),
    tcsApplicable: supplier.tcsApplicable,
    reverseChargeApplicable: supplier.reverseChargeApplicable,
    customFields: supplier.customFields.map(({ label, value }) => ({ label, value: value ?? "" })),
    status: supplier.status,
  };
}

/** A row in which nothing was typed is no row. */
export const isTyped = (row: Readonly<Record<string, string>>) =>
  Object.values(row).some((typed) => typed.trim() !== "");

const trimOrNull = (typed: string) => typed.trim() || null;

const chosenOf = <Choice extends string>(choices: readonly Choice[], chosen: string): Choice | null =>
  choices.find((choice) => choice === chosen) ?? null;

/** Every field goes along, so that one emptied here is emptied in the record; the status of a new one is given. */
export function supplierFormToInput(values: SupplierFormValues, isEdit: boolean): CreateSupplier {
  const contacts = values.contactPersons.filter(isTyped);
  return {
    name: values.name.trim(),
    code: trimOrNull(values.code),
    phone: values.phone.trim(),
    email: trimOrNull(values.email),
    website: trimOrNull(webAddress(values.website)),
    companyName: trimOrNull(values.companyName),
    gstin: trimOrNull(values.gstin.toUpperCase()),
    category: chosenOf(SUPPLIER_CATEGORIES, values.category),
    tags: values.tags,
    notes: trimOrNull(values.notes),
    contactPersons: contacts.map(({ firstName, lastName, role, contact }, index) => ({
      isPrimary: index === 0,
      firstName: firstName.trim(),
      lastName: trimOrNull(lastName),
      role: trimOrNull(role),
      contact: trimOrNull(contact),
    })),
    addressLine1: trimOrNull(values.addressLine1),
    addressLine2: trimOrNull(values.addressLine2),
    area: trimOrNull(values.area),
    city: trimOrNull(values.city),
    state: trimOrNull(values.state),
    pincode: trimOrNull(values.pincode),
    country: trimOrNull(values.country),
    bankName: trimOrNull(values.bankName),
    accountHolderName: trimOrNull(values.accountHolderName),
    accountNumber: trimOrNull(values.accountNumber),
    accountType: chosenOf(SUPPLIER_ACCOUNT_TYPES, values.accountType),
    ifscCode: trimOrNull(values.ifscCode),
    branchName: trimOrNull(values.branchName),
    upiId: trimOrNull(values.upiId),
    creditDays: values.creditDays.trim() === "" ? null : Number(values.creditDays),
    defaultPaymentMode: chosenOf(SUPPLIER_PAYMENT_MODES, values.defaultPaymentMode),
    purchasePriceIncludesGst: values.purchasePriceIncludesGst,
    minimumOrderValue: tidyAmountText(values.minimumOrderValue) || null,
    tdsSection: chosenOf(SUPPLIER_TDS_SECTIONS, values.tdsSection),
    tdsRate: tidyAmountText(values.tdsRate) || null,
    tcsApplicable: values.tcsApplicable,
    reverseChargeApplicable: values.reverseChargeApplicable,
    customFields: values.customFields
      .filter(isTyped)
      .map(({ label, value }) => ({ label: label.trim(), value: trimOrNull(value) })),
    ...(isEdit && { status: values.status }),
  };
}
