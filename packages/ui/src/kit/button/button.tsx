import type { ComponentProps, ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { useNameInRow } from "#ui/kit/list/row-name.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { Spinner } from "./spinner.tsx";

export type ButtonVariant = "primary" | "ghost" | "subtle" | "danger" | "dangerSolid";

export type ButtonSize =
  | "sm"
  | "md"
  | "lg"
  | "commitBar"
  | "commitGhost"
  | "commitSave"
  /** The one Save at the end of an editor's rail. */
  | "railSave";

export interface ButtonProps extends ComponentProps<"button"> {
  variant?: ButtonVariant;
  size?: ButtonSize;
  /** Busy: takes no clicks and shows a spinner in place of the icon. */
  loading?: boolean;
  icon?: IconName;
  /** In its place, where it is no plain icon. */
  leftIcon?: ReactNode;
  guide?: string | undefined;
}

/** Inside a form this submits, unless it has something of its own to do. */
export function Button({
  variant = "primary",
  size = "md",
  loading = false,
  icon,
  leftIcon = icon && <Icon name={icon} />,
  disabled = false,
  className,
  guide,
  children,
  ...rest
}: ButtonProps) {
  const off = variant === "subtle" ? "subtleOff" : "off";
  const label = typeof children === "string" ? children : "";
  const name = useNameInRow(label);
  return (
    <button
      type={rest.onClick && "button"}
      disabled={disabled || loading}
      aria-busy={loading || undefined}
      aria-label={name === label ? undefined : name}
      className={classList(
        "button",
        `button-${size}`,
        `button-${disabled && !loading ? off : variant}`,
        className,
      )}
      {...guideId(guide)}
      {...rest}
    >
      {loading ? <Spinner size="sm" tone="current" /> : leftIcon}
      {children}
    </button>
  );
}
