/*
 * Two notes for GST reports: one says what a report leaves out, the other compares the report with
 * the books. The second works on rows that already carry their difference, and shows one line of
 * agreement or a warning that lists the rows that differ.
 */
import type { GstReconciliationRow } from "#shared/accounting/gst-periods.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

/**
 * These values end up in translation keys as they are, except "gst-comp", whose text is stored
 * under "comp".
 */
export type GstCoverageReport = "gstr1" | "gstr2" | "gstr3b" | "gstr9" | "gst-comp";

/** What a GST working paper leaves out. */
export const GstCoverageNote = ({ report }: { report: GstCoverageReport }) => (
  <p className="text-label text-ink-3" {...guideId("reports.gst.coverage")}>
    <strong className="font-semibold text-ink-2">{translate("reports.gst.coverage.lead")}</strong>{" "}
    {translate(`reports.gst.coverage.${report === "gst-comp" ? "comp" : report}`)}
  </p>
);

/** Whether a GST report says the same as the books. */
export function GstReconciliationNotice({ rows }: { rows: readonly GstReconciliationRow[] | undefined }) {
  // No rows, or none loaded yet, shows nothing: agreement may only be claimed once something was
  // compared.
  if (!rows?.length) return null;
  // Compared as text, so the difference must come with exactly two decimals: "0" would count as
  // differing.
  const differing = rows.filter(({ difference }) => difference !== "0.00");
  const guide = guideId("reports.gst.reconciliation");
  if (differing.length === 0) {
    return (
      <p role="status" className="flex items-center gap-1.5 text-label text-ink-3" {...guide}>
        <Icon name="check" />
        {translate("reports.gst.reconciled")}
      </p>
    );
  }
  // Only the differing rows are listed. Side and head together form the key, so a pair may occur
  // once.
  return (
    <div {...guide}>
      <Note tone="warning">
        <p className="font-medium">{translate("reports.gst.unreconciled")}</p>
        <ul>
          {differing.map(({ side, head, report, books }) => (
            <li key={`${side} ${head}`}>
              {translate(`reports.gst.side.${side}`)} {head.toUpperCase()}:{" "}
              {translate("reports.gst.reportSays")} {formatRupees(report)} ·{" "}
              {translate("reports.gst.booksSay")} {formatRupees(books)}
            </li>
          ))}
        </ul>
      </Note>
    </div>
  );
}
