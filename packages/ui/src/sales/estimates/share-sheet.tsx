/*
 * Draws the share dialog of one estimate. The share link is read by the estimate's id, and its
 * expiry and revision dates become two lines of text. Link, lines, print target and title then go
 * to the shared document dialog, with a validity label only where the estimate has a `validUntil`.
 */
import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DocumentShareDialog } from "#ui/sharing/document-share-dialog.tsx";
import { estimatePrintTarget, formatDateOrDash } from "./estimate.ts";

interface EstimateShareSheetProps {
  estimate: EstimateResponse;
  onClose: () => void;
}

export function EstimateShareSheet({ estimate, onClose }: EstimateShareSheetProps) {
  const { id, estimateNumber, validUntil } = estimate;
  const { data: link } = useRead(api.sharing.estimate, id);
  // Stays undefined until the link has been read, so no date is formatted from missing data; the
  // dialog gets an empty list meanwhile.
  const facts = link && [
    `${translate("estimates.share.expiresOn")} ${formatDayMonthYear(link.expiresAt)}`,
    `${translate("estimates.share.revisedOn")} ${formatDayMonthYear(link.revisedAt)}`,
  ];
  return (
    <DocumentShareDialog
      kind="estimate"
      document={estimate}
      reference={estimateNumber}
      title={`${translate("estimates.share.title")} ${estimateNumber}`}
      walkIn={translate("estimates.list.walkin")}
      link={link}
      linkFacts={facts ?? []}
      print={estimatePrintTarget(estimate)}
      guide="estimates.estimate-list.share-sheet"
      onClose={onClose}
      {...(validUntil && {
        statusLabel: `${translate("estimates.share.validUntil")} ${formatDateOrDash(validUntil)}`,
      })}
    />
  );
}
