import { guideId } from "#ui/guides/registry.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface ToggleChipProps {
  label: string;
  icon?: IconName;
  active: boolean;
  onClick: () => void;
  guide?: string;
}

/** A button of a list's bar that stays pressed while it is on. */
export const ToggleChip = ({ label, icon, active, onClick, guide }: ToggleChipProps) => (
  <button
    type="button"
    aria-pressed={active}
    className={classList("filter-chip filter-chip-toolbar", active && "filter-chip-active")}
    onClick={onClick}
    {...guideId(guide)}
  >
    {icon && <Icon name={icon} />}
    {label}
  </button>
);
