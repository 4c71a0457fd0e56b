/*
 * The general chip with a menu that GST screens use, and two pickers built on it: one for the
 * return period and one for the registration. They hold no choice of their own: the caller passes
 * the current value and gets the new one through onPick or onChange. Only whether the menu is open
 * is kept here, in the popover.
 */
import {
  type GstPeriodKind,
  type GstRegistrationRef,
  gstPeriodLabel,
  recentGstPeriods,
} from "#shared/accounting/gst-periods.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { walkMenu } from "#ui/kit/popover/walk-list.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

interface GstPickerProps {
  icon: IconName;
  /** What is chosen now. */
  label: string;
  /** Names the list of choices. */
  title: string;
  width: number;
  /**
   * Matched against the value of each option to mark the chosen one. If none matches, the menu
   * opens with nothing marked, while the chip still shows its label.
   */
  value: string;
  /**
   * Values serve as React keys, so they must be unique within the list.
   */
  options: readonly { value: string; label: string }[];
  onPick: (value: string) => void;
  /**
   * Also the stem for the menu and its options: "x" gives "x-menu" and "x-option".
   */
  guide: string;
  mono?: boolean;
}

/** A button that says what a GST screen covers, and lists what else it could. */
export function GstPicker(props: GstPickerProps) {
  const { icon, label, title, width, value, options, onPick, guide, mono = false } = props;
  // One popover links the chip and the panel, so both must get their props from this same call.
  const popover = usePopover();
  return (
    <>
      <FilterChip {...popover.chip} icon={icon} label={label} guide={guide} />
      <PopoverPanel {...popover.panel} label={title} width={width} guide={`${guide}-menu`} className="p-1">
        {options.map((option) => {
          // Drives the pressed state, the bold style and the data-start mark. That mark is
          // undefined and not false when unchosen, so the attribute is left out altogether.
          const isChosen = option.value === value;
          return (
            <PlainButton
              key={option.value}
              data-kb-row=""
              data-start={isChosen || undefined}
              onKeyDown={(event) => {
                // The parent element holds the options, so the walk covers this menu alone. The
                // browser's own reaction is stopped only for keys that the walk has used; others
                // keep their normal effect.
                if (walkMenu(event.currentTarget.parentElement, event.nativeEvent)) event.preventDefault();
              }}
              aria-pressed={isChosen}
              className={classList(
                "menu-row h-auto! min-h-7.5 py-1 whitespace-normal!",
                mono && "input-mono",
                isChosen && "font-semibold text-accent-ink",
              )}
              onClick={() => {
                // Choosing the current value again is reported too, so callers must cope with a
                // pick that changes nothing.
                onPick(option.value);
                popover.close();
              }}
              guide={`${guide}-option`}
            >
              {option.label}
            </PlainButton>
          );
        })}
      </PopoverPanel>
    </>
  );
}

interface GstPeriodPickerProps {
  /**
   * Decides, along with today's business date, which periods are listed.
   */
  kind: GstPeriodKind;
  period: string;
  onChange: (period: string) => void;
  guide: string;
}

/** Which return period a GST screen covers. */
export const GstPeriodPicker = ({ kind, period, onChange, guide }: GstPeriodPickerProps) => (
  <GstPicker
    icon="calendar"
    label={gstPeriodLabel(period)}
    title={translate("reports.gst.periodLabel")}
    width={180}
    value={period}
    options={recentGstPeriods(kind, businessToday()).map((value) => ({
      value,
      label: gstPeriodLabel(value),
    }))}
    onPick={onChange}
    guide={guide}
  />
);

/**
 * Just what the label and the pick need. Without a GSTIN the label starts with a translated text
 * in its place, and an empty state is dropped along with its separator.
 */
type Registration = Pick<GstRegistrationRef, "id" | "gstin" | "state">;

/** "29ABCDE1234F1Z5 · Karnataka" */
const gstRegistrationPickLabel = ({ gstin, state }: Registration) =>
  [gstin || translate("reports.gst.noGstin"), state].filter(Boolean).join(" · ");

interface GstRegistrationPickerProps {
  /**
   * May be undefined while the caller's data is loading, as may the list.
   */
  registration: Registration | undefined;
  registrations: readonly Registration[] | undefined;
  onPick: (id: string) => void;
  guide?: string;
}

/** Whose return it is, for shops with several registrations. */
export function GstRegistrationPicker(props: GstRegistrationPickerProps) {
  const { registration, registrations = [], onPick, guide = "reports.gst.registration" } = props;
  // With fewer than two registrations there is nothing to choose, so no chip appears. Callers can
  // therefore render this without a check of their own.
  if (!registration || registrations.length < 2) return null;
  return (
    <GstPicker
      icon="snCompany"
      label={gstRegistrationPickLabel(registration)}
      title={translate("reports.gst.registrationLabel")}
      width={260}
      value={registration.id}
      options={registrations.map((one) => ({ value: one.id, label: gstRegistrationPickLabel(one) }))}
      onPick={onPick}
      guide={guide}
      mono
    />
  );
}
