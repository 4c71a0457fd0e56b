/*
 * Describes the supplier list as one record, SUPPLIERS: its columns, filter panel, filters, sorts
 * and export file. The parts shared with other party lists come from partyListKind and
 * companyColumn, and the supplier's own are added here. The record is built when the module loads,
 * so labels in it are translated then, whereas the cell, look and badge functions take a supplier
 * and run later. The export columns are handed over as a function and are translated when that is
 * called.
 */
import type {
  ListSuppliersQuery,
  SupplierCategory,
  SupplierResponse,
  SupplierWithPayablesResponse,
} from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { type ExportColumnDef, plainColumn, yesNoColumn } from "#ui/kit/list/list-export.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";
import {
  BALANCE_TONE_CLASSES,
  formatBalance,
  formatRupeesRounded,
  isZeroAmount,
} from "#ui/lib/money-format.ts";
import { listOf } from "#ui/lists/record-list.tsx";
import { companyColumn, partyListKind } from "#ui/parties/list-kind.tsx";

/**
 * Must stand above SUPPLIERS, as must category below: both are used while that constant is being
 * built, and a const cannot be read before its own line has run. The value "all" is what the query
 * builder takes as no restriction.
 */
const ALL = { value: "all", label: translate("words.all") } as const;
/**
 * The translation key is made from the category code, so a new code needs a text under
 * "suppliers.category" with exactly the same spelling.
 */
const category = (value: SupplierCategory) => translate(`suppliers.category.${value}`);

/** Everyone whom the shop buys from. */
export const SUPPLIERS = listOf<SupplierWithPayablesResponse, ListSuppliersQuery>()({
  ...partyListKind<SupplierWithPayablesResponse>("suppliers", {
    // Gives false for a supplier that is not inactive, which React draws as nothing.
    badge: ({ status }) =>
      status === "inactive" && <ToneBadge>{translate("suppliers.form.statusInactive")}</ToneBadge>,
  }),
  columns: {
    company: companyColumn(translate("words.companyGstin")),
    payable: {
      label: translate("suppliers.list.colPayable"),
      width: 90,
      isAmount: true,
      // Colours the cell by the tone that formatBalance finds for the payable; the text itself
      // comes from cell below.
      look: ({ payable }) => classList("font-medium", BALANCE_TONE_CLASSES[formatBalance(payable).tone]),
      // A zero payable reads as a dash, so the amounts still owed stand out in the column.
      cell: ({ payable }) => (isZeroAmount(payable) ? "-" : formatRupeesRounded(payable)),
    },
    lastPurchase: {
      label: translate("words.lastPurchase"),
      width: 96,
      isAmount: true,
      // The date is the main line and the amount a smaller one under it. The amount is left out
      // when there is no date or when it is null, but an amount of zero is kept because the test
      // is against null and not for truth.
      cell: ({ lastPurchaseDate, lastPurchaseAmount }) => (
        <>
          <div>{formatCellDate(lastPurchaseDate)}</div>
          {lastPurchaseDate && lastPurchaseAmount !== null && (
            <div className="text-label text-ink-3">{formatRupeesRounded(lastPurchaseAmount)}</div>
          )}
        </>
      ),
    },
    category: {
      label: translate("words.category"),
      width: 110,
      // A null category is shown as "other", so the badge is not left blank.
      cell: (supplier) => (
        <span className="badge badge-neutral">{category(supplier.category ?? "other")}</span>
      ),
    },
  },
  filterPanel: {
    title: translate("suppliers.filter.title"),
    applyLabel: translate("suppliers.filter.apply"),
    buttonGuide: "suppliers.supplier-list.filter",
    firstRow: "status",
    keepsOnClose: true,
  },
  filters: {
    status: {
      label: translate("words.status"),
      options: [
        ALL,
        { value: "active", label: translate("words.active"), dot: "var(--success-ink)" },
        { value: "inactive", label: translate("words.inactive"), dot: "var(--ink-3)" },
      ],
    },
    category: {
      label: translate("words.category"),
      options: [
        ALL,
        { value: "fmcg", label: category("fmcg") },
        { value: "food_beverage", label: category("food_beverage") },
        { value: "personal_care", label: category("personal_care") },
        { value: "healthcare", label: category("healthcare") },
      ],
    },
    terms: {
      label: translate("suppliers.form.sectionPayment"),
      isPending: true,
      options: [
        ALL,
        { value: "cod", label: translate("suppliers.filter.termsCod"), inert: true },
        { value: "7", label: translate("suppliers.filter.terms7"), inert: true },
        { value: "15", label: translate("suppliers.filter.terms15"), inert: true },
        { value: "30", label: translate("suppliers.filter.terms30"), inert: true },
        { value: "45", label: translate("suppliers.filter.terms45"), inert: true },
      ],
    },
  },
  // Those on "name" beside the first are still to come.
  sorts: [
    { field: "name", labelKey: "words.name", triggerLabelKey: "words.name" },
    { key: "payable", field: "name", labelKey: "suppliers.sort.payable", inert: true },
    { key: "lastPurchase", field: "name", labelKey: "words.lastPurchase", inert: true },
    { key: "totalSpend", field: "name", labelKey: "customers.sort.totalSpend", inert: true },
    { field: "recent", labelKey: "words.dateAdded", triggerLabelKey: "words.dateAdded" },
  ],
  file: { name: "suppliers", right: "reports.export", isOfWholeShop: true, columns: supplierExportColumns },
});

