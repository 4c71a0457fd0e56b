/*
 * Lists the stock transfers page by page, filtered by direction, and opens a dialog over the list
 * either to send stock or to view one transfer. TransfersPanel holds the state for all of it: the
 * direction, whether something is being sent, and the id of the opened transfer. A finished send
 * passes its id to the same setter a click on a row uses, so the new transfer opens once the send
 * dialog is gone. The view reads its transfer by id and does not depend on the row. After it
 * closes, the focus can return to the row opened last.
 */
import { useLayoutEffect, useRef, useState } from "react";
import type { StockTransfer, StockTransferDirection } from "#shared/commerce/stock-transfers.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCurrentBranch } from "#ui/data/current-branch.ts";
import { useRead } from "#ui/data/reads.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ListFilterBar, ListTabBar } from "#ui/kit/list/bars.tsx";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { LoadMoreButton } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { OpenableRow } from "#ui/kit/list/openable-row.tsx";
import { tabPills } from "#ui/kit/list/tab-pill.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useAskToLeave } from "#ui/kit/record/departure.ts";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useStockTransfers } from "./queries.ts";
import { SendTransferModal } from "./send-transfer-modal.tsx";
import { TransferStatusBadge } from "./status-badge.tsx";
import { TransferDetail } from "./transfer-detail.tsx";

/**
 * The keys incoming and outgoing are used as the direction itself; all is none and is turned into
 * null.
 */
const TABS = [
  { key: "all", labelKey: "words.all" },
  { key: "incoming", labelKey: "transfers.view.incoming", tone: "amber" },
  { key: "outgoing", labelKey: "transfers.view.outgoing" },
] as const;

/** Stock on its way between the branches. */
export function TransfersPanel() {
  // Without a current branch there is neither the send button nor its dialog, and the texts fall
  // back to ones that name no branch.
  const { here } = useCurrentBranch();
  const mayManage = usePermission("inventory.transfer.manage");
  const seesValue = usePermission("billing.margin.view");
  // Null stands for both directions.
  const [direction, setDirection] = useState<StockTransferDirection | null>(null);
  const [isSending, setSending] = useState(false);
  const [openedId, setOpenedId] = useState<string | null>(null);
  // Unlike openedId it outlives the closing of the dialog, so the row stays marked.
  const [lastId, setLastId] = useState<string | null>(null);
  // React allows a component to set its own state while rendering if a condition ends it; without
  // the comparison this would go round forever. Opening t1 makes both ids t1. Closing sets
  // openedId to null, which the first test passes over, so lastId remains t1.
  if (openedId && openedId !== lastId) setLastId(openedId);
  const panelRef = useRef<HTMLDivElement>(null);
  const list = useStockTransfers(direction);
  // Turns true with the first page and stays so when more are loaded, so the effect below does not
  // run again for each page.
  const isRead = list.data !== undefined;
  // The keys begin at the first row; whoever comes back from a challan goes on at its own, also where no control had led to it.
  useLayoutEffect(() => {
    // The body is the active element when nothing else has the focus. Focus that somebody has
    // already placed, in a field for example, is therefore left alone.
    if (!isRead || openedId || document.activeElement !== document.body) return;
    const find = (place: string) => panelRef.current?.querySelector<HTMLElement>(place);
    // First choice is the marked row, then the first row, then the first button of the panel,
    // which is what remains when the list is empty.
    (find('tbody [aria-current="true"]') ?? find("tbody tr") ?? find("button"))?.focus();
  }, [isRead, openedId]);
  const transfers = list.data?.pages.flatMap(({ items }) => items) ?? [];
  // Counts over the pages loaded so far. The tab shows the number only while the list is
  // unfiltered and only above zero, as a list of outgoing transfers would have none to count.
  const arriving = transfers.filter(
    (row) => row.status === "in_transit" && row.direction === "incoming",
  ).length;
  // Answers null without a branch, so that ?? can put the general text in its place.
  const at = (text: string) => (here ? fillPlaceholders(text, { branch: here.name }) : null);
  usePageHeader({
    title: translate("nav.transfers"),
    meta: at(translate("transfers.meta")) ?? translate("transfers.metaAll"),
  });

  // The placeholder rows need as many cells as the header has: seven with the value, six without.
  // The notice for an empty list waits for list.data, so it does not flash up while the first page
  // is on its way.
  return (
    <div ref={panelRef} className="flex min-h-0 flex-1 flex-col bg-surface">
      <ListTabBar>
        {tabPills(TABS, {
          open: direction ?? "all",
          // Translates the tab back into the filter, the reverse of the line for open.
          onOpen: (key) => setDirection(key === "all" ? null : key),
          counts: !direction && arriving > 0 ? { incoming: arriving } : {},
          guide: "transfers.list",
        })}
        {mayManage && here && (
          <ListCreateButton
            label={translate("transfers.send")}
            onClick={() => setSending(true)}
            guide="transfers.list.send"
          />
        )}
      </ListTabBar>
      <ListFilterBar>
        <p className="text-ink-2">{at(translate("transfers.hint")) ?? translate("transfers.pickBranch")}</p>
      </ListFilterBar>
      <TableScroll className="flex-1">
        <Table className="table-fixed">
          <TableHead>
            <tr>
              <TableHeadCell>{translate("transfers.col.number")}</TableHeadCell>
              <TableHeadCell className="w-32">{translate("words.date")}</TableHeadCell>
              <TableHeadCell>{translate("transfers.col.from")}</TableHeadCell>
              <TableHeadCell>{translate("transfers.col.to")}</TableHeadCell>
              <TableHeadCell className="w-24" align="right">
                {translate("words.items")}
              </TableHeadCell>
              {seesValue && (
                <TableHeadCell className="w-36" align="right">
                  {translate("words.value")}
                </TableHeadCell>
              )}
              <TableHeadCell className="w-36 pl-6!">{translate("words.status")}</TableHeadCell>
            </tr>
          </TableHead>
          <TableBody>
            {list.isPending && <TableSkeletonRows cols={seesValue ? 7 : 6} />}
            {transfers.map((transfer) => (
              <TransferRow
                key={transfer.id}
                row={transfer}
                isCurrent={transfer.id === lastId}
                showValue={seesValue}
                onOpen={() => setOpenedId(transfer.id)}
              />
            ))}
          </TableBody>
        </Table>
        {list.isLoadingError && <LoadFailed {...list} title={translate("transfers.loadError")} />}
        {list.data && transfers.length === 0 && (
          <ListNotice
            icon="inventory"
            title={translate("transfers.empty")}
            hint={translate("transfers.emptyHint")}
          >
            <FirstRecordButton />
          </ListNotice>
        )}
        {list.hasNextPage && (
          <div className="flex items-center justify-center gap-2 p-3">
            <LoadMoreButton list={list} size="md" />
          </div>
        )}
      </TableScroll>
      {isSending && here && (
        <SendTransferModal from={here} onClose={() => setSending(false)} onSent={setOpenedId} />
      )}
      {openedId && <TransferViewModal id={openedId} onClose={() => setOpenedId(null)} />}
    </div>
  );
}

