import type { GstReportMeta } from "#shared/accounting/gst-periods.ts";
import {
  GstCoverageNote,
  type GstCoverageReport,
  GstReconciliationNotice,
} from "#ui/accounting/gst/notices.tsx";
import { Gstr1PartialNotice } from "../gstr1/notices.tsx";

const GST_REPORTS: readonly GstCoverageReport[] = ["gstr2", "gstr3b", "gstr9", "gst-comp"];

interface GstTableNoticesProps {
  reportId: string;
  gst: GstReportMeta | undefined;
}

/** What to know before a GST report is filed; nothing for other reports. */
export function GstTableNotices({ reportId, gst }: GstTableNoticesProps) {
  const report = GST_REPORTS.find((id) => id === reportId);
  if (!report) return null;
  return (
    <>
      <GstCoverageNote report={report} />
      <Gstr1PartialNotice registration={gst?.registration} />
      <GstReconciliationNotice rows={gst?.reconciliation} />
    </>
  );
}
