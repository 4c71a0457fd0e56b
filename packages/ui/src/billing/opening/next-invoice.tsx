import { useRef } from "react";
import { useLocation, useNavigate } from "react-router";
import { isBarcode } from "#shared/commerce/item-codes.ts";
import { useScanner } from "#ui/goods/use-scanner.ts";
import { keepTyping } from "#ui/kit/shortcuts/early-keys.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";

/** Given to the list on which an invoice has ended. */
export const AFTER_SAVE = { isAfterSave: true };

/** Goods that are scanned while the list comes, or when it is there, are the next customer's, on an invoice of his own. */
export function NextInvoiceByScan() {
  return useLocation().state?.isAfterSave === true && <GoodsToEditor />;
}

function GoodsToEditor() {
  const navigate = useNavigate();
  const isCalled = useRef(false);
  useScanner(
    (code) => {
      isCalled.current = true;
      const keys = [...code, "Enter"];
      keepTyping(keys.map((key) => new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true })));
      void navigate(BILLING_ROUTES.invoice);
    },
    // The number of an invoice is for the list. What is scanned later goes the way of all that is typed for the editor.
    { isWanted: (code) => !isCalled.current && isBarcode(code) },
  );
  return null;
}
