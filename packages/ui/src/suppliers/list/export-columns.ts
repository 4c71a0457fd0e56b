/*
 * Builds the column definitions for exporting suppliers, pairing a translated heading with a way
 * to read the value from a supplier. Plain fields go through plainColumn and yes-or-no fields
 * through yesNoColumn, while coded fields are first turned into their translated label. The list
 * is built anew on each call, so the words are looked up at that time.
 */
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ExportColumnDef, plainColumn, yesNoColumn } from "#ui/kit/list/list-export.ts";
import {
  SUPPLIER_ACCOUNT_TYPE_LABELS,
  SUPPLIER_CATEGORY_LABELS,
  SUPPLIER_PAYMENT_MODE_LABELS,
  SUPPLIER_TDS_SECTION_LABELS,
} from "../labels.ts";

/**
 * Columns marked required (code, name, phone and status) carry no field name; the others name the
 * supplier field they are drawn from. Keep to one or the other when adding a column.
 */
export function supplierExportColumns(): ExportColumnDef<SupplierResponse>[] {
  // The headings share the import wording, so changing a "suppliers.import" text changes the
  // export heading too.
  const word = (name: string) => translate(`suppliers.import.${name}`);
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
      // A null category passes through "&&" as null, so the label table is never indexed with it.
      value: ({ category }) => category && translate(SUPPLIER_CATEGORY_LABELS[category]),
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
      // Renamed to type while destructuring; a missing account type stays empty and is not looked
      // up.
      value: ({ accountType: type }) => type && translate(SUPPLIER_ACCOUNT_TYPE_LABELS[type]),
      field: "accountType",
    },
    plainColumn(word("colIfsc"), "ifscCode"),
    plainColumn(word("colBranch"), "branchName"),
    plainColumn(word("colUpi"), "upiId"),
    plainColumn(word("colCreditDays"), "creditDays", "int"),
    {
      header: word("colPaymentMode"),
      // Gives the label of the payment mode, not its stored code; null stays null.
      value: ({ defaultPaymentMode: mode }) => mode && translate(SUPPLIER_PAYMENT_MODE_LABELS[mode]),
      field: "defaultPaymentMode",
    },
    plainColumn(word("colMinOrder"), "minimumOrderValue", "money"),
    {
      header: word("colTdsSection"),
      // Gives the label of the section, and null where the supplier has none.
      value: ({ tdsSection: section }) => section && translate(SUPPLIER_TDS_SECTION_LABELS[section]),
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
    { header: translate("suppliers.filter.status"), value: ({ status }) => status, required: true },
  ];
}
