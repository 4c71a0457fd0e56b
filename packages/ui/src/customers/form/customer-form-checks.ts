import { CustomerGstin } from "#shared/commerce/customers.ts";
import { Phone, Pincode } from "#shared/commerce/fields.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";

type Check = (typed: string) => true | string;

/** An empty text passes: whether a field must be filled is the shop's own rule. */
const check =
  (message: TextKey, holds: (text: string) => boolean): Check =>
  (typed) =>
    typed.trim() === "" || holds(typed.trim()) || translate(message);

export const phoneRule = check("customers.form.phoneInvalid", (text) => Phone.safeParse(text).success);
export const emailRule = check("customers.form.emailInvalid", (text) => /^\S+@\S+\.\S+$/.test(text));
export const gstinRule = check(
  "customers.form.gstinInvalid",
  (text) => CustomerGstin.safeParse(text).success,
);
export const pincodeRule = check("customers.form.pincodeInvalid", (text) => Pincode.safeParse(text).success);
export const customerAmountRule = check(
  "customers.form.moneyInvalid",
  (text) => MoneyString.safeParse(text).success,
);
