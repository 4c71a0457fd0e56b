/*
 * Draws a single menu button whose icon and two texts are looked up by variant. The notFound
 * variant puts text and note side by side on one line, while the others set the note beneath the
 * text; a click calls onSelect in either layout.
 */
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";

export type QuickAddVariant = "notFound" | "custom" | "create";

interface Look {
  icon: IconName;
  text: TextKey;
  note: TextKey;
}

/**
 * Holds translation keys instead of finished texts, so translation happens when the row is drawn.
 * The Record type turns a variant without an entry here into a type error.
 */
const LOOKS: Readonly<Record<QuickAddVariant, Look>> = {
  notFound: { icon: "plus", text: "billing.quickAdd.notFoundText", note: "billing.quickAdd.notFoundHint" },
  custom: { icon: "plus", text: "billing.quickAdd.addAsCustom", note: "billing.quickAdd.addAsCustomSub" },
  create: {
    icon: "inventory",
    text: "billing.quickAdd.createInInventory",
    note: "billing.quickAdd.createInInventorySub",
  },
};

interface QuickAddRowProps {
  variant?: QuickAddVariant;
  guide: string;
  onSelect: () => void;
}

/** Under the results of an item search: the way on when the item is not among them. */
export function QuickAddRow({ variant = "notFound", guide, onSelect }: QuickAddRowProps) {
  const { icon, text, note } = LOOKS[variant];
  const isOneLine = variant === "notFound";
  // Mousedown would move the focus from the search input to this button, and a list that closes on
  // losing focus could vanish before the click. Preventing its default keeps the focus where it
  // is; the click still fires.
  return (
    <button
      type="button"
      className={isOneLine ? "menu-row h-8" : "menu-row h-auto py-1.5"}
      onMouseDown={(event) => event.preventDefault()}
      onClick={onSelect}
      {...guideId(guide)}
    >
      <Icon name={icon} className={isOneLine ? "text-accent-ink" : "text-ink-2"} />
      {isOneLine ? (
        <>
          <span className="flex-1 text-accent-ink">{translate(text)}</span>
          <span className="text-label text-ink-3">{translate(note)}</span>
        </>
      ) : (
        <span>
          {translate(text)}
          <span className="block text-label text-ink-3">{translate(note)}</span>
        </span>
      )}
    </button>
  );
}
