import type { GstReportMeta } from "#shared/accounting/gst-periods.ts";
import type { Gstr1Response } from "#shared/reports/gstr1.ts";
import {
  GstCoverageNote,
  type GstCoverageReport,
  GstReconciliationNotice,
} from "#ui/accounting/gst/notices.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Note } from "#ui/kit/overlay/note.tsx";

const GST_REPORTS: readonly GstCoverageReport[] = ["gstr2", "gstr3b", "gstr9", "gst-comp"];

/** What to know before a GST report is filed; nothing for other reports. */
export function GstTableNotices({ reportId, gst }: { reportId: string; gst: GstReportMeta | undefined }) {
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

/** Without its state, a shop cannot tell which sales leave it. */
export const Gstr1StateNotice = ({ registration }: Pick<Gstr1Response, "registration">) =>
  registration && !registration.state ? (
    <div {...guideId("reports.gst.no-state")}>
      <Note tone="warning">{translate("reports.gst.noState")}</Note>
    </div>
  ) : null;

/** A return is filed for all branches of a registration. */
export const Gstr1PartialNotice = ({ registration }: { registration?: { partial: boolean } | undefined }) =>
  registration?.partial ? (
    <div {...guideId("reports.gst.partial")}>
      <Note tone="warning">{translate("reports.gst.partial")}</Note>
    </div>
  ) : null;
