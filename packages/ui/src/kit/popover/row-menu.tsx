import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useNameInRow } from "#ui/kit/list/row-name.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { type MenuEntry, MenuPopover } from "./menu-popover.tsx";
import { usePopover } from "./use-popover.ts";

interface RowMenuProps {
  items: readonly MenuEntry[];
  guide?: string;
  /** Where it does not follow from that of the button. */
  menuGuide?: string;
  size?: number;
}

export function RowMenu({ items, guide, menuGuide = guide && `${guide}-menu`, size = 26 }: RowMenuProps) {
  const popover = usePopover();
  const label = translate("common.rowMore");
  const name = useNameInRow(label);
  if (items.length === 0) return null;
  return (
    <>
      <PlainButton
        {...popover.button}
        title={label}
        aria-label={name}
        aria-haspopup="menu"
        className="inline-flex items-center justify-center rounded-(--radius) text-ink-2 hover:bg-press hover:text-ink aria-expanded:bg-press"
        style={{ width: rem(size), height: rem(size) }}
        onClick={(event) => {
          event.stopPropagation();
          popover.toggle();
        }}
        guide={guide}
      >
        <Icon name="moreH" />
      </PlainButton>
      <MenuPopover {...popover.panel} label={label} guide={menuGuide} items={items} />
    </>
  );
}
