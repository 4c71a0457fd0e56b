import { isTextKey } from "#ui/kit/shortcuts/match.ts";
import { endsScan, fastKeys, SCAN_KEY_GAP_MS, SCAN_MIN_LENGTH } from "#ui/kit/shortcuts/scanner-keys.ts";
import { commitNativeSelect, selectOptionsOf } from "./native-select.ts";
import { optionByLetters } from "./options.ts";

/** Letters typed after a longer pause begin a new word. */
export const TYPING_PAUSE_MS = 1000;

let letters = "";
let typedAt = 0;
let typedOn: EventTarget | null = null;
let choice: ReturnType<typeof setTimeout> | undefined;

/** Letters lead a closed select to an option, as on the platform, which would also take those of a scanned code. */
export const typeOnClosedSelect = (select: HTMLSelectElement, event: KeyboardEvent) =>
  typeOnClosed(event, (typed) => choose(select, typed));

/** Hands on the letters that a hand types on a closed control. True when the key has been dealt with. */
export function typeOnClosed(event: KeyboardEvent, take: (typed: string) => void): boolean {
  const { key, target, timeStamp } = event;
  // Two letters are as fast under a practised hand.
  const isScan = fastKeys(event) >= SCAN_MIN_LENGTH;
  if (!isTextKey(event)) return endsScan(event);
  const goesOn = letters !== "" && target === typedOn && timeStamp - typedAt < TYPING_PAUSE_MS;
  if (key === " " && !goesOn && !isScan) return false;
  clearTimeout(choice);
  letters = isScan ? "" : (goesOn ? letters : "") + key;
  typedAt = timeStamp;
  typedOn = target;
  choice = undefined;
  // Not before it is plain that no scanner goes on typing.
  if (!isScan) {
    choice = setTimeout(() => {
      choice = undefined;
      take(letters);
    }, 2 * SCAN_KEY_GAP_MS);
  }
  return true;
}

/** Letters were typed that will be handed on in a moment. */
export const areLettersWaiting = () => choice !== undefined;

function choose(select: HTMLSelectElement, typed: string): void {
  const options = selectOptionsOf(select);
  const option = options[optionByLetters(options, typed, select.selectedIndex)];
  if (option && !option.disabled && option.value !== select.value) commitNativeSelect(select, option.value);
}
