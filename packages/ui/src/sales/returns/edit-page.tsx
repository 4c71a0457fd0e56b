import { useParams } from "react-router";
import { useReturnEditability, useReturnToEdit } from "#ui/data/sales-returns.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { RETURN_ROUTES } from "#ui/paths/sales.ts";
import { ReturnComposer } from "./composer.tsx";

/** Opens an issued return for changes, or says why it has to stay as it is. */
export function SalesReturnEditPage() {
  const { returnId } = useParams();
  const { row: goods, error } = useReturnToEdit(returnId);
  const editability = useReturnEditability(returnId);
  if (error || editability.isError) return <NoEdit reason="returns.detail.loadError" />;
  if (!goods || !editability.data) return <DetailPending error={null} />;
  const { editBlockedReason } = editability.data;
  if (editBlockedReason) {
    return <NoEdit number={goods.returnNumber} reason={`returns.editBlocked.${editBlockedReason}`} />;
  }
  return <ReturnComposer edit={goods} />;
}

function NoEdit({ number, reason }: { number?: string; reason: TextKey }) {
  usePageHeader(number ?? translate("returns.detail.title"), undefined, false, undefined, RETURN_ROUTES.list);
  return <CenteredNotice message={reason} />;
}
