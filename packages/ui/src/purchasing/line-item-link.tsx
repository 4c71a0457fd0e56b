import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";

interface PurchaseLineItemLinkProps {
  name: string;
  /** Null for goods that the catalogue does not have. */
  itemId: string | null;
  onOpen: ((itemId: string) => void) | null;
}

/** The name of a line, which opens its item where that is possible. */
export function PurchaseLineItemLink({ name, itemId, onOpen }: PurchaseLineItemLinkProps) {
  if (!itemId || !onOpen) return <span className="truncate">{name}</span>;
  return (
    <button
      type="button"
      title={translate("purchasing.detail.openItem")}
      className="max-w-full truncate text-left hover:underline"
      onClick={(event) => {
        event.stopPropagation();
        onOpen(itemId);
      }}
      {...guideId("purchasing.line.open-item")}
    >
      {name}
    </button>
  );
}
