import { useRef, useState } from "react";
import type { ItemStatus } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { ITEM_STATUS_OPTIONS } from "../status.ts";

const DOTS = { active: "text-success-ink", inactive: "text-warning-ink", archived: "text-ink-3" };

interface StatusMenuProps {
  status: ItemStatus;
  onChange: (status: ItemStatus) => void;
}

export function StatusMenu({ status, onChange }: StatusMenuProps) {
  const anchorRef = useRef<HTMLSpanElement>(null);
  const [open, setOpen] = useState(false);
  const label = translate("inventory.form.changeStatus");
  return (
    <span ref={anchorRef}>
      <StatusPill
        tone={status}
        label={ITEM_STATUS_OPTIONS.find(({ value }) => value === status)?.label ?? status}
        title={label}
        onClick={() => setOpen(!open)}
        guide="inventory.item-form.status-select"
      />
      <PopoverPanel
        anchorRef={anchorRef}
        open={open}
        onClose={() => setOpen(false)}
        label={label}
        width={144}
        className="p-1"
      >
        {ITEM_STATUS_OPTIONS.map(({ value, label: text }) => (
          <button
            key={value}
            type="button"
            aria-pressed={value === status}
            data-start={value === status ? "" : undefined}
            className={classList("menu-row", value === status && "menu-row-active font-medium")}
            onClick={() => {
              onChange(value);
              setOpen(false);
            }}
          >
            <span className={classList("size-1.5 rounded-full bg-current", DOTS[value])} />
            {text}
          </button>
        ))}
      </PopoverPanel>
    </span>
  );
}
