import type { ComponentProps } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface CloseButtonProps extends Pick<ComponentProps<"button">, "onFocus" | "className"> {
  label?: string;
  onClick: () => void;
}

export function CloseButton({ label = translate("common.close"), className, ...rest }: CloseButtonProps) {
  return (
    <PlainButton aria-label={label} title={label} className={classList("close-button", className)} {...rest}>
      <Icon name="close" />
    </PlainButton>
  );
}
