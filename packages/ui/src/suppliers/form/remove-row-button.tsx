import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface RemoveRowButtonProps {
  /** Keeps its place, so that the fields of all rows line up. */
  hidden?: boolean;
  onClick: () => void;
}

export function RemoveRowButton({ hidden = false, onClick }: RemoveRowButtonProps) {
  const label = translate("common.remove");
  return (
    <button
      type="button"
      title={label}
      aria-label={label}
      className={classList(ICON_BUTTON_CLASS, hidden && "invisible")}
      onClick={onClick}
    >
      <Icon name="close" />
    </button>
  );
}
