import { Button, type ButtonProps } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

interface SubmitButtonProps extends ButtonProps {
  guide: string;
}

/** The one thing that Enter does on a screen of the sign-in frame. */
export function SubmitButton({ guide, className, disabled, loading, ...rest }: SubmitButtonProps) {
  const kept = useKeptFocus({ disabled, loading });
  return (
    <Button
      size="commitSave"
      className={classList("w-full", className)}
      data-enter-submit=""
      guide={guide}
      {...rest}
      {...kept}
    />
  );
}
