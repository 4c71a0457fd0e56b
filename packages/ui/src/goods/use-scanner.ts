import { type RefObject, useEffect, useLayoutEffect, useRef } from "react";
import {
  nothing,
  type PutBack,
  rememberField,
  SCAN_KEY_GAP_MS,
  SCAN_MIN_LENGTH,
} from "#ui/kit/shortcuts/scanner-keys.ts";
import { isBlockedByModal, isEditableTarget } from "#ui/kit/shortcuts/use-shortcut.ts";

/** Scanners without a cable stop now and then: up to this long, in the middle of a code of this length. */
const SCAN_LONGEST_PAUSE_MS = 300;
const SCAN_PAUSED_MIN_LENGTH = 8;

/** On what has the focus in a dialog: a scan is the next item of the bill behind it, and no answer. */
export const LETS_SCANS_THROUGH = { "data-lets-scans-through": "" };
/** On a field that wants the code itself, or around such fields: the number of an invoice, a column of barcodes. */
export const TAKES_SCANS = { "data-takes-scans": "" };

/** Keys that came one after another, and the way back to before them. */
interface Burst {
  text: string;
  /** How many of them came as fast as only a scanner types. */
  fast: number;
  putBack: PutBack;
}

const silence: Burst = { text: "", fast: 0, putBack: nothing };

const isScan = ({ text, fast }: Burst) => text.length >= SCAN_PAUSED_MIN_LENGTH && fast * 2 >= text.length;

const withKey = (burst: Burst, key: string, fast: 0 | 1): Burst => ({
  ...burst,
  text: burst.text + key,
  fast: burst.fast + fast,
});

/** A key for "00" or "000" types as fast as a scanner. */
const isZeros = ({ text }: Burst) => /^0+$/.test(text);

interface ScannerOptions {
  /** How the place in use gets back what it holds now. */
  remember?: () => PutBack;
  /** An element of the screen or dialog to which the goods belong. */
  ownerRef?: RefObject<Element | null>;
}

/**
 * Hears the shop's scanner, whatever has the focus: it types a code and Enter faster than any hand. That Enter
 * goes no further, and the field that the code landed in gets its text back. While a dialog lies over the
 * screen, a scan is the dialog's.
 *
 * A scanner without a cable may pause in the middle of a code. After what the code most likely is come other readings
 * of it: with all that stood in the field, and only what followed the pause.
 */
export function useScanner(
  onScan: (code: string, ...readings: string[]) => void,
  { remember = rememberField, ownerRef }: ScannerOptions = {},
): void {
  const latest = useRef({ onScan, remember });
  useEffect(() => {
    latest.current = { onScan, remember };
  });

  // Before the screen can be seen: the next customer's goods may be under the scanner already.
  useLayoutEffect(() => {
    let code = silence;
    let whole = silence;
    let lastKeyAt = 0;

    const begin = (key: string): Burst => ({ text: key, fast: 0, putBack: latest.current.remember() });

    function finish(event: KeyboardEvent) {
      const scanned = isScan(whole) ? whole : code;
      const lastPart = code.text;
      code = silence;
      whole = silence;
      if (scanned.text.length < SCAN_MIN_LENGTH) return;
      if (document.activeElement?.closest("[data-takes-scans]")) return;
      const isBehindDialog =
        isBlockedByModal(ownerRef?.current) && !document.activeElement?.matches("[data-lets-scans-through]");
      // A field of the dialog may want the code. Its buttons do not: the Enter would discard the bill.
      if (isBehindDialog && isEditableTarget(document.activeElement)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      if (isBehindDialog) return;
      const field = document.activeElement;
      const readings = [field instanceof HTMLInputElement ? field.value : "", lastPart];
      scanned.putBack();
      latest.current.onScan(
        scanned.text,
        ...readings.filter((text) => text.length >= SCAN_MIN_LENGTH && text.endsWith(lastPart)),
      );
    }

    function handleKey(event: KeyboardEvent) {
      const gap = event.timeStamp - lastKeyAt;
      lastKeyAt = event.timeStamp;
      if (event.key === "Enter") return finish(event);
      // Scanners type capitals as a hand does.
      if (event.key === "Shift") return;
      const isText = event.key.length === 1 && !event.ctrlKey && !event.metaKey && !event.altKey;
      // A key that is held down repeats as fast as a scanner types.
      if (!isText || event.repeat) {
        code = silence;
        whole = silence;
        return;
      }
      const isFast = code.text !== "" && gap <= SCAN_KEY_GAP_MS;
      code = isFast ? withKey(code, event.key, 1) : begin(event.key);
      // Before its pause a scanner was fast. What a hand typed before the scan stays in its field.
      const goesOn = whole.fast > 0 && !isZeros(whole) && gap <= SCAN_LONGEST_PAUSE_MS;
      whole = isFast || goesOn ? withKey(whole, event.key, isFast ? 1 : 0) : code;
    }
    window.addEventListener("keydown", handleKey, true);
    return () => window.removeEventListener("keydown", handleKey, true);
  }, [ownerRef]);
}
