/*
 * Shows an item's status as a pill that opens a small menu of all statuses. The status is held by
 * the caller: a click reports the new one through `onChange`, and the pill follows when it comes
 * back as a prop. Only the popover's state is kept here, and it links the pill to the panel.
 */
import { ITEM_STATUSES, type ItemStatus } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

/**
 * Looked up by status for the pill and for each menu row, so every entry of `ITEM_STATUSES` needs
 * one here.
 */
const LOOKS = {
  active: { label: "inventory.form.statusActive", dot: "text-success-ink" },
  inactive: { label: "inventory.form.statusInactive", dot: "text-warning-ink" },
  archived: { label: "inventory.form.statusArchived", dot: "text-ink-3" },
} as const;

interface StatusMenuProps {
  status: ItemStatus;
  onChange: (status: ItemStatus) => void;
}

export function StatusMenu({ status, onChange }: StatusMenuProps) {
  const popover = usePopover();
  const label = translate("inventory.form.changeStatus");
  return (
    <>
      <StatusPill
        {...popover.button}
        tone={status}
        label={translate(LOOKS[status].label)}
        title={label}
        guide="inventory.item-form.status-select"
      />
      <PopoverPanel {...popover.panel} label={label} width={144} className="p-1">
        {ITEM_STATUSES.map((value) => (
          <PlainButton
            key={value}
            aria-pressed={value === status}
            data-start={value === status ? "" : undefined}
            className={classList("menu-row", value === status && "menu-row-active font-medium")}
            onClick={() => {
              // The current status can be clicked too and is reported like the others, so
              // `onChange` has to cope with an unchanged value. The menu closes without waiting
              // for a result.
              onChange(value);
              popover.close();
            }}
          >
            <span className={classList("size-1.5 rounded-full bg-current", LOOKS[value].dot)} />
            {translate(LOOKS[value].label)}
          </PlainButton>
        ))}
      </PopoverPanel>
    </>
  );
}
