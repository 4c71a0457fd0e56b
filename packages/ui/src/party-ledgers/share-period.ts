import { formatDayMonthYear } from "#shared/rules/business-date.ts";

export interface SharePeriod {
  from: string;
  to: string;
}

/** A date field may be empty or only half typed, and typed dates stand in any order. */
export const isSharePeriod = ({ from, to }: SharePeriod) => from !== "" && to !== "" && from <= to;

export const sharePeriodText = ({ from, to }: SharePeriod, joined: string) =>
  [from, to].filter(Boolean).map(formatDayMonthYear).join(joined);
