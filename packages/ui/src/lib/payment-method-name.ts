import { common } from "#ui/i18n/common.ts";
import { translate } from "#ui/i18n/translate.ts";

const isKnown = (method: string): method is keyof typeof common.activity.method =>
  Object.hasOwn(common.activity.method, method);

/** "Bank transfer" for "bank_transfer". A method that a later server may know has no text yet. */
export const paymentMethodName = (method: string) =>
  isKnown(method) ? translate(`common.activity.method.${method}`) : method;
