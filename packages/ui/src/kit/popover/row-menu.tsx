import { useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useNameInRow } from "#ui/kit/list/row-name.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { type MenuEntry, MenuPopover } from "./menu-popover.tsx";

interface RowMenuProps {
  items: readonly MenuEntry[];
  guide?: string;
  /** Where it does not follow from that of the button. */
  menuGuide?: string;
  size?: number;
}

export function RowMenu({ items, guide, menuGuide = guide && `${guide}-menu`, size = 26 }: RowMenuProps) {
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const label = translate("common.rowMore");
  const name = useNameInRow(label);
  if (items.length === 0) return null;
  return (
    <>
      <button
        ref={buttonRef}
        type="button"
        title={label}
        aria-label={name}
        aria-haspopup="menu"
        aria-expanded={open}
        className="inline-flex items-center justify-center rounded-(--radius) text-ink-2 hover:bg-press hover:text-ink aria-expanded:bg-press"
        style={{ width: rem(size), height: rem(size) }}
        onClick={(event) => {
          event.stopPropagation();
          setOpen(!open);
        }}
        {...guideId(guide)}
      >
        <Icon name="moreH" />
      </button>
      <MenuPopover
        anchorRef={buttonRef}
        open={open}
        onClose={() => setOpen(false)}
        label={label}
        guide={menuGuide}
        items={items}
      />
    </>
  );
}
