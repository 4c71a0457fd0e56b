import { PlainButton } from "#ui/kit/button/plain-button.tsx";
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
  <PlainButton
    aria-pressed={active}
    className={classList("filter-chip filter-chip-toolbar", active && "filter-chip-active")}
    onClick={onClick}
    guide={guide}
  >
    {icon && <Icon name={icon} />}
    {label}
  </PlainButton>
);
