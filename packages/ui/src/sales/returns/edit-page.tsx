import { useParams } from "react-router";
import { useReturn, useReturnEditability } from "#ui/data/sales-returns.ts";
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
  const goods = useReturn(returnId);
  const editability = useReturnEditability(returnId);
  if (goods.isPending || editability.isPending) return <DetailPending error={null} />;
  if (!goods.data || !editability.data) return <NoEdit reason="returns.detail.loadError" />;
  const { editBlockedReason } = editability.data;
  if (editBlockedReason) {
    return <NoEdit number={goods.data.returnNumber} reason={`returns.editBlocked.${editBlockedReason}`} />;
  }
  return <ReturnComposer edit={goods.data} />;
}

function NoEdit({ number, reason }: { number?: string; reason: TextKey }) {
  usePageHeader(number ?? translate("returns.detail.title"), undefined, false, undefined, RETURN_ROUTES.list);
  return <CenteredNotice message={reason} />;
}
