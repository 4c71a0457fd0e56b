/*
 * Offers the recent return periods of one kind, as of today's business date, through the general
 * GST picker. The chosen period belongs to the caller, which gets a pick through onChange and
 * passes the new period back in.
 */
import { type GstPeriodKind, gstPeriodLabel, recentGstPeriods } from "#shared/accounting/gst-periods.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { GstPicker } from "./picker.tsx";

interface GstPeriodPickerProps {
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
