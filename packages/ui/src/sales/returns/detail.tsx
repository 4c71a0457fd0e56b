/*
 * Shows one return in a drawer and offers what can still be done about it. The modal reads the
 * return by id, and useReturnChanges combines permissions, the void state and the server's answer
 * into three flags. Those flags decide whether there is a footer and which buttons it holds.
 * Editing leaves for another route, while voiding and deleting both go through takeBackReturn,
 * which asks for confirmation and a reason before it calls the server.
 */
import { useNavigate } from "react-router";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { RETURN_VOIDED_STATUS } from "#shared/documents/settlement.ts";
import { api } from "#ui/api/endpoints.ts";
import { EarlierMonthNote } from "#ui/data/earlier-month.tsx";
import { useRead, useReadNow } from "#ui/data/reads.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { RecordDrawer } from "#ui/kit/record/record-drawer.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { RETURN_ROUTES } from "#ui/paths/sales.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ReturnActivityPane, ReturnSummaryPane } from "./detail-panes.tsx";
import { ReturnStatusPill } from "./status-pill.tsx";

const GUIDES = {
  panel: "returns.return-detail.panel",
  close: "returns.return-detail.close",
  tabs: "returns.return-detail.tab",
};

interface ReturnDetailModalProps {
  returnId: string;
  onClose: () => void;
  /** Stands beside the list of returns, in place of over another screen. */
  isBesideList?: boolean;
}

/** One return, with what may still be done about it. */
export function ReturnDetailModal({ returnId, onClose, isBesideList = false }: ReturnDetailModalProps) {
  // Until the read answers, goods is undefined: the drawer then has a general title, no panes, no
  // badge and no footer. The hook below still runs with undefined, since hooks must be called in
  // the same order on every render.
  const { data: goods, error, refetch } = useRead(api.returns.get, returnId);
  const changes = useReturnChanges(goods);
  return (
    <RecordDrawer
      title={goods?.returnNumber ?? translate("returns.detail.title")}
      badge={goods && <ReturnStatusPill status={goods.status} />}
      onClose={onClose}
      problem={error && { error, refetch, title: translate("returns.detail.loadError") }}
      panes={
        goods
          ? {
              // The panes are handed over as functions, so an element is created only when the
              // drawer calls for it.
              summary: () => <ReturnSummaryPane goods={goods} />,
              activity: () => <ReturnActivityPane goods={goods} />,
            }
          : null
      }
      banner={goods?.status === RETURN_VOIDED_STATUS && <VoidedBanner reason={goods.voidReason} />}
      footer={
        goods &&
        Object.values(changes).includes(true) && (
          <ReturnActions goods={goods} changes={changes} onDeleted={onClose} />
        )
      }
      floats={!isBesideList}
      guides={GUIDES}
    />
  );
}

/**
 * The reason is optional: null or an empty text leaves just the title and the explanation.
 */
function VoidedBanner({ reason }: { reason: string | null }) {
  return (
    <section className="grid flex-none gap-1 border-b border-line bg-danger-soft px-4 py-2">
      <b className="font-semibold text-danger-ink">{translate("returns.detail.voidedBannerTitle")}</b>
      <p>{translate("returns.detail.voidedBannerBody")}</p>
      {reason && <p className="text-ink-2">{reason}</p>}
    </section>
  );
}

/** What the person and the server still allow for a return. */
function useReturnChanges(goods: ReturnResponse | undefined) {
  // The comparison with null is strict on purpose of loading: while goods is undefined this is
  // false, so nothing is offered for a return that is not there yet.
  const isLive = goods?.voidedAt === null;
  const canEdit = usePermission("returns.edit_issued");
  const canVoid = usePermission("billing.invoice.void") && isLive;
  // The id is passed only for a live return that the person may edit; otherwise the hook gets
  // null. The edit and delete flags both rest on this answer.
  const { data: editability } = useReadNow(api.returns.editability, canEdit && isLive ? goods.id : null);
  // Only an explicit null reason allows editing or deleting. While the answer is missing, the
  // comparison is undefined === null, which is false, so those buttons stay away until the server
  // has spoken. Voiding needs no such answer. The values must be real booleans, because the footer
  // looks for true with includes.
  return {
    edit: editability?.editBlockedReason === null,
    void: canVoid,
    delete: canVoid && editability?.deleteBlockedReason === null,
  };
}

