/*
 * Labels a month, picks the default one and names its financial year through the shared period
 * rules.
 */
import { defaultGstPeriod, fyPeriodKey, monthPeriodLabel } from "#shared/accounting/gst-periods.ts";
import { businessToday, financialYearStartYear } from "#shared/rules/business-date.ts";

/** "Sep 2026" */
export const formatGstMonth = (month: string | null | undefined) => (month ? monthPeriodLabel(month) : "-");

/**
 * Reads the business day at each call, so a kept result can go stale.
 */
export const previousGstMonth = () => defaultGstPeriod("month", businessToday());

/** "2026-27" for any month from April 2026 on. */
export const financialYearOfMonth = (month: string) => fyPeriodKey(financialYearStartYear(month)).slice(2);
