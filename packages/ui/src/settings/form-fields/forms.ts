/*
 * Lists the record forms whose fields a shop can configure, and builds the text keys for them.
 * Field and section names come from the shared modules, and `CONFIGURABLE_FORMS` adds to each
 * entry the panel name by which the settings pages find it. `fieldTexts` and `sectionTexts` turn a
 * name into a label and a description. The order of `FORMS` is also the order of the tabs.
 */
import { EXPENSE_FIELD_SECTIONS, REQUIRABLE_EXPENSE_FIELDS } from "#shared/accounting/expenses.ts";
import { HIDE_ONLY_BILL_FIELDS, REQUIRABLE_BILL_FIELDS } from "#shared/commerce/bills.ts";
import { REQUIRABLE_CUSTOMER_FIELDS } from "#shared/commerce/customers.ts";
import {
  HIDE_ONLY_PURCHASE_RECEIPT_FIELDS,
  REQUIRABLE_PURCHASE_RECEIPT_FIELDS,
} from "#shared/commerce/deliveries.ts";
import { HIDE_ONLY_ITEM_FIELDS, REQUIRABLE_ITEM_FIELDS } from "#shared/commerce/items.ts";
import { REQUIRABLE_PURCHASE_ORDER_FIELDS } from "#shared/commerce/purchase-orders.ts";
import { REQUIRABLE_SALESPERSON_FIELDS } from "#shared/commerce/salespersons.ts";
import { REQUIRABLE_SUPPLIER_FIELDS, SUPPLIER_FIELD_SECTIONS } from "#shared/commerce/suppliers.ts";
import type { FieldEntity } from "#shared/rules/custom-fields.ts";
import { translateAny } from "#ui/i18n/translate-any.ts";
import type { ModuleKey } from "#ui/session/module-rules.ts";

/** A record form whose fields the shop chooses. */
interface ShopForm {
  /** Its own texts stand under this and "Fields". */
  entity: FieldEntity;
  /**
   * Decides whether the form gets a tab; items and bills name none.
   */
  module?: ModuleKey;
  fields: readonly string[];
  /** May be shown or not, but never asked for. */
  hideOnly?: readonly string[];
  /**
   * Parts that can be hidden as a whole; without them the panel draws no section switches.
   */
  sections?: readonly string[];
}

const FORMS: readonly ShopForm[] = [
  { entity: "item", fields: REQUIRABLE_ITEM_FIELDS, hideOnly: HIDE_ONLY_ITEM_FIELDS },
  {
    entity: "supplier",
    module: "suppliers",
    fields: REQUIRABLE_SUPPLIER_FIELDS,
    sections: SUPPLIER_FIELD_SECTIONS,
  },
  { entity: "customer", module: "customers", fields: REQUIRABLE_CUSTOMER_FIELDS },
  { entity: "purchase_order", module: "purchasing", fields: REQUIRABLE_PURCHASE_ORDER_FIELDS },
  {
    entity: "purchase_receipt",
    module: "purchasing",
    fields: REQUIRABLE_PURCHASE_RECEIPT_FIELDS,
    hideOnly: HIDE_ONLY_PURCHASE_RECEIPT_FIELDS,
  },
  {
    entity: "expense",
    module: "expenses",
    fields: REQUIRABLE_EXPENSE_FIELDS,
    sections: EXPENSE_FIELD_SECTIONS,
  },
  { entity: "salesperson", module: "salespersons", fields: REQUIRABLE_SALESPERSON_FIELDS },
  { entity: "bill", fields: REQUIRABLE_BILL_FIELDS, hideOnly: HIDE_ONLY_BILL_FIELDS },
];

/** Each with its settings panel, which also begins the guide ids of its controls. */
export const CONFIGURABLE_FORMS = FORMS.map((form) => ({
  ...form,
  panel: `${form.entity.replace("_", "-")}-fields`,
}));
/**
 * Derived from the list, so it carries `panel` as well: "purchase_order" gives
 * "purchase-order-fields". Only the first underscore is replaced, which is enough for the entities
 * above.
 */
export type ConfigurableForm = (typeof CONFIGURABLE_FORMS)[number];

/** Fields whose texts have a shorter name. */
const TEXT_NAMES: Readonly<Record<string, string>> = {
  categoryId: "category",
  defaultPriceTierId: "priceTier",
  defaultPaymentMode: "paymentMode",
};

const textsAt = (key: `settings.${ShopForm["entity"]}Fields.${string}`) => ({
  label: translateAny(key),
  desc: translateAny(`${key}_desc`),
});

/**
 * For the entity "item" and the field "categoryId" the label is at
 * "settings.itemFields.f_category" and the description at "settings.itemFields.f_category_desc".
 */
export const fieldTexts = ({ entity }: ShopForm, field: string) =>
  textsAt(`settings.${entity}Fields.f_${TEXT_NAMES[field] ?? field}`);
/**
 * The prefix "s_" keeps a section apart from a field of the same name.
 */
export const sectionTexts = ({ entity }: ShopForm, section: string) =>
  textsAt(`settings.${entity}Fields.s_${section}`);
