/*
 * Draws the tabs that switch between views. `tabPills` turns each description into a `TabPill`,
 * marks the one whose key equals `open`, and hands that key to `onOpen` on a click. The open tab
 * is the caller's state, so the mark moves only when `open` changes.
 */
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCount } from "#ui/lib/money-format.ts";

interface TabPillProps {
  label: string;
  /**
   * 0 is shown as a number; only undefined leaves the count out.
   */
  count?: number;
  active?: boolean;
  inert?: boolean;
  /** Colours the count while another tab is open: someone has to act on it. */
  tone?: "amber" | "red";
  onClick: () => void;
  guide?: string;
}

const TONES = { amber: "text-warning-ink font-medium", red: "text-danger-ink font-medium" };

/** One view of a list. */
export function TabPill({ label, count, active = false, inert = false, tone, onClick, guide }: TabPillProps) {
  // With `tone` "red", a count of 3 is coloured while the tab is closed. It turns grey once the
  // tab is open, inert or down to 0.
  return (
    <PlainButton
      role="tab"
      aria-selected={active}
      aria-disabled={inert || undefined}
      className="tab-pill"
      onClick={() => {
        if (!inert) onClick();
      }}
      guide={guide}
    >
      {label}
      {count !== undefined && (
        <span
          className={classList(
            "text-label",
            tone && count > 0 && !active && !inert ? TONES[tone] : "font-normal text-ink-3",
          )}
        >
          {formatCount(count)}
        </span>
      )}
    </PlainButton>
  );
}

interface TabsOptions<Name extends string> {
  open: Name;
  onOpen: (name: Name) => void;
  /**
   * A tab whose key is missing here is drawn without a number.
   */
  counts?: Partial<Record<Name, number>> | undefined;
  /** "customers.customer-list" */
  guide: string;
}

/** The views of a list or form, in its `ListTabBar`. */
export const tabPills = <Name extends string>(
  tabs: readonly ({ key: Name; labelKey: TextKey } & Pick<TabPillProps, "inert" | "tone">)[],
  { open, onOpen, counts, guide }: TabsOptions<Name>,
) =>
  tabs.map(({ key, labelKey, ...look }) => (
    <TabPill
      {...look}
      key={key}
      label={translate(labelKey)}
      count={counts?.[key]}
      active={key === open}
      onClick={() => onOpen(key)}
      guide={`${guide}.tab-${key}`}
    />
  ));
