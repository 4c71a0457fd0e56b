import { useParams } from "react-router";
import { useReturn, useReturnEditability } from "#ui/data/sales-returns.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { DetailPending } from "../bills/detail/detail-body.tsx";
import { ReturnComposer } from "./composer.tsx";

/** Opens an issued return for changes, or says why it has to stay as it is. */
export function SalesReturnEditPage() {
  const { returnId } = useParams();
  const goods = useReturn(returnId);
  const editability = useReturnEditability(returnId);
  if (goods.isPending || editability.isPending) return <DetailPending error={null} />;
  if (!goods.data || !editability.data) return <CenteredNotice message="returns.detail.loadError" />;
  const { editBlockedReason } = editability.data;
  if (editBlockedReason) return <CenteredNotice message={`returns.editBlocked.${editBlockedReason}`} />;
  return <ReturnComposer edit={goods.data} />;
}