/**
 * SUPPLIERS refers to this function above its declaration, while the module is still loading. That
 * works because function declarations are hoisted; as a const arrow function down here it would
 * throw a ReferenceError on load.
 */
function supplierExportColumns(): ExportColumnDef<SupplierResponse>[] {
  // Headings come from the import wording. The name is joined to the prefix as a plain string, so
  // the compiler does not catch a misspelt one at the call.
  const word = (name: string) => translate(`suppliers.import.${name}`);
  // The four required columns (code, name, phone and status) have no field name, and the rest name
  // the supplier field behind them. The third argument of plainColumn gives the kind of a number:
  // "int" for credit days, "money" for the minimum order, "percent" for the TDS rate.
  return [
    { header: word("colCode"), value: ({ code }) => code, required: true },
    { header: word("colName"), value: ({ name }) => name, required: true },
    { header: word("colPhone"), value: ({ phone }) => phone, required: true },
    plainColumn(word("colCompany"), "companyName"),
    plainColumn(word("colEmail"), "email"),
    plainColumn(word("colWebsite"), "website"),
    plainColumn(word("colGstin"), "gstin"),
    {
      header: word("colCategory"),
      // The "&&" hands a null category on as null; without it the key would end in the word
      // "null".
      value: ({ category }) => category && translate(`suppliers.category.${category}`),
      field: "category",
    },
    { header: word("colTags"), value: ({ tags }) => tags.join(", "), field: "tags" },
    plainColumn(word("colAddress1"), "addressLine1"),
    plainColumn(word("colAddress2"), "addressLine2"),
    plainColumn(word("colArea"), "area"),
    plainColumn(word("colCity"), "city"),
    plainColumn(word("colState"), "state"),
    plainColumn(word("colPincode"), "pincode"),
    plainColumn(word("colCountry"), "country"),
    plainColumn(word("colBankName"), "bankName"),
    plainColumn(word("colAccountHolder"), "accountHolderName"),
    plainColumn(word("colAccountNumber"), "accountNumber"),
    {
      header: word("colAccountType"),
      // The label is found by joining the account type's code to the prefix, so a new code needs
      // its own text.
      value: ({ accountType: type }) => type && translate(`suppliers.accountType.${type}`),
      field: "accountType",
    },
    plainColumn(word("colIfsc"), "ifscCode"),
    plainColumn(word("colBranch"), "branchName"),
    plainColumn(word("colUpi"), "upiId"),
    plainColumn(word("colCreditDays"), "creditDays", "int"),
    {
      header: word("colPaymentMode"),
      // Exports the translated mode, not the stored code, and leaves a missing mode null.
      value: ({ defaultPaymentMode: mode }) => mode && translate(`suppliers.paymentMode.${mode}`),
      field: "defaultPaymentMode",
    },
    plainColumn(word("colMinOrder"), "minimumOrderValue", "money"),
    {
      header: word("colTdsSection"),
      // Works as the account type above: the code becomes part of the translation key, and null is
      // passed on.
      value: ({ tdsSection: section }) => section && translate(`suppliers.tdsSection.${section}`),
      field: "tdsSection",
    },
    plainColumn(word("colTdsRate"), "tdsRate", "percent"),
    yesNoColumn(
      word("colGstIncluded"),
      (supplier) => supplier.purchasePriceIncludesGst,
      "purchasePriceIncludesGst",
    ),
    yesNoColumn(word("colTcs"), (supplier) => supplier.tcsApplicable, "tcsApplicable"),
    yesNoColumn(
      word("colReverseCharge"),
      (supplier) => supplier.reverseChargeApplicable,
      "reverseChargeApplicable",
    ),
    plainColumn(word("colNotes"), "notes"),
    { header: translate("words.status"), value: ({ status }) => status, required: true },
  ];
}
