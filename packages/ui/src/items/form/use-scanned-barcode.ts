import type { RefObject } from "react";
import { itemCodeText } from "#shared/commerce/item-codes.ts";
import { useScanner } from "#ui/goods/use-scanner.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { isTextField, isWords } from "#ui/kit/shortcuts/scanner-keys.ts";
import { useLatest } from "#ui/lib/latest.ts";
import type { ItemForm } from "./use-item-form.ts";

const NO_CODES = "[inputmode=numeric], [inputmode=decimal]";

/**
 * A scan is the item's barcode, also where the cursor stands in its name, in a text that says something already, or has
 * gone on to a number. One that the item had before is replaced in its own field alone.
 */
export function useScannedBarcode(formRef: RefObject<HTMLFormElement | null>, form: ItemForm): void {
  const toast = useToast();
  const latest = useLatest(form);
  const take = (code: string) => {
    const { values, baseline, change } = latest.current;
    const isKept = baseline.barcode !== "" && values.barcode === baseline.barcode;
    if (isKept && itemCodeText(values.barcode) !== itemCodeText(code)) {
      toast({
        tone: "warning",
        message: translate("inventory.form.hasBarcode", { code: values.barcode }),
      });
      return;
    }
    change({ barcode: code });
    toast({ tone: "info", message: translate("inventory.form.scannedBarcode", { code }) });
  };
  useScanner(take, {
    ownerRef: formRef,
    isWanted(code) {
      const field = document.activeElement;
      // On another tab, it may be that of a pack.
      if (!formRef.current?.elements.namedItem("barcode") || !formRef.current.contains(field)) return false;
      if (!isTextField(field) || field.matches(NO_CODES)) return true;
      // A name may be typed as fast.
      if (isWords(code)) return false;
      // Nothing is called by its barcode, and no code belongs behind other words.
      return field.name === "name" || isWords(field.value.replace(code, ""));
    },
  });
}
