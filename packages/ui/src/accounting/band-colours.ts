/** From money that is not due yet to money that is long overdue. */
export const BAND_COLOURS = {
  fine: "var(--success-ink)",
  soon: "color-mix(in oklab, var(--warning-ink) 55%, var(--surface))",
  late: "var(--warning-ink)",
  overdue: "var(--danger)",
} as const;
