import type { ComponentProps } from "react";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { useNameInRow } from "#ui/kit/list/row-name.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

interface IconButtonProps extends Omit<ComponentProps<"button">, "children"> {
  icon: IconName;
  label: string;
  /** Red once it is pointed at. */
  danger?: boolean;
  guide?: string | undefined;
}

/** A picture that acts, named for those who do not know it. */
export const IconButton = ({ icon, label, danger, guide, className, ...rest }: IconButtonProps) => (
  <PlainButton
    title={label}
    aria-label={useNameInRow(label)}
    className={classList(
      ICON_BUTTON_CLASS,
      danger && "hover:bg-danger-soft hover:text-danger-ink",
      className,
    )}
    {...rest}
    guide={guide}
  >
    <Icon name={icon} />
  </PlainButton>
);
