import { guideId } from "#ui/guides/registry.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface ActionButtonProps {
  icon: IconName;
  label: string;
  /** Without it the button shows that the action exists, and does nothing. */
  onClick?: (() => void) | undefined;
  /** Why it does nothing, or what it does; the label where there is nothing to add. */
  title?: string | undefined;
  guide: string;
}

/** An action in a row or a head. A click on it does not reach what lies under it. */
export function DetailIconButton({ icon, label, onClick, title = label, guide }: ActionButtonProps) {
  return (
    <button
      type="button"
      title={title}
      aria-label={label}
      aria-disabled={!onClick || undefined}
      className={classList(ICON_BUTTON_CLASS, !onClick && "cursor-not-allowed text-ink-off!")}
      onClick={(event) => {
        event.stopPropagation();
        onClick?.();
      }}
      {...guideId(guide)}
    >
      <Icon name={icon} />
    </button>
  );
}

/** An action at the foot of a record, as wide as those beside it. */
export function DetailActionButton(props: ActionButtonProps & { primary?: boolean }) {
  const { icon, label, onClick, title = label, primary = false, guide } = props;
  const look = primary ? "button-primary" : "button-ghost";
  return (
    <button
      type="button"
      title={title}
      aria-disabled={!onClick || undefined}
      className={classList(
        "button button-md min-w-0 flex-1!",
        onClick ? look : "cursor-not-allowed button-off",
      )}
      onClick={onClick}
      {...guideId(guide)}
    >
      <Icon name={icon} />
      {label}
    </button>
  );
}
