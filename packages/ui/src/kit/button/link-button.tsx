import type { ComponentProps } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

const LOOK =
  "w-fit text-accent-ink underline-offset-2 hover:underline disabled:cursor-not-allowed disabled:text-ink-off";

interface LinkButtonProps extends ComponentProps<"button"> {
  guide?: string | undefined;
}

/** A button that reads as a link: for the ways around what the form is for. */
export function LinkButton({ guide, className, ...rest }: LinkButtonProps) {
  return <button type="button" className={classList(LOOK, className)} {...guideId(guide)} {...rest} />;
}
