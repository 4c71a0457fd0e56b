import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ExportColumnDef, yesNoColumn } from "#ui/kit/list/list-export.ts";
import {
  SUPPLIER_ACCOUNT_TYPE_LABELS,
  SUPPLIER_CATEGORY_LABELS,
  SUPPLIER_PAYMENT_MODE_LABELS,
  SUPPLIER_TDS_SECTION_LABELS,
} from "../labels.ts";

type Column = ExportColumnDef<SupplierResponse>;

/** The form's fields that are exported as they are. */
type PlainField = {
  [Field in keyof SupplierResponse]-?: SupplierResponse[Field] extends string | number | null ? Field : never;
}[keyof SupplierResponse];

const plain = (header: string, field: PlainField, type?: Column["type"]): Column => ({
  header,
  value: (supplier) => supplier[field],
  type,
  field,
});

export function supplierExportColumns(): Column[] {
  const word = (name: string) => translate(`suppliers.import.${name}`);
  return [
    { header: word("colCode"), value: ({ code }) => code, required: true },
    { header: word("colName"), value: ({ name }) => name, required: true },
    { header: word("colPhone"), value: ({ phone }) => phone, required: true },
    plain(word("colCompany"), "companyName"),
    plain(word("colEmail"), "email"),
    plain(word("colWebsite"), "website"),
    plain(word("colGstin"), "gstin"),
    {
      header: word("colCategory"),
      value: ({ category }) => category && translate(SUPPLIER_CATEGORY_LABELS[category]),
      field: "category",
    },
    { header: word("colTags"), value: ({ tags }) => tags.join(", "), field: "tags" },
    plain(word("colAddress1"), "addressLine1"),
    plain(word("colAddress2"), "addressLine2"),
    plain(word("colArea"), "area"),
    plain(word("colCity"), "city"),
    plain(word("colState"), "state"),
    plain(word("colPincode"), "pincode"),
    plain(word("colCountry"), "country"),
    plain(word("colBankName"), "bankName"),
    plain(word("colAccountHolder"), "accountHolderName"),
    plain(word("colAccountNumber"), "accountNumber"),
    {
      header: word("colAccountType"),
      value: ({ accountType: type }) => type && translate(SUPPLIER_ACCOUNT_TYPE_LABELS[type]),
      field: "accountType",
    },
    plain(word("colIfsc"), "ifscCode"),
    plain(word("colBranch"), "branchName"),
    plain(word("colUpi"), "upiId"),
    plain(word("colCreditDays"), "creditDays", "int"),
    {
      header: word("colPaymentMode"),
      value: ({ defaultPaymentMode: mode }) => mode && translate(SUPPLIER_PAYMENT_MODE_LABELS[mode]),
      field: "defaultPaymentMode",
    },
    plain(word("colMinOrder"), "minimumOrderValue", "money"),
    {
      header: word("colTdsSection"),
      value: ({ tdsSection: section }) => section && translate(SUPPLIER_TDS_SECTION_LABELS[section]),
      field: "tdsSection",
    },
    plain(word("colTdsRate"), "tdsRate", "percent"),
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
    plain(word("colNotes"), "notes"),
    { header: translate("suppliers.filter.status"), value: ({ status }) => status, required: true },
  ];
}
