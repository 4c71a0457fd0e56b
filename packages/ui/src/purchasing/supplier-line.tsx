/*
 * Shows the name of a supplier with a second line below it, as a plain block or as a button that
 * opens the profile.
 */
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";

interface SupplierLineProps {
  name: string;
  gstin: string | null;
  /** Stands in the place of a GSTIN that is not known. */
  alias?: string | undefined;
  /** Opens the profile. */
  onOpen?: (() => void) | undefined;
  guide?: string;
}

/** From whom an order or a delivery is. */
export function SupplierLine({ name, gstin, alias, onOpen, guide }: SupplierLineProps) {
  // The second line takes the GSTIN first, then the alias, then a text saying there is none. An
  // empty GSTIN counts as unknown, just like null.
  const content = (
    <span className="min-w-0 flex-1">
      <span className="block truncate font-medium">{name}</span>
      <span className="block truncate text-label text-ink-3">
        {gstin
          ? `${translate("purchasing.detail.gstin")}: ${gstin}`
          : (alias ?? translate("purchasing.detail.noGstin"))}
      </span>
    </span>
  );
  // Without onOpen there is nothing to click, so neither the button nor its arrow is drawn.
  if (!onOpen) return <div className="flex">{content}</div>;
  return (
    <PlainButton
      className="-mx-2 flex w-[calc(100%+1rem)] items-center gap-2 rounded-(--radius) px-2 py-1 text-left hover:bg-hover"
      onClick={onOpen}
      guide={guide}
    >
      {content}
      <Icon name="chevronRight" className="text-ink-3" />
    </PlainButton>
  );
}
