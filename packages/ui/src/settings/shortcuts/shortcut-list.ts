/*
 * Holds the table of shortcuts that the settings list, and turns it into rows that can be drawn
 * and searched. Keys that begin with "=" are shown as written; others are names whose text and
 * caps come from the shortcut labels. A search builds the text, caps and translated description of
 * each row first, and filters afterwards.
 */
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { shortcutKeyParts, shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import type { ShortcutId } from "#ui/kit/shortcuts/table.ts";

/** A shortcut by its name, or keys written out after "=". */
type ShortcutKeys = ShortcutId | `=${string}`;

interface ShortcutGroup {
  title: TextKey;
  /**
   * The same name may stand in two groups with another description, as "find" and "create" do.
   */
  rows: readonly (readonly [keys: ShortcutKeys, what: TextKey])[];
}

const SHORTCUT_GROUPS: readonly ShortcutGroup[] = [
  {
    title: "settings.shortcuts.groupEverywhere",
    rows: [
      ["palette", "settings.shortcuts.palette"],
      ["find", "settings.shortcuts.find"],
      ["create", "settings.shortcuts.create"],
      ["newBill", "settings.shortcuts.newBillAnywhere"],
      ["ledgers", "settings.shortcuts.ledgers"],
      ["save", "settings.shortcuts.save"],
      ["back", "settings.shortcuts.back"],
      ["forward", "settings.shortcuts.forward"],
      ["=Esc", "settings.shortcuts.close"],
      ["=Tab / Shift+Tab", "settings.shortcuts.tab"],
      ["=Enter", "settings.shortcuts.enterNext"],
    ],
  },
  {
    title: "settings.shortcuts.groupBilling",
    rows: [
      ["find", "settings.shortcuts.itemSearch"],
      ["complete", "settings.shortcuts.complete"],
      ["completePrint", "settings.shortcuts.completePrint"],
      ["saveDraft", "settings.shortcuts.saveDraft"],
      ["create", "settings.shortcuts.newBill"],
      ["=Esc", "settings.shortcuts.discard"],
      ["nextTab", "settings.shortcuts.nextTab"],
      ["prevTab", "settings.shortcuts.prevTab"],
      ["closeTab", "settings.shortcuts.closeTab"],
    ],
  },
  {
    title: "settings.shortcuts.groupDisplay",
    rows: [
      ["=Ctrl/⌘+= / Ctrl/⌘+−", "settings.shortcuts.zoom"],
      ["=Ctrl/⌘+0", "settings.shortcuts.zoomReset"],
    ],
  },
];

/**
 * Also narrows the type: where it is false, what is left is a name that the labels know.
 */
const isWrittenOut = (keys: ShortcutKeys): keys is `=${string}` => keys.startsWith("=");

/**
 * Without its mark, "=Ctrl/⌘+0" reads "Ctrl/⌘+0".
 */
const shortcutKeysText = (keys: ShortcutKeys) => (isWrittenOut(keys) ? keys.slice(1) : shortcutLabel(keys));

/** The key caps of each way to press it. A "+" at the end is a key itself. */
export const shortcutKeyCaps = (keys: ShortcutKeys): string[][] =>
  isWrittenOut(keys)
    ? keys
        .slice(1)
        .split(" / ")
        .map((way) => way.split(/\+(?!$)/))
    : [shortcutKeyParts(keys)];

/** The groups with the shortcuts whose keys or description hold the text. */
export function searchShortcuts(query: string) {
  // An empty or blank query becomes "", which every text includes, so the whole table comes back.
  const text = query.trim().toLowerCase();
  // The match is on the translated description, so it finds the words the person sees. A group
  // left without rows goes, and its title with it.
  return SHORTCUT_GROUPS.map(({ title, rows }) => ({
    title,
    rows: rows
      .map(([keys, what]) => ({
        keysText: shortcutKeysText(keys),
        caps: shortcutKeyCaps(keys),
        what: translate(what),
      }))
      .filter((row) => [row.keysText, row.what].some((shown) => shown.toLowerCase().includes(text))),
  })).filter((group) => group.rows.length > 0);
}
