import type {
  SupplierAccountType,
  SupplierCategory,
  SupplierPaymentMode,
  SupplierTdsSection,
} from "#shared/commerce/suppliers.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";

export const SUPPLIER_CATEGORY_LABELS = {
  fmcg: "suppliers.category.fmcg",
  food_beverage: "suppliers.category.food_beverage",
  personal_care: "suppliers.category.personal_care",
  healthcare: "suppliers.category.healthcare",
  other: "suppliers.category.other",
} as const satisfies Record<SupplierCategory, TextKey>;

export const SUPPLIER_ACCOUNT_TYPE_LABELS = {
  current: "suppliers.form.accountCurrent",
  savings: "suppliers.form.accountSavings",
} as const satisfies Record<SupplierAccountType, TextKey>;

export const SUPPLIER_PAYMENT_MODE_LABELS = {
  neft: "suppliers.form.modeNeft",
  rtgs: "suppliers.form.modeRtgs",
  upi: "suppliers.form.modeUpi",
  cash: "suppliers.form.modeCash",
  cheque: "suppliers.form.modeCheque",
  credit: "suppliers.form.modeCredit",
} as const satisfies Record<SupplierPaymentMode, TextKey>;

export const SUPPLIER_TDS_SECTION_LABELS = {
  not_applicable: "suppliers.form.tdsNone",
  "194c": "suppliers.form.tds194c",
  "194j": "suppliers.form.tds194j",
  "194q": "suppliers.form.tds194q",
  "194h": "suppliers.form.tds194h",
} as const satisfies Record<SupplierTdsSection, TextKey>;

/** "15 days" */
export const daysText = (days: number) =>
  pluralize(days, translate("suppliers.viewModal.dayOne"), translate("suppliers.viewModal.dayMany"));
