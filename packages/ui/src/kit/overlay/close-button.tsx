import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface CloseButtonProps {
  label?: string;
  onClick: () => void;
  className?: string;
}

export function CloseButton({ label = translate("common.close"), onClick, className }: CloseButtonProps) {
  return (
    <PlainButton
      aria-label={label}
      title={label}
      className={classList("close-button", className)}
      onClick={onClick}
    >
      <Icon name="close" />
    </PlainButton>
  );
}
