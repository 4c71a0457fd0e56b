import { useEffect, useRef } from "react";
import { isBlockedByModal, isEditableTarget } from "#ui/kit/shortcuts/use-shortcut.ts";
import { SCAN_KEY_GAP_MS, SCAN_MIN_LENGTH } from "../constants.ts";

type PutBack = () => void;

const nothing: PutBack = () => {};

/** The text of the field in use, to be put back when what is being typed turns out to be a scan. */
export function rememberField(): PutBack {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement) || field.readOnly) return nothing;
  const { value } = field;
  return () => {
    if (field.value === value) return;
    // React listens to its own value: the plain setter and an event make the screen follow.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")?.set?.call(field, value);
    field.dispatchEvent(new Event("input", { bubbles: true }));
  };
}

/**
 * Hears the shop's scanner, whatever has the focus: it types a code and Enter faster than any hand. That Enter
 * goes no further, and the field that the code landed in gets its text back; `typed` is what stood in it. While a dialog lies over the
 * screen, a scan is the dialog's.
 */
export function useBarcodeScan(
  onScan: (code: string, typed: string) => void,
  remember = rememberField,
): void {
  const latest = useRef({ onScan, remember });
  useEffect(() => {
    latest.current = { onScan, remember };
  });

  useEffect(() => {
    let code = "";
    let putBack = nothing;
    let lastKeyAt = 0;

    function finish(event: KeyboardEvent) {
      const scanned = code;
      code = "";
      if (scanned.length < SCAN_MIN_LENGTH) return;
      const isBehindDialog = isBlockedByModal(null);
      // A field of the dialog may want the code. Its buttons do not: the Enter would discard the bill.
      if (isBehindDialog && isEditableTarget(document.activeElement)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      if (isBehindDialog) return;
      const field = document.activeElement;
      const typed = field instanceof HTMLInputElement ? field.value : "";
      putBack();
      latest.current.onScan(scanned, typed);
    }

    function handleKey(event: KeyboardEvent) {
      const gap = event.timeStamp - lastKeyAt;
      lastKeyAt = event.timeStamp;
      if (event.key === "Enter") return finish(event);
      if (event.key.length !== 1 || event.ctrlKey || event.metaKey || event.altKey) return;
      // A key that is held down repeats as fast as a scanner types.
      if (event.repeat) code = "";
      else if (code && gap <= SCAN_KEY_GAP_MS) code += event.key;
      else {
        code = event.key;
        putBack = latest.current.remember();
      }
    }
    window.addEventListener("keydown", handleKey, true);
    return () => window.removeEventListener("keydown", handleKey, true);
  }, []);
}
