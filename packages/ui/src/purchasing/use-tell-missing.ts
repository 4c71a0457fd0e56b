import type { RefObject } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";

/** For a save key that can save nothing: says what is missing, or leads to the first field that is wrong. */
export function useTellMissing(fieldsRef: RefObject<Element | null>) {
  const toast = useToast();
  return (missing: "supplier" | "goods" | "payment" | undefined): void => {
    if (missing) toast({ tone: "warning", message: translate(`purchasing.missing.${missing}`) });
    const field = missing === "supplier" ? '[role="combobox"]' : '[aria-invalid="true"]';
    fieldsRef.current?.querySelector<HTMLElement>(field)?.focus();
  };
}