interface ReturnActionsProps {
  goods: ReturnResponse;
  changes: ReturnType<typeof useReturnChanges>;
  onDeleted: () => void;
}

/**
 * Deleting is the one action with a follow-up: onDeleted runs only when takeBackReturn resolves to
 * something truthy, so a deletion that did not go through leaves the drawer open. After voiding
 * the drawer stays, since the return is still on record.
 */
function ReturnActions({ goods, changes, onDeleted }: ReturnActionsProps) {
  const navigate = useNavigate();
  return (
    <>
      {changes.edit && (
        <Button
          variant="ghost"
          onClick={() => void navigate(RETURN_ROUTES.editFor(goods.id))}
          guide="returns.return-detail.edit"
        >
          {translate("returns.detail.edit")}
        </Button>
      )}
      {changes.void && (
        <Button
          variant="danger"
          onClick={() => void takeBackReturn(goods, "void")}
          guide="returns.return-detail.void"
        >
          {translate("returns.detail.void")}
        </Button>
      )}
      {changes.delete && (
        <Button
          variant="subtle"
          onClick={async () => (await takeBackReturn(goods, "delete")) && onDeleted()}
          guide="returns.return-detail.delete"
        >
          {translate("returns.detail.delete")}
        </Button>
      )}
    </>
  );
}

/** Only what settled an invoice is owed on it again. The rest comes back from the customer, or off his credit. */
function whereMoneyWent({ refundMethod, refunded, appliedToInvoice, creditAllocations }: ReturnResponse) {
  // Owed again means that some of the value went to an invoice, either the return's own or one
  // named in the credit allocations.
  const isOwed = Number(appliedToInvoice) > 0 || creditAllocations.length > 0;
  const isCredit = refundMethod === "credit";
  const back = isCredit ? "returns.detail.takeCredit" : "returns.detail.takeBack";
  // The sentence about getting money back is dropped when nothing was refunded, and also for a
  // credit that settled an invoice. With "300.00" refunded and "200.00" applied, a cash return
  // gives takeBack, but a credit return gives null. The same credit with nothing applied and no
  // allocations gives takeCredit.
  return { isOwed, back: Number(refunded) > 0 && !(isCredit && isOwed) ? back : null } as const;
}

/** Reverses a return, which stays on record as cancelled or leaves every list. */
function takeBackReturn(goods: ReturnResponse, mode: "void" | "delete") {
  // The amount filled in is what was refunded, not the total of the return.
  const fill = (text: string) =>
    fillPlaceholders(text, { number: goods.returnNumber, amount: formatRupees(goods.refunded) });
  // This picks the wording only. A void that leaves nothing owed gets its own body text; a
  // deletion uses the same body either way.
  const given = whereMoneyWent(goods);
  return askDeed({
    title: fill(translate(`returns.detail.${mode}Title`)),
    text: (
      <>
        <p>
          {fill(
            translate(
              mode === "void" && !given.isOwed
                ? "returns.detail.voidBodySettled"
                : `returns.detail.${mode}Body`,
            ),
          )}
        </p>
        {given.back && <p>{fill(translate(given.back))}</p>}
        <EarlierMonthNote date={goods.returnDate} />
      </>
    ),
    confirmLabel: translate(`returns.detail.${mode}`),
    asksReason: { label: translate("returns.detail.voidReason"), guide: "returns.return-detail.void-reason" },
    // The "delete" mode calls the endpoint named remove. Both endpoints receive the reason.
    run: (reason) => api.returns[mode === "void" ? "void" : "remove"](goods.id, { reason }),
    done: translate(`returns.detail.${mode}Done`),
    guide: `returns.return-detail.${mode}-confirm`,
    dialogGuide: "returns.return-detail.void-modal",
  });
}
