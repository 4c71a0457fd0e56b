import { createContext, type ReactNode, useContext, useId, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { FaultContext } from "#ui/kit/fields/unfinished.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { useNameInRow } from "#ui/kit/list/row-name.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { SettingsError } from "./notice.tsx";

/** The label of a row, for the control in it. */
const RowContext = createContext<{ id?: string; label?: string }>({});

/** Names a control: after its row, or by a name of its own where a row holds several. */
export function useControlName(ariaLabel?: string): { id?: string; "aria-label"?: string } {
  const row = useContext(RowContext);
  const name = useNameInRow(ariaLabel ?? "");
  return name ? { "aria-label": name } : { id: row.id, "aria-label": row.label };
}

/** What the settings search recognises a row by. */
export const SETTINGS_ROW_SELECTOR = "[data-settings-row]";

export interface SettingsRowProps {
  label: string;
  icon?: IconName;
  desc?: string;
  /** Shown as it is, and cannot be changed. */
  inert?: boolean;
  comingSoon?: boolean;
  error?: string;
  /** The control below its label. */
  stacked?: boolean;
  children?: ReactNode;
}

/** A row whose texts are ready. */
export function SettingsRow(props: SettingsRowProps) {
  const { label, icon, desc, inert = false, comingSoon, stacked = false, children } = props;
  const id = useId();
  const [fault, tellFault] = useState<string>();
  const error = props.error ?? fault;
  return (
    <div
      data-settings-row=""
      inert={inert}
      aria-disabled={inert || undefined}
      className={classList(
        "flex min-h-11 flex-wrap gap-x-4 border-b border-line-soft py-1.5 last:border-b-0",
        stacked ? "flex-col gap-y-1" : "items-start",
        inert && "opacity-[0.38]",
      )}
    >
      <div className={classList("flex flex-col py-1.5", stacked ? "flex-none pb-0" : "w-70 flex-none")}>
        <span className="flex items-center gap-2">
          {icon && <Icon name={icon} className="text-ink-3" />}
          <label htmlFor={id} className="font-medium">
            {label}
          </label>
          {comingSoon && <ToneBadge tone="accent">{translate("nav.comingSoon")}</ToneBadge>}
        </span>
        {desc && <span className="text-label text-ink-3">{desc}</span>}
      </div>
      <div
        className={classList("flex flex-col", stacked ? "w-full min-w-0" : "min-w-70 max-w-106 flex-none")}
      >
        <div className="flex min-h-8 flex-wrap items-center gap-2">
          <RowContext value={{ id, label }}>
            <FaultContext value={tellFault}>{children}</FaultContext>
          </RowContext>
        </div>
        {error && (
          // Its text wraps, so that the control stays where it is.
          <div className="w-0 min-w-full">
            <SettingsError>{error}</SettingsError>
          </div>
        )}
      </div>
    </div>
  );
}
