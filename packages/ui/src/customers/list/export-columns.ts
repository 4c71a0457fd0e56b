import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportColumnDef } from "#ui/kit/list/list-export.ts";

type Customer = CustomerWithBalanceResponse;

export function customerExportColumns(): ExportColumnDef<Customer>[] {
  return [
    { header: translate("customers.import.colName"), value: ({ name }) => name, required: true },
    { header: translate("customers.import.colPhone"), value: ({ phone }) => phone, required: true },
    { header: translate("customers.import.colEmail"), value: ({ email }) => email, field: "email" },
    {
      header: translate("customers.import.colCompany"),
      value: ({ companyName }) => companyName,
      field: "companyName",
    },
    { header: translate("customers.import.colGstin"), value: ({ gstin }) => gstin, field: "gstin" },
    {
      header: translate("customers.import.colPriceTier"),
      value: ({ defaultPriceTierName }) => defaultPriceTierName,
      field: "defaultPriceTierId",
    },
    {
      header: translate("customers.form.defaultPaymentMode"),
      value: ({ defaultPaymentMode: mode }) => mode && translate(`billing.pos.method.${mode}`),
      field: "defaultPaymentMode",
    },
    {
      header: translate("customers.import.colAddress1"),
      value: ({ addressLine1 }) => addressLine1,
      field: "addressLine1",
    },
    {
      header: translate("customers.import.colAddress2"),
      value: ({ addressLine2 }) => addressLine2,
      field: "addressLine2",
    },
    { header: translate("customers.import.colArea"), value: ({ area }) => area, field: "area" },
    { header: translate("customers.import.colCity"), value: ({ city }) => city, field: "city" },
    { header: translate("customers.import.colState"), value: ({ state }) => state, field: "state" },
    { header: translate("customers.import.colPincode"), value: ({ pincode }) => pincode, field: "pincode" },
    {
      header: translate("customers.import.colTags"),
      value: ({ tags }) => tags.map(({ name }) => name).join(", "),
      field: "tags",
    },
    {
      header: translate("customers.import.colCreditLimit"),
      value: ({ creditLimit }) => creditLimit,
      type: "money",
      field: "creditLimit",
    },
    {
      header: translate("customers.import.colOpeningBalance"),
      value: ({ openingBalance }) => openingBalance,
      type: "money",
      field: "openingBalance",
    },
    { header: translate("customers.import.colNotes"), value: ({ notes }) => notes, field: "notes" },
    {
      header: translate("customers.list.colOutstanding"),
      value: ({ balanceDue }) => balanceDue,
      type: "money",
      required: true,
    },
  ];
}
