/*
 * Describes customers to the shared bulk grids: which columns they have, which of them must be
 * filled, and where the grid leads back to. The column list goes whole into the descriptor, which
 * serves adding, importing and editing alike. What editing must not offer is kept apart as an
 * exclusion list, so both uses share one set of columns.
 */
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { type BulkGridColumn, type BulkGridDescriptor, STATE_COLUMN } from "../columns.ts";

/**
 * Spread first in each column, so that a column such as the name can still put its own guide in
 * place of this one.
 */
const cell = { guide: "customers.import.field-cell" };
/**
 * `as const` keeps `kind` the literal "text"; widened to string, it would not fit the column's
 * `kind`.
 */
const text = { ...cell, kind: "text" } as const;

/** The labels are also the headings by which a spreadsheet's columns are recognised. */
export const CUSTOMER_GRID_COLUMNS: readonly BulkGridColumn[] = [
  {
    ...text,
    key: "name",
    labelKey: "customers.import.colName",
    width: 200,
    guide: "customers.import.name-input",
  },
  { ...cell, key: "phone", labelKey: "words.phone", kind: "phone", width: 130 },
  { ...text, key: "email", labelKey: "words.email", width: 180 },
  { ...text, key: "companyName", labelKey: "customers.import.colCompany", width: 180 },
  { ...text, key: "gstin", labelKey: "customers.import.colGstin", width: 150 },
  { ...text, key: "defaultPriceTierName", labelKey: "customers.viewModal.priceTier", width: 130 },
  { ...text, key: "addressLine1", labelKey: "customers.import.colAddress1", width: 180 },
  { ...text, key: "addressLine2", labelKey: "customers.import.colAddress2", width: 160 },
  { ...text, key: "area", labelKey: "customers.import.colArea", width: 150 },
  { ...text, key: "city", labelKey: "customers.import.colCity", width: 120 },
  { ...cell, ...STATE_COLUMN, labelKey: "customers.import.colState" },
  { ...text, key: "pincode", labelKey: "customers.import.colPincode", width: 110 },
  { ...text, key: "tags", labelKey: "customers.import.colTags", width: 150 },
  { ...cell, key: "creditLimit", labelKey: "customers.form.creditLimit", kind: "money", width: 120 },
  {
    ...cell,
    key: "openingBalance",
    labelKey: "customers.form.openingBalance",
    kind: "money",
    width: 140,
  },
  { ...text, key: "notes", labelKey: "words.notes", width: 180 },
];

/**
 * Without the name: the grid always treats that as the identity column, apart from those that can
 * be chosen.
 */
export const CUSTOMER_BULK_DEFAULT_COLUMNS = ["phone", "email", "companyName", "city"];
/** An opening balance is given once, when the customer is made. */
export const CUSTOMER_BULK_EDIT_EXCLUDED_COLUMNS = ["openingBalance"];

/**
 * No column here is a `reference`: price tier and tags are typed as plain names, so there is
 * nothing for `autoCreatableReferences` to hold.
 */
export const customerImportDescriptor: BulkGridDescriptor = {
  entity: "customers",
  columns: CUSTOMER_GRID_COLUMNS,
  identityKey: "name",
  requiredKeys: ["phone"],
  guidePrefix: "customers.import",
  autoCreatableReferences: new Set(),
  templateFileName: "tobrenk-customers-template.xlsx",
  importTitleKey: "customers.import.title",
  identityPlaceholderKey: "customers.import.namePlaceholder",
  rowNounOneKey: "words.customerOne",
  rowNounManyKey: "words.customerMany",
  backKey: "words.customers",
  backRoute: CUSTOMER_PATHS.list,
  bulkEdit: {
    route: CUSTOMER_PATHS.bulkEdit,
    handedAs: "customerIds",
    excluded: CUSTOMER_BULK_EDIT_EXCLUDED_COLUMNS,
  },
};
