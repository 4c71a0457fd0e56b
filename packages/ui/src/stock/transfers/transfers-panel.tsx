import { useLayoutEffect, useRef, useState } from "react";
import type { StockTransferDirection } from "#shared/commerce/stock-transfers.ts";
import { useCurrentBranch } from "#ui/data/current-branch.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ListFilterBar, ListTabBar } from "#ui/kit/list/bars.tsx";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { LoadMoreButton } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { tabPills } from "#ui/kit/list/tab-pill.tsx";
import {
  Table,
  TableBody,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { useStockTransfers } from "./queries.ts";
import { SendTransferModal } from "./send-transfer-modal.tsx";
import { TransferRow } from "./transfer-row.tsx";
import { TransferViewModal } from "./transfer-view-modal.tsx";

const TABS = [
  { key: "all", labelKey: "transfers.view.all" },
  { key: "incoming", labelKey: "transfers.view.incoming", tone: "amber" },
  { key: "outgoing", labelKey: "transfers.view.outgoing" },
] as const;

/** Stock on its way between the branches. */
export function TransfersPanel() {
  const { here } = useCurrentBranch();
  const mayManage = usePermission("inventory.transfer.manage");
  const seesValue = usePermission("billing.margin.view");
  const [direction, setDirection] = useState<StockTransferDirection | null>(null);
  const [isSending, setSending] = useState(false);
  const [openedId, setOpenedId] = useState<string | null>(null);
  const [lastId, setLastId] = useState<string | null>(null);
  if (openedId && openedId !== lastId) setLastId(openedId);
  const panelRef = useRef<HTMLDivElement>(null);
  const list = useStockTransfers(direction);
  const isRead = list.data !== undefined;
  // The keys begin at the first row; whoever comes back from a challan goes on at its own, also where no control had led to it.
  useLayoutEffect(() => {
    if (!isRead || openedId || document.activeElement !== document.body) return;
    const find = (place: string) => panelRef.current?.querySelector<HTMLElement>(place);
    (find('tbody [aria-current="true"]') ?? find("tbody tr") ?? find("button"))?.focus();
  }, [isRead, openedId]);
  const transfers = list.data?.pages.flatMap(({ items }) => items) ?? [];
  const arriving = transfers.filter(
    (row) => row.status === "in_transit" && row.direction === "incoming",
  ).length;
  const at = (text: string) => (here ? fillPlaceholders(text, { branch: here.name }) : null);
  usePageHeader({
    title: translate("transfers.title"),
    meta: at(translate("transfers.meta")) ?? translate("transfers.metaAll"),
  });

  return (
    <div ref={panelRef} className="flex min-h-0 flex-1 flex-col bg-surface">
      <ListTabBar>
        {tabPills(TABS, {
          open: direction ?? "all",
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
              <TableHeadCell className="w-32">{translate("transfers.col.date")}</TableHeadCell>
              <TableHeadCell>{translate("transfers.col.from")}</TableHeadCell>
              <TableHeadCell>{translate("transfers.col.to")}</TableHeadCell>
              <TableHeadCell className="w-24" align="right">
                {translate("transfers.col.items")}
              </TableHeadCell>
              {seesValue && (
                <TableHeadCell className="w-36" align="right">
                  {translate("transfers.col.value")}
                </TableHeadCell>
              )}
              <TableHeadCell className="w-36 pl-6!">{translate("transfers.col.status")}</TableHeadCell>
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
