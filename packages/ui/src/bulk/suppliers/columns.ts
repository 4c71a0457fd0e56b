/*
 * Describes suppliers to the shared grid as plain data: the columns, the choice of them for bulk
 * editing, and a descriptor that ties these to texts and routes. Most columns spread a small base
 * for their kind and add key, label and width. The key is the link to the rest: it names the cell
 * in a row's values, and `rows.ts` treats some keys in their own way, such as `gstin`, `pincode`,
 * `website` and `tags`. Renaming one here without changing it there would lose that treatment.
 */
import {
  SUPPLIER_ACCOUNT_TYPES,
  SUPPLIER_CATEGORIES,
  SUPPLIER_PAYMENT_MODES,
  SUPPLIER_TDS_SECTIONS,
} from "#shared/commerce/suppliers.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { type BulkGridColumn, type BulkGridDescriptor, STATE_COLUMN } from "../columns.ts";

/**
 * Spread before a column's own fields, so that a column can put its own guide over this one, as
 * `name` does.
 */
const cell = { guide: "suppliers.import.field-cell" };
/**
 * `as const` keeps the kind as the literal "text"; otherwise its type would widen to any string.
 */
const text = { ...cell, kind: "text" } as const;
/**
 * The cell of a flag is text like the others, and an emptied one doesn't mean "unknown": an edited
 * supplier sends it as false.
 */
const flag = { ...cell, kind: "boolean" } as const;
/**
 * Makes the shared part of a select column from a fixed list. A value serves twice, as the
 * option's value and as the end of its label key: `fmcg` among the categories is labelled by
 * `suppliers.category.fmcg`. `labelOf` has to return a `TextKey`, so a value added to a list needs
 * its text in the catalogue as well.
 */
const choiceOf = <Value extends string>(values: readonly Value[], labelOf: (value: Value) => TextKey) =>
  ({
    ...cell,
    kind: "select",
    options: values.map((value) => ({ value, labelKey: labelOf(value) })),
  }) as const;

/** The labels are also the headings by which a spreadsheet's columns are recognised. */
export const SUPPLIER_GRID_COLUMNS: readonly BulkGridColumn[] = [
  {
    ...text,
    key: "name",
    labelKey: "suppliers.import.colName",
    width: 200,
    guide: "suppliers.import.name-input",
  },
  { ...text, key: "code", labelKey: "suppliers.import.colCode", width: 120 },
  { ...cell, kind: "phone", key: "phone", labelKey: "suppliers.import.colPhone", width: 130 },
  { ...text, key: "email", labelKey: "suppliers.import.colEmail", width: 180 },
  { ...text, key: "website", labelKey: "suppliers.import.colWebsite", width: 170 },
  { ...text, key: "companyName", labelKey: "suppliers.import.colCompany", width: 180 },
  { ...text, key: "gstin", labelKey: "suppliers.import.colGstin", width: 150 },
  {
    ...choiceOf(SUPPLIER_CATEGORIES, (value) => `suppliers.category.${value}`),
    key: "category",
    labelKey: "suppliers.import.colCategory",
    width: 140,
  },
  { ...text, key: "tags", labelKey: "suppliers.import.colTags", width: 150 },
  { ...text, key: "addressLine1", labelKey: "suppliers.import.colAddress1", width: 180 },
  { ...text, key: "addressLine2", labelKey: "suppliers.import.colAddress2", width: 160 },
  { ...text, key: "area", labelKey: "suppliers.import.colArea", width: 150 },
  { ...text, key: "city", labelKey: "suppliers.import.colCity", width: 120 },
  { ...cell, ...STATE_COLUMN, labelKey: "suppliers.import.colState" },
  { ...text, key: "pincode", labelKey: "suppliers.import.colPincode", width: 110 },
  { ...text, key: "country", labelKey: "suppliers.import.colCountry", width: 120 },
  { ...text, key: "notes", labelKey: "suppliers.import.colNotes", width: 180 },
  { ...text, key: "bankName", labelKey: "suppliers.import.colBankName", width: 150 },
  { ...text, key: "accountHolderName", labelKey: "suppliers.import.colAccountHolder", width: 170 },
  { ...text, key: "accountNumber", labelKey: "suppliers.import.colAccountNumber", width: 160 },
  {
    ...choiceOf(SUPPLIER_ACCOUNT_TYPES, (value) => `suppliers.accountType.${value}`),
    key: "accountType",
    labelKey: "suppliers.import.colAccountType",
    width: 130,
  },
  { ...text, key: "ifscCode", labelKey: "suppliers.import.colIfsc", width: 130 },
  { ...text, key: "branchName", labelKey: "suppliers.import.colBranch", width: 150 },
  { ...text, key: "upiId", labelKey: "suppliers.import.colUpi", width: 150 },
  { ...cell, kind: "qty", key: "creditDays", labelKey: "suppliers.import.colCreditDays", width: 110 },
  {
    ...choiceOf(SUPPLIER_PAYMENT_MODES, (value) => `suppliers.paymentMode.${value}`),
    key: "defaultPaymentMode",
    labelKey: "suppliers.import.colPaymentMode",
    width: 140,
  },
  { ...cell, kind: "money", key: "minimumOrderValue", labelKey: "suppliers.import.colMinOrder", width: 130 },
  {
    ...choiceOf(SUPPLIER_TDS_SECTIONS, (value) => `suppliers.tdsSection.${value}`),
    key: "tdsSection",
    labelKey: "suppliers.import.colTdsSection",
    width: 130,
  },
  { ...cell, kind: "qty", key: "tdsRate", labelKey: "suppliers.import.colTdsRate", width: 110 },
  { ...flag, key: "tcsApplicable", labelKey: "suppliers.import.colTcs", width: 90 },
  { ...flag, key: "reverseChargeApplicable", labelKey: "suppliers.import.colReverseCharge", width: 130 },
  { ...flag, key: "purchasePriceIncludesGst", labelKey: "suppliers.import.colGstIncluded", width: 130 },
];

/**
 * Keys of the columns above, to be kept in step with them. `name` isn't listed, being the
 * descriptor's `identityKey`, while the required `phone` is.
 */
export const SUPPLIER_BULK_DEFAULT_COLUMNS = ["phone", "email", "companyName", "gstin", "city"];
/**
 * Concerns bulk editing alone: `code` remains in the columns that the import descriptor holds.
 */
export const SUPPLIER_BULK_EDIT_EXCLUDED_COLUMNS = ["code"];

/**
 * `identityKey` and `requiredKeys` have to be keys of the columns. With these, `bulkRowState`
 * calls a row valid once name and phone are filled and no issue is left; a name alone makes it
 * partial. The set of `autoCreatableReferences` is empty, as the select columns above take their
 * options from fixed lists.
 */
export const supplierImportDescriptor: BulkGridDescriptor = {
  entity: "suppliers",
  columns: SUPPLIER_GRID_COLUMNS,
  identityKey: "name",
  requiredKeys: ["phone"],
  guidePrefix: "suppliers.import",
  autoCreatableReferences: new Set(),
  templateFileName: "tobrenk-suppliers-template.xlsx",
  importTitleKey: "suppliers.import.title",
  identityPlaceholderKey: "suppliers.import.namePlaceholder",
  rowNounOneKey: "words.supplierOne",
  rowNounManyKey: "words.supplierMany",
  backKey: "suppliers.import.back",
  backRoute: SUPPLIER_ROUTES.list,
  bulkEdit: {
    route: SUPPLIER_ROUTES.bulkEdit,
    handedAs: "supplierIds",
    excluded: SUPPLIER_BULK_EDIT_EXCLUDED_COLUMNS,
  },
};
