import { useEffect } from "react";
import { rememberField, scanReader } from "#ui/kit/shortcuts/scanner-keys.ts";

/**
 * Mounted once for the page: what a scanner reads is no amount, no date, no phone number and no answer. Such a field
 * gets back what it had, and the Enter behind the code presses nothing.
 */
export function ScanGuard() {
  useEffect(() => {
    const readKey = scanReader(rememberField);
    const guard = (event: KeyboardEvent) => {
      const scan = readKey(event);
      if (!scan || takesCodes(document.activeElement)) return;
      event.preventDefault();
      event.stopPropagation();
      scan.putBack();
    };
    // Behind the screens that add what is scanned, and before everything that answers Enter.
    document.addEventListener("keydown", guard, true);
    return () => document.removeEventListener("keydown", guard, true);
  }, []);
  return null;
}

/** A code is a text like others: a search, a name, a column of barcodes. */
const TEXTS = ["text", "search", "email", "url", "password", "textarea"];

const takesCodes = (field: Element | null) =>
  (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) &&
  TEXTS.includes(field.type) &&
  !["numeric", "decimal"].includes(field.inputMode);
