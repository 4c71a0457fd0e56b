import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";

interface AuthColumnProps {
  heading: TextKey;
  text?: ReactNode;
  guide?: string;
  children: ReactNode;
}

/** One thing to do, in the middle of the sign-in frame. */
export function AuthColumn({ heading, text, guide, children }: AuthColumnProps) {
  return (
    <div className="flex w-full max-w-85 flex-col gap-4" {...guideId(guide)}>
      <header className="flex flex-col gap-1">
        <h1 className="text-figure font-semibold">{translate(heading)}</h1>
        {text && <p className="text-ink-2">{text}</p>}
      </header>
      {children}
    </div>
  );
}
