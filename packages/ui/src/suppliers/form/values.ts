/*
 * Converts between a stored supplier, the texts the form holds and the request that saves it, and
 * checks that request. supplierToFormValues replaces nulls with empty texts or defaults, since
 * inputs need a value; supplierFormToInput trims, drops blank rows and turns emptiness back into
 * null. checkSupplier runs the second conversion first, so its faults speak of what would be sent.
 * It then renumbers faults in rows, because the form still shows the blank ones.
 */
import {
  type CreateSupplier,
  CreateSupplierSchema,
  REQUIRABLE_SUPPLIER_FIELDS,
  SUPPLIER_ACCOUNT_TYPES,
  SUPPLIER_CATEGORIES,
  SUPPLIER_PAYMENT_MODES,
  SUPPLIER_TDS_SECTIONS,
  SUPPLIER_TEXT_FIELDS,
  type SupplierResponse,
  type SupplierStatus,
  UpdateSupplierSchema,
} from "#shared/commerce/suppliers.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { gstinText, pincodeText, webAddress } from "#ui/kit/fields/text-readers.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { partyFaults } from "#ui/parties/faults.ts";
import { textsOf, textsToSend } from "#ui/parties/record-texts.ts";

/** The form has no category, and its contact persons are no single field. */
const SETTABLE_FIELDS = REQUIRABLE_SUPPLIER_FIELDS.filter(
  (field) => field !== "category" && field !== "contactPersons",
);

const WORDS = { phone: "common.phoneInvalid", email: "common.emailInvalid" } as const;

/** What is wrong with a new supplier, or with what was changed of a stored one. */
export function checkSupplier(
  values: SupplierFormValues,
  before: CreateSupplier | undefined,
  rules: FieldRules,
): Record<string, string> {
  // `before` does two jobs: it is handed on for comparison, and its absence makes
  // supplierFormToInput build the request of a new supplier, without a status.
  const request = {
    create: CreateSupplierSchema,
    update: UpdateSupplierSchema,
    before,
    now: supplierFormToInput(values, before !== undefined),
    values: { ...values },
    settable: SETTABLE_FIELDS,
    words: WORDS,
  };
  const faults = Object.entries(partyFaults(request, rules));
  return Object.fromEntries(faults.map(([field, fault]) => [placeInForm(field, values), fault]));
}

/** Empty rows are not sent: the request counts without them. */
function placeInForm(field: string, values: SupplierFormValues): string {
  // "contactPersons.0.firstName" splits into list, row and part. A plain name such as "phone" has
  // no third piece and is returned unchanged.
  const [list, row, part] = field.split(".");
  if (part === undefined || (list !== "contactPersons" && list !== "customFields")) return field;
  // entries() pairs each row with its index before the filter, so the place in the form survives.
  // With a blank row followed by Ravi, `sent` holds only [1, Ravi], and a fault at
  // "contactPersons.0.firstName" moves to "contactPersons.1.firstName". The filter has to match
  // the one in supplierFormToInput, or faults would land on the wrong row.
  const sent = [...values[list].entries()].filter(([, typed]) => isTyped({ ...typed }));
  return `${list}.${sent[Number(row)]?.[0]}.${part}`;
}

type SupplierContactRow = Record<"firstName" | "lastName" | "role" | "contact", string>;
type SupplierCustomFieldRow = Record<"label" | "value", string>;

/**
 * These fields need no treatment of their own: the type, the defaults and both converters take
 * them from this list.
 */
const TEXTS = ["code", ...SUPPLIER_TEXT_FIELDS] as const;

type Text =
  | (typeof TEXTS)[number]
  | "name"
  | "phone"
  | "category"
  | "accountType"
  | "creditDays"
  | "defaultPaymentMode"
  | "minimumOrderValue"
  | "tdsSection"
  | "tdsRate";

