export type Keys = Pick<KeyboardEvent, "key" | "code" | "ctrlKey" | "metaKey" | "shiftKey" | "altKey">;

const WITH_CONTROL = new Set([..."spwntrklbdhijou", "tab"]);
/** With Shift, too, every letter is the browser's, its developer tools among them; these are a text field's. */
const REDO_AND_PASTE = new Set(["z", "v"]);
const FUNCTION_KEYS = new Set(["F1", "F5", "F6", "F7", "F12"]);

/** The browser takes a shortcut by the key's place when the keyboard writes another script. */
function latinName({ key, code }: Keys): string {
  const name = key.toLowerCase();
  return /^[\x20-\x7e]+$/.test(name) ? name : code.replace(/^Key/, "").toLowerCase();
}

/** Keys with which the browser around the page would save, reload, close or open something of its own. */
export function belongsToBrowser(keys: Keys): boolean {
  const { key, ctrlKey, metaKey, shiftKey, altKey } = keys;
  if (FUNCTION_KEYS.has(key)) return true;
  if (key === "Escape") return shiftKey;
  const control = ctrlKey || metaKey;
  // On a Mac the tools open with Alt; elsewhere Ctrl and Alt together write letters.
  if (altKey) return control ? metaKey : key === "ArrowLeft" || key === "ArrowRight";
  if (!control) return false;
  const name = latinName(keys);
  if (shiftKey)
    return key === "Tab" || key === "Delete" || (/^[a-z]$/.test(name) && !REDO_AND_PASTE.has(name));
  return WITH_CONTROL.has(name);
}

/**
 * Stops the browser's action after everyone else has seen the key: the page's own shortcuts leave a key
 * alone that someone has stopped already.
 */
export function keepBrowserKeysInPage() {
  const stop = (event: Event) => event.preventDefault();
  // Not before the key is on its way back up: a screen that was drawn anew under it listens since then.
  const stopLast = () => addEventListener("keydown", stop);
  addEventListener(
    "keydown",
    (event) => {
      removeEventListener("keydown", stop);
      document.removeEventListener("keydown", stopLast);
      if (!belongsToBrowser(event)) return;
      document.addEventListener("keydown", stopLast);
      // A widget that keeps the key to itself would keep it from the listener above, too.
      for (const name of ["stopPropagation", "stopImmediatePropagation"] as const) {
        event[name] = () => {
          Event.prototype[name].call(event);
          event.preventDefault();
        };
      }
    },
    true,
  );
}
