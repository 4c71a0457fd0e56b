import { findText } from "#ui/i18n/translate.ts";

/** "Bank transfer" for "bank_transfer". A method that a later server may know has no text yet. */
export const paymentMethodName = (method: string) => findText(`common.activity.method.${method}`) ?? method;
