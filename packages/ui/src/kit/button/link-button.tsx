import type { ComponentProps } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";

const LOOK =
  "w-fit text-accent-ink underline-offset-2 hover:underline disabled:cursor-not-allowed disabled:text-ink-off";

/** A button that reads as a link: for the ways around what the form is for. */
export function LinkButton({ className, ...rest }: ComponentProps<"button">) {
  return <button type="button" className={classList(LOOK, className)} {...rest} />;
}
