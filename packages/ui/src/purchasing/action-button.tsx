import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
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
    <IconButton
      icon={icon}
      label={label}
      title={title}
      aria-disabled={!onClick || undefined}
      className={onClick ? undefined : "cursor-not-allowed text-ink-off!"}
      onClick={(event) => {
        event.stopPropagation();
        onClick?.();
      }}
      guide={guide}
    />
  );
}

/** An action at the foot of a record, as wide as those beside it. */
export function DetailActionButton(props: ActionButtonProps & { primary?: boolean }) {
  const { icon, label, onClick, title = label, primary = false, guide } = props;
  const look = primary ? "button-primary" : "button-ghost";
  return (
    <PlainButton
      title={title}
      aria-disabled={!onClick || undefined}
      className={classList(
        "button button-md min-w-fit flex-1!",
        onClick ? look : "cursor-not-allowed button-off",
      )}
      onClick={onClick}
      guide={guide}
    >
      <Icon name={icon} />
      {label}
    </PlainButton>
  );
}
