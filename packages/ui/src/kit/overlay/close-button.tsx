import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface CloseButtonProps {
  label: string;
  onClick: () => void;
  className?: string;
}

export function CloseButton({ label, onClick, className }: CloseButtonProps) {
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      className={classList("close-button", className)}
      onClick={onClick}
    >
      <Icon name="close" />
    </button>
  );
}
