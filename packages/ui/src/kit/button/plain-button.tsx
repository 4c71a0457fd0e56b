import type { ComponentProps } from "react";
import { guideId } from "#ui/guides/registry.ts";

interface PlainButtonProps extends Omit<ComponentProps<"button">, "type"> {
  guide?: string | undefined;
}

/** A button with no look of its own. It never submits the form around it. */
export const PlainButton = ({ guide, ...rest }: PlainButtonProps) => (
  <button type="button" {...guideId(guide)} {...rest} />
);
