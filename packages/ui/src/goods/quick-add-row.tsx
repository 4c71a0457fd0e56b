import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { LookupRow } from "#ui/kit/popover/lookup.tsx";

export type QuickAddVariant = "notFound" | "custom" | "create";

interface Look {
  icon: IconName;
  text: TextKey;
  note: TextKey;
}

const LOOKS: Readonly<Record<QuickAddVariant, Look>> = {
  notFound: { icon: "plus", text: "billing.quickAdd.notFoundText", note: "billing.posCart.addToInventory" },
  custom: { icon: "plus", text: "billing.quickAdd.addAsCustom", note: "billing.quickAdd.addAsCustomSub" },
  create: {
    icon: "inventory",
    text: "billing.quickAdd.createInInventory",
    note: "billing.quickAdd.createInInventorySub",
  },
};

export interface QuickAdd {
  variant?: QuickAddVariant;
  guide: string;
  /** Given what was typed into the search. */
  onSelect: (typed: string) => void;
}

/** What is not in the catalogue goes onto the bill by itself, or into the catalogue first. */
export const furtherItems = (
  { onAddCustom }: { onAddCustom: (name: string) => void },
  createItem: ((name: string) => void) | null,
  createGuide: string,
): QuickAdd[] => [
  { variant: "custom", guide: "billing.invoice.add-custom-from-search", onSelect: onAddCustom },
  ...(createItem ? [{ variant: "create" as const, guide: createGuide, onSelect: createItem }] : []),
];

interface QuickAddRowProps extends Pick<QuickAdd, "variant" | "guide"> {
  /** The arrow keys have come here. */
  current: boolean;
  onSelect: () => void;
}

/** Under the results of an item search: the way on when the item is not among them. */
export function QuickAddRow({ variant = "notFound", guide, current, onSelect }: QuickAddRowProps) {
  const { icon, text, note } = LOOKS[variant];
  const isOneLine = variant === "notFound";
  return (
    <LookupRow
      current={current}
      onChoose={onSelect}
      guide={guide}
      className={isOneLine ? undefined : "h-auto! py-1.5"}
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
    </LookupRow>
  );
}