interface TransferRowProps {
  row: StockTransfer;
  /** It was opened last. */
  isCurrent: boolean;
  /**
   * Comes from the same flag as the header cell, so that the row and its headings stay in step.
   */
  showValue: boolean;
  onOpen: () => void;
}

/**
 * The cell for the items holds the number of lines: one line of 2.5 kg counts as 1.
 */
function TransferRow({ row, isCurrent, showValue, onOpen }: TransferRowProps) {
  return (
    <OpenableRow onOpen={onOpen} current={isCurrent} guide="transfers.list.row">
      <TableCell>
        <span className="input-mono font-medium">{row.transferNumber}</span>
        <span className="ml-2 text-label text-ink-3">{translate(`transfers.dir.${row.direction}`)}</span>
      </TableCell>
      <TableCell>{formatDayMonthYear(row.transferDate)}</TableCell>
      <TableCell>{row.fromBranchName}</TableCell>
      <TableCell>{row.toBranchName}</TableCell>
      <TableCell align="right">{row.lines.length}</TableCell>
      {showValue && (
        <TableCell align="right" className="font-medium">
          {formatRupeesRounded(row.totalValue)}
        </TableCell>
      )}
      <TableCell className="pl-6!">
        <TransferStatusBadge status={row.status} />
      </TableCell>
    </OpenableRow>
  );
}

/** One transfer, with what can still be done about it. Draw it while it is open. */
function TransferViewModal({ id, onClose }: { id: string; onClose: () => void }) {
  // Until the transfer is there, DetailPending takes its place, with the error and the means to
  // try again.
  const { data: transfer, error, refetch } = useRead(api.stockTransfers.get, id);
  // A ref is enough, because it is read only on closing and nothing drawn depends on it. It is not
  // set back while the dialog stands.
  const hasCounted = useRef(false);
  const askToLeave = useAskToLeave();
  const close = async () => {
    // An arrival whose answer was lost is booked all the same: nothing is left to lose.
    const isOpen = transfer?.status === "in_transit";
    // Asks only if the transfer is in transit and something was typed. One that is still loading
    // has no status, so it counts as not open and closes at once.
    if (!isOpen || !hasCounted.current || (await askToLeave())) onClose();
  };
  // TransferDetail gets onClose itself and not close: after a booking or a cancellation there is
  // nothing to ask about.
  return (
    <Modal
      size="lg"
      title={transfer?.transferNumber ?? translate("nav.transfers")}
      onClose={() => void close()}
      guide="transfers.view-modal.dialog"
    >
      {transfer ? (
        <div
          onInput={() => {
            // Input events bubble, so this one handler hears the quantities and the note alike,
            // without the fields knowing of it. Pressing a button sets nothing off here.
            hasCounted.current = true;
          }}
        >
          <TransferDetail transfer={transfer} onClose={onClose} />
        </div>
      ) : (
        <DetailPending error={error} refetch={refetch} />
      )}
    </Modal>
  );
}
