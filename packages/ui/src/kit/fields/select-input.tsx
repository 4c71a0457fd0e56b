import type { ComponentProps } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface SelectInputProps extends ComponentProps<"select"> {
  invalid?: boolean;
  wrapperClassName?: string;
  guide?: string | undefined;
}

/** A native select; its choices open in the kit's own menu. */
export function SelectInput({ invalid, className, wrapperClassName, guide, ...rest }: SelectInputProps) {
  return (
    <div className={classList("relative w-full", wrapperClassName)}>
      <select
        {...rest}
        aria-invalid={invalid || rest["aria-invalid"]}
        className={classList("field-box input-md input-field appearance-none truncate pr-8", className)}
        {...guideId(guide)}
      />
      <Icon
        name="chevronDown"
        className="pointer-events-none absolute top-1/2 right-2 -translate-y-1/2 text-ink-3"
      />
    </div>
  );
}
