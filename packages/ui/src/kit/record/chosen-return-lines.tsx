import type { ReactNode } from "react";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

interface ChosenReturnLinesProps {
  lines: readonly { id: string; name: string; quantity: string; value: string }[];
  className: string;
  /** Under the lines, which scroll alone. */
  children?: ReactNode;
}

/** The goods that were chosen to go back, beside the table in which they are. */
export const ChosenReturnLines = ({ lines, className, children }: ChosenReturnLinesProps) => (
  <section className={classList("flex flex-1 flex-col", className)}>
    <header className="flex flex-none items-baseline justify-between gap-2 pb-1">
      <h2 className="text-read font-semibold">{translate("returns.compose.summary")}</h2>
      <span className="text-label text-ink-3">
        {pluralize(
          lines.length,
          translate("returns.compose.itemSelected"),
          translate("returns.compose.itemsSelected"),
        )}
      </span>
    </header>
    <div className="min-h-0 overflow-y-auto">
      {lines.length === 0 && <p className="text-ink-3">{translate("returns.compose.noneSelected")}</p>}
      {lines.map(({ id, name, quantity, value }) => (
        <div key={id} className="flex gap-3 py-0.5">
          <span title={name} className="truncate text-ink-2">
            {name}
          </span>
          <span className="flex-1 whitespace-nowrap text-ink-3">× {quantity}</span>
          <span>{value}</span>
        </div>
      ))}
    </div>
    {children}
  </section>
);
