import { EXPENSE_FIELD_SECTIONS, REQUIRABLE_EXPENSE_FIELDS } from "#shared/accounting/expenses.ts";
import { HIDE_ONLY_BILL_FIELDS, REQUIRABLE_BILL_FIELDS } from "#shared/commerce/bills.ts";
import { REQUIRABLE_CUSTOMER_FIELDS } from "#shared/commerce/customers.ts";
import {
  HIDE_ONLY_PURCHASE_RECEIPT_FIELDS,
  REQUIRABLE_PURCHASE_RECEIPT_FIELDS,
} from "#shared/commerce/goods-receipts.ts";
import { HIDE_ONLY_ITEM_FIELDS, REQUIRABLE_ITEM_FIELDS } from "#shared/commerce/items.ts";
import { REQUIRABLE_PURCHASE_ORDER_FIELDS } from "#shared/commerce/purchase-orders.ts";
import { REQUIRABLE_SALESPERSON_FIELDS } from "#shared/commerce/salespersons.ts";
import { REQUIRABLE_SUPPLIER_FIELDS, SUPPLIER_FIELD_SECTIONS } from "#shared/commerce/suppliers.ts";
import type { FieldEntity } from "#shared/rules/custom-fields.ts";
import type { settings } from "#ui/i18n/settings.ts";
import { translateAny } from "#ui/i18n/translate-any.ts";
import type { ModuleKey } from "#ui/session/module-rules.ts";

/** A record form whose fields the shop chooses. */
export interface ConfigurableForm {
  /** The settings panel, which also begins the guide ids of its controls. */
  panel: string;
  entity: FieldEntity;
  /** Its own texts stand under this and "Fields". */
  tab: keyof typeof settings.formFields.entity;
  module?: ModuleKey;
  fields: readonly string[];
  /** May be shown or not, but never asked for. */
  hideOnly?: readonly string[];
  sections?: readonly string[];
}

export const CONFIGURABLE_FORMS: readonly ConfigurableForm[] = [
  {
    panel: "item-fields",
    entity: "item",
    tab: "item",
    fields: REQUIRABLE_ITEM_FIELDS,
    hideOnly: HIDE_ONLY_ITEM_FIELDS,
  },
  {
    panel: "supplier-fields",
    entity: "supplier",
    tab: "supplier",
    module: "suppliers",
    fields: REQUIRABLE_SUPPLIER_FIELDS,
    sections: SUPPLIER_FIELD_SECTIONS,
  },
  {
    panel: "customer-fields",
    entity: "customer",
    tab: "customer",
    module: "customers",
    fields: REQUIRABLE_CUSTOMER_FIELDS,
  },
  {
    panel: "purchase-order-fields",
    entity: "purchase_order",
    tab: "purchaseOrder",
    module: "purchasing",
    fields: REQUIRABLE_PURCHASE_ORDER_FIELDS,
  },
  {
    panel: "purchase-receipt-fields",
    entity: "purchase_receipt",
    tab: "purchaseReceipt",
    module: "purchasing",
    fields: REQUIRABLE_PURCHASE_RECEIPT_FIELDS,
    hideOnly: HIDE_ONLY_PURCHASE_RECEIPT_FIELDS,
  },
  {
    panel: "expense-fields",
    entity: "expense",
    tab: "expense",
    module: "expenses",
    fields: REQUIRABLE_EXPENSE_FIELDS,
    sections: EXPENSE_FIELD_SECTIONS,
  },
  {
    panel: "salesperson-fields",
    entity: "salesperson",
    tab: "salesperson",
    module: "salespersons",
    fields: REQUIRABLE_SALESPERSON_FIELDS,
  },
  {
    panel: "bill-fields",
    entity: "bill",
    tab: "bill",
    fields: REQUIRABLE_BILL_FIELDS,
    hideOnly: HIDE_ONLY_BILL_FIELDS,
  },
];

/** Fields whose texts have a shorter name. */
const TEXT_NAMES: Readonly<Record<string, string>> = {
  categoryId: "category",
  defaultPriceTierId: "priceTier",
  defaultPaymentMode: "paymentMode",
};

const textsAt = (key: `settings.${ConfigurableForm["tab"]}Fields.${string}`) => ({
  label: translateAny(key),
  desc: translateAny(`${key}_desc`),
});

export const fieldTexts = ({ tab }: ConfigurableForm, field: string) =>
  textsAt(`settings.${tab}Fields.f_${TEXT_NAMES[field] ?? field}`);
export const sectionTexts = ({ tab }: ConfigurableForm, section: string) =>
  textsAt(`settings.${tab}Fields.s_${section}`);
