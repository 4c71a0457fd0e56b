/*
 * Defines the columns of a customer export, in the order in which they are listed. A column either
 * names a field and leaves the rest to plainColumn, or spells out how its value is read. Name,
 * phone and the outstanding balance are marked as required.
 */
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ExportColumnDef, plainColumn } from "#ui/kit/list/list-export.ts";

/**
 * Headings are translated at each call, not when the module loads.
 */
export function customerExportColumns(): ExportColumnDef<CustomerWithBalanceResponse>[] {
  return [
    { header: translate("customers.import.colName"), value: ({ name }) => name, required: true },
    { header: translate("customers.import.colPhone"), value: ({ phone }) => phone, required: true },
    plainColumn(translate("customers.import.colEmail"), "email"),
    plainColumn(translate("customers.import.colCompany"), "companyName"),
    plainColumn(translate("customers.import.colGstin"), "gstin"),
    {
      header: translate("customers.import.colPriceTier"),
      // Writes the tier's name, while field refers to its id.
      value: ({ defaultPriceTierName }) => defaultPriceTierName,
      field: "defaultPriceTierId",
    },
    {
      header: translate("customers.form.defaultPaymentMode"),
      // A customer without a mode gives that empty value back, and no translation key is built
      // from it; cash would look up billing.pos.method.cash.
      value: ({ defaultPaymentMode: mode }) => mode && translate(`billing.pos.method.${mode}`),
      field: "defaultPaymentMode",
    },
    plainColumn(translate("customers.import.colAddress1"), "addressLine1"),
    plainColumn(translate("customers.import.colAddress2"), "addressLine2"),
    plainColumn(translate("customers.import.colArea"), "area"),
    plainColumn(translate("customers.import.colCity"), "city"),
    plainColumn(translate("customers.import.colState"), "state"),
    plainColumn(translate("customers.import.colPincode"), "pincode"),
    {
      header: translate("customers.import.colTags"),
      // Two tags named Regular and Wholesale become "Regular, Wholesale"; no tags give an empty
      // text.
      value: ({ tags }) => tags.map(({ name }) => name).join(", "),
      field: "tags",
    },
    plainColumn(translate("customers.import.colCreditLimit"), "creditLimit", "money"),
    plainColumn(translate("customers.import.colOpeningBalance"), "openingBalance", "money"),
    plainColumn(translate("customers.import.colNotes"), "notes"),
    {
      header: translate("customers.list.colOutstanding"),
      value: ({ balanceDue }) => balanceDue,
      type: "money",
      required: true,
    },
  ];
}
