import { guideId } from "#ui/guides/registry.ts";
import { Button, type ButtonProps } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";

interface ActionButtonProps extends Pick<ButtonProps, "variant"> {
  /** Nothing is drawn for an action that does not apply. */
  action: MenuAction | undefined;
  guide: string;
}

/** An action of a bill as a button. */
export function ActionButton({ action, guide, variant = "ghost" }: ActionButtonProps) {
  if (!action) return null;
  const { label, icon, inert, onSelect } = action;
  return (
    <Button
      type="button"
      variant={variant}
      disabled={inert}
      leftIcon={icon && <Icon name={icon} />}
      onClick={onSelect}
      {...guideId(guide)}
    >
      {label}
    </Button>
  );
}
