import { ModelNote } from "#ui/goods/model-note.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface PurchaseLineItemLinkProps {
  name: string;
  /** Null for goods that the catalogue does not have. */
  itemId: string | null;
  onOpen: ((itemId: string) => void) | null;
  /** How a long name is cut. */
  className?: string;
}

/** The name of a line, which opens its item where that is possible. */
export function PurchaseLineItemLink(props: PurchaseLineItemLinkProps) {
  const { name, itemId, onOpen, className = "truncate" } = props;
  if (!itemId || !onOpen) return <span className={className}>{name}</span>;
  return (
    <PlainButton
      title={translate("purchasing.detail.openItem")}
      className={classList("max-w-full text-left hover:underline", className)}
      onClick={(event) => {
        event.stopPropagation();
        onOpen(itemId);
      }}
      guide="purchasing.line.open-item"
    >
      {name}
    </PlainButton>
  );
}

interface PurchaseLineNameProps extends Pick<PurchaseLineItemLinkProps, "onOpen"> {
  line: Pick<PurchaseLineItemLinkProps, "name" | "itemId">;
  model: string | null | undefined;
}

/** In a table of lines. The size of a pack stands at the end of its name: it gets a second line. */
export const PurchaseLineName = ({ line: { name, itemId }, model, onOpen }: PurchaseLineNameProps) => (
  <div className="flex items-baseline gap-2 text-read leading-tight font-medium">
    <PurchaseLineItemLink
      name={name}
      itemId={itemId}
      onOpen={onOpen}
      className="line-clamp-2 min-w-0 text-pretty whitespace-normal"
    />
    <ModelNote model={model} />
  </div>
);