/** What the form holds, as typed. */
export interface SupplierFormValues extends Record<Text, string> {
  tags: string[];
  /**
   * Rows carry no primary flag. It is worked out from their order when the request is built.
   */
  contactPersons: SupplierContactRow[];
  customFields: SupplierCustomFieldRow[];
  purchasePriceIncludesGst: boolean;
  tcsApplicable: boolean;
  reverseChargeApplicable: boolean;
  /**
   * Held for a new supplier too, but sent only for an edit.
   */
  status: SupplierStatus;
}

/**
 * The same object serves the defaults and each supplier without contacts, so a row must be
 * replaced and never changed in place.
 */
const BLANK_SUPPLIER_CONTACT: SupplierContactRow = {
  firstName: "",
  lastName: "",
  role: "",
  contact: "",
};

/**
 * The spread stands first so that the later entries win, as "India" does for the country.
 */
export const SUPPLIER_FORM_DEFAULTS: SupplierFormValues = {
  ...textsOf(TEXTS),
  name: "",
  phone: "",
  category: "",
  tags: [],
  contactPersons: [BLANK_SUPPLIER_CONTACT],
  country: "India",
  accountType: "current",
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

/**
 * A stored null in a choice such as accountType turns into the form's default, and that default is
 * then what the form sends. The contact list gets one blank row when it is empty, so that there is
 * something to type into; isTyped drops it again on the way out.
 */
export function supplierToFormValues(supplier: SupplierResponse): SupplierFormValues {
  const { accountType, country, defaultPaymentMode, tdsSection } = SUPPLIER_FORM_DEFAULTS;
  const contacts = supplier.contactPersons.map(({ firstName, lastName, role, contact }) => ({
    firstName,
    lastName: lastName ?? "",
    role: role ?? "",
    contact: contact ?? "",
  }));
  // Credit days are compared with null and not tested for truth, because 0 is a real value and has
  // to show as "0".
  return {
    ...textsOf(TEXTS, supplier),
    name: supplier.name,
    phone: supplier.phone,
    category: supplier.category ?? "",
    tags: supplier.tags,
    contactPersons: contacts.length > 0 ? contacts : [BLANK_SUPPLIER_CONTACT],
    country: supplier.country ?? country,
    accountType: supplier.accountType ?? accountType,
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

/**
 * Looking the text up in the list narrows it to the choice type without a cast. A text that is not
 * in the list, such as an unset category, gives null.
 */
const chosenOf = <Choice extends string>(choices: readonly Choice[], chosen: string): Choice | null =>
  choices.find((choice) => choice === chosen) ?? null;

/** The status of a new supplier is given. */
export function supplierFormToInput(values: SupplierFormValues, isEdit: boolean): CreateSupplier {
  // Filtering comes before the numbering below, so the first row with any text becomes the primary
  // contact even when blank rows precede it.
  const contacts = values.contactPersons.filter(isTyped);
  const { website, gstin, ifscCode, pincode } = values;
  // The four texts with readers of their own override the spread values before textsToSend sees
  // them. Blank credit days are caught first because Number("") is 0, which would turn "not given"
  // into a term of zero days; "15" becomes 15. For the amounts, `|| null` replaces only an empty
  // text, since the string "0" is truthy. When isEdit is false, the last spread adds no status key
  // at all.
  return {
    ...textsToSend(TEXTS, {
      ...values,
      website: webAddress(website),
      gstin: gstinText(gstin),
      ifscCode: gstinText(ifscCode),
      pincode: pincodeText(pincode),
    }),
    name: values.name.trim(),
    phone: values.phone.trim(),
    category: chosenOf(SUPPLIER_CATEGORIES, values.category),
    tags: values.tags,
    contactPersons: contacts.map(({ firstName, ...others }, index) => ({
      isPrimary: index === 0,
      firstName: firstName.trim(),
      ...textsToSend(["lastName", "role", "contact"], others),
    })),
    accountType: chosenOf(SUPPLIER_ACCOUNT_TYPES, values.accountType),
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
      .map(({ label, value }) => ({ label: label.trim(), value: value.trim() || null })),
    ...(isEdit && { status: values.status }),
  };
}
