import { useLayoutEffect, useRef, useState } from "react";
import { isGstinMistyped } from "#shared/commerce/gstin.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { gstinText } from "./text-readers.ts";

export const missingFault = (text: string) => (text.trim() ? undefined : translate("common.required"));

export const amountFault = (text: string) =>
  missingFault(text) ??
  (MoneyString.safeParse(text.trim()).success && Number(text) > 0
    ? undefined
    : translate("expenses.form.amountInvalid"));

/** A slip in the year would hide what is booked from every statement until then. */
export const aheadNote = (date: string) =>
  date > businessToday() ? translate("common.dateAhead") : undefined;

/** It is taken all the same: nobody waits at a counter while a number is looked up. */
export const gstinNote = (typed: string) =>
  isGstinMistyped(gstinText(typed)) ? translate("common.gstinMistyped") : undefined;

/** What is missing or wrong shows once somebody tried to save it, and the focus goes to the first such field. */
export function useFaults<Field extends string, Fault extends string>(
  found: Record<Field, Fault | undefined>,
) {
  const fieldsRef = useRef<HTMLDivElement>(null);
  const [tries, setTries] = useState(0);
  useLayoutEffect(() => {
    if (tries > 0) fieldsRef.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
  }, [tries]);
  const shown: Partial<Record<Field, Fault>> = tries > 0 ? found : {};
  return {
    shown,
    /** For the element around the fields. */
    fieldsRef,
    canSave() {
      const isRight = Object.values(found).every((fault) => fault === undefined);
      if (!isRight) setTries(tries + 1);
      return isRight;
    },
  };
}
