import { guideId } from "#ui/guides/registry.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";

interface IconButtonProps {
  icon: IconName;
  label: string;
  guide: string;
  onClick: () => void;
}

/** A picture that acts, named for those who do not know it. */
export const IconButton = ({ icon, label, guide, onClick }: IconButtonProps) => (
  <button
    type="button"
    title={label}
    aria-label={label}
    className={ICON_BUTTON_CLASS}
    onClick={onClick}
    {...guideId(guide)}
  >
    <Icon name={icon} />
  </button>
);
