import type { ReactNode } from "react";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

/** One text in place of a screen: no permission, or switched off. */
export function CenteredNotice({
  message,
  values = {},
}: {
  message: TextKey;
  values?: Record<string, string>;
}) {
  return (
    <p className="flex min-h-0 flex-1 items-center justify-center p-4 text-center text-ink-3">
      {translate(message, values)}
    </p>
  );
}

interface ListNoticeProps {
  icon?: IconName;
  title: string;
  hint?: ReactNode;
  /** The list could not be read. */
  failed?: boolean;
  /** What leads on: the main action first. */
  children?: ReactNode;
}

/** What stands below the head of a table that has no rows: nothing yet, no match, or not loaded. */
export function ListNotice({ icon, title, hint, failed = false, children }: ListNoticeProps) {
  return (
    <div role={failed ? "alert" : undefined} className="flex max-w-120 flex-col items-start gap-1 px-4 py-8">
      <Icon
        name={icon ?? (failed ? "alertCircle" : "search")}
        size={24}
        className={classList("mb-1", failed ? "text-danger-ink" : "text-ink-3")}
      />
      <h2 className="font-semibold">{title}</h2>
      {hint && <p className="whitespace-normal text-ink-2">{hint}</p>}
      {children && <div className="mt-2 flex gap-2">{children}</div>}
    </div>
  );
}
