import { useEffect } from "react";
import { isWords, type PutBack, rememberField, scanReader } from "#ui/kit/shortcuts/scanner-keys.ts";

/**
 * Mounted once for the page: what a scanner reads is no amount, no date, no phone number and no answer. Such a field
 * gets back what it had, and the Enter behind the code presses nothing.
 */
export function ScanGuard() {
  useEffect(() => {
    const readKey = scanReader(() => (takesCodes(document.activeElement) ? staysThere : rememberField()));
    const guard = (event: KeyboardEvent) => {
      const scan = readKey(event);
      if (!scan || scan.putBack === staysThere) return;
      // Whatever types whole words into a text is no scanner.
      if (isText(document.activeElement) && isWords(scan.code)) return;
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

const staysThere: PutBack = () => {};

/** A code is a text like others: a search, a reference, a column of barcodes. */
const TEXTS = ["text", "search", "email", "url", "password", "textarea"];

const isText = (field: Element | null): field is HTMLInputElement | HTMLTextAreaElement =>
  (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) &&
  TEXTS.includes(field.type) &&
  !["numeric", "decimal"].includes(field.inputMode);

const takesCodes = (field: Element | null) =>
  isText(field) &&
  (field.matches('[type="search"], [role="combobox"], [data-takes-scans], [data-takes-scans] *') ||
    !isWords(field.value));
