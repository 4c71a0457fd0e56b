import type { ComponentProps } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";

interface TextAreaProps extends ComponentProps<"textarea"> {
  invalid?: boolean;
  minHeight?: number;
  guide?: string | undefined;
}

export function TextArea({ invalid, minHeight = 68, guide, className, style, ...rest }: TextAreaProps) {
  return (
    <textarea
      {...rest}
      aria-invalid={invalid || rest["aria-invalid"]}
      className={classList("field-box input-field resize-y py-1.5 text-body", className)}
      style={{ minHeight: rem(minHeight), ...style }}
      {...guideId(guide)}
    />
  );
}
