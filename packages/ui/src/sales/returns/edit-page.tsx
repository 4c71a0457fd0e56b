/*
 * Decides whether an issued return can be opened in the composer. It reads the return and its
 * editability side by side, then settles on one of four outcomes in a fixed order: a failure, a
 * pending view, a notice with the blocking reason, or the composer. Failure is tested before
 * missing data, so a failed read is not shown as still loading.
 */
import type { ReactNode } from "react";
import { useParams } from "react-router";
import { api } from "#ui/api/endpoints.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { readOf, useReadNow } from "#ui/data/reads.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { RETURN_ROUTES } from "#ui/paths/sales.ts";
import { ReturnComposer } from "./composer.tsx";

/** Opens an issued return for changes, or says why it has to stay as it is. */
export function SalesReturnEditPage() {
  const { returnId } = useParams();
  const { row: goods, error, retry } = useFresh(readOf(api.returns.get, returnId));
  const editability = useReadNow(api.returns.editability, returnId);
  const failure = error ?? editability.error;
  if (failure) {
    // Repeats only the reads that failed. The two tests are independent, so when both failed one
    // press repeats both.
    const readAgain = () => {
      if (error) retry();
      if (editability.error) void editability.refetch();
    };
    return (
      <NoEdit>
        <LoadFailed error={failure} refetch={readAgain} title={translate("returns.detail.loadError")} />
      </NoEdit>
    );
  }
  // Both answers must be in before the composer opens, so a blocked return is not shown as
  // editable meanwhile.
  if (!goods || !editability.data) return <DetailPending error={null} />;
  const { editBlockedReason } = editability.data;
  if (editBlockedReason) {
    return (
      <NoEdit number={goods.returnNumber}>
        <CenteredNotice message={`returns.editBlocked.${editBlockedReason}`} />
      </NoEdit>
    );
  }
  return <ReturnComposer edit={goods} />;
}

function NoEdit({ number, children }: { number?: string; children: ReactNode }) {
  usePageHeader({ title: number ?? translate("returns.detail.title"), backTo: RETURN_ROUTES.list });
  return children;
}
