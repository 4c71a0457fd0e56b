/*
 * Shows one bill whole in a modal: a header with actions, a tab bar, the banners, and then either
 * the full bill or its activity. It reads the bill by id through the same hook as the drawer and
 * takes the offered actions from its caller. The summary is split into two columns, the lines with
 * the notes on the left and the totals on the right. Lines and charges share one table, whose two
 * kinds of row must keep the same number of cells.
 */
import type { BillChargeResponse, BillItemResponse } from "#shared/commerce/bill-lines.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { lineDetails } from "#ui/documents/bill-details.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { DetailTabs } from "#ui/kit/record/detail-tabs.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { formatAmount, formatQty, formatUnitPrice } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { ActionButton, menuOf } from "#ui/sales/actions.tsx";
import { LineNotes } from "#ui/sales/document-items.tsx";
import { BillPaymentPill } from "../payment-pill.tsx";
import type { BillActions } from "../use-bill-actions.tsx";
import { BillActivity } from "./activity.tsx";
import { DetailBanners } from "./banners.tsx";
import { lineDiscountPercent } from "./figures.ts";
import { BillTotalsPanel } from "./totals-panel.tsx";
import { type ShownBill, useBillDetail } from "./use-bill-detail.ts";
import { useDetailTabs } from "./use-detail-tabs.ts";

interface BillDetailModalProps {
  id: string;
  /**
   * Used for its offers only. The dialogs that come with it must be rendered by the caller, as
   * BillDetailHost does next to this modal.
   */
  actions: BillActions;
  onClose: () => void;
}

/** One bill whole: its lines, and beside them how its total comes about. */
export function BillDetailModal({ id, actions, onClose }: BillDetailModalProps) {
  const { shown, stale, error, refetch } = useBillDetail(id);
  // The tab is held by this hook and not by the panes, so the banner above them can switch it
  // through `showReturns`.
  const { tab, setTab, showReturns } = useDetailTabs();
  const bill = shown?.bill;
  // The offers are worked out anew from the bill at each render, so a change of status is followed
  // once the bill is read again. Before the first read the object is empty and each action is
  // undefined.
  const offered = bill ? actions.offer(bill) : {};
  const number = bill?.billNumber ?? translate("words.draft");

  // The panel has a fixed height, 44rem or all the room there is if that is less, and hides its
  // overflow, so whatever stands under the banners has to scroll by itself. The activity gets a
  // scrolling wrapper here, while WholeBill brings its own. In both, `min-h-0` lets the flex child
  // shrink below its content; without it a long bill would be cut off instead of scrolling. The
  // banners stand above the choice of tab and so show on both. Until the bill is there, the
  // pending view takes the place of banners and pane, with the error and the refetch.
  return (
    <Modal
      bare
      onClose={onClose}
      ariaLabel={bill?.billNumber ?? translate("billing.bills.detailTitle")}
      panelClassName="flex h-[min(44rem,100%)] w-full max-w-270 flex-col overflow-hidden"
      guide="billing.bills.expanded-view"
    >
      <header className="flex h-13 flex-none items-center gap-2 border-b border-line pr-3 pl-4">
        <h2 className="truncate text-title font-semibold">{number}</h2>
        {bill && <BillPaymentPill bill={bill} />}
        <span className="flex-1" />
        <NeedsConnection active={stale}>
          <span className="flex items-center gap-2">
            <ActionButton action={offered.startReturn} guide="billing.bills.expanded-return" />
            <ActionButton action={offered.share} guide="billing.bills.expanded-share" />
            <ActionButton action={offered.edit} guide="billing.bills.expanded-edit" />
          </span>
        </NeedsConnection>
        <ActionButton
          action={offered.print}
          guide="billing.bills.expanded-print"
          variant="primary"
          shortcut="completePrint"
        />
        <ToolbarDivider />
        <RowMenu
          guide="billing.bills.expanded-more-btn"
          menuGuide="billing.bills.expanded-more-menu"
          items={menuOf([offered.downloadPdf, offered.duplicate], [offered.deleteDraft, offered.void])}
        />
        <IconButton
          icon="close"
          label={translate("common.close")}
          guide="billing.bills.expanded-close"
          onClick={onClose}
        />
      </header>
      <div className="flex h-10.5 flex-none items-center border-b border-line px-4">
        <DetailTabs tab={tab} onTab={setTab} guide="billing.bills.expanded-tab" />
        <span className="flex-1" />
        <NeedsConnection active={stale}>
          <ActionButton action={offered.recordPayment} guide="billing.bills.expanded-record-payment" />
        </NeedsConnection>
      </div>
      {shown ? (
        <>
          <DetailBanners shown={shown} stale={stale} actions={offered} onShowReturns={showReturns} />
          {tab === "summary" ? (
            <WholeBill shown={shown} />
          ) : (
            <div className="min-h-0 flex-1 overflow-y-auto p-4">
              <BillActivity shown={shown} />
            </div>
          )}
        </>
      ) : (
        <DetailPending error={error} refetch={refetch} />
      )}
    </Modal>
  );
}

function WholeBill({ shown }: { shown: ShownBill }) {
  const { items, charges, notes } = shown.bill;
  // `Number` keeps the addition arithmetic: "2" and "1.5" give 3.5, where strings would be joined
  // to "021.5". Quantities are added whatever their unit, so 3 of one and 2 of another count as 5.
  // Charges do not count, and a bill without lines gives 0.
  const units = items.reduce((sum, { quantity }) => sum + Number(quantity), 0);
  // The two columns scroll apart from each other, so the totals stay in view while a long list of
  // lines is read. The count of items is the number of lines, not of units: two lines of 2 and 1.5
  // are two items. Line breaks in the notes are kept by `whitespace-pre-line`; empty notes get a
  // muted placeholder, so the section is never blank.
  return (
    <div className="flex min-h-0 flex-1">
      <div className="min-w-0 flex-1 overflow-y-auto">
        <BillLinesTable lines={items} charges={charges} />
        <p className="px-4 py-2 text-label text-ink-3">
          {pluralize(items.length, translate("reports.stmt.item"), translate("reports.stmt.items"))} ·{" "}
          {formatQty(units)} {translate("billing.bills.units")}
        </p>
        <section className="border-t border-line p-4">
          <h3 className="mb-1 font-semibold">{translate("words.notes")}</h3>
          <p className={notes ? "whitespace-pre-line" : "text-ink-3"}>
            {notes || translate("billing.bills.noNotes")}
          </p>
        </section>
      </div>
      <div className="w-76 flex-none overflow-y-auto border-l border-line p-4">
        <BillTotalsPanel shown={shown} />
      </div>
    </div>
  );
}

interface BillLinesTableProps {
  lines: readonly BillItemResponse[];
  /**
   * Drawn after the lines and without a number of their own.
   */
  charges: readonly BillChargeResponse[];
}

/** The lines of a bill, column by column, and what was charged besides. */
function BillLinesTable({ lines, charges }: BillLinesTableProps) {
  // With a fixed layout the widths come from the header cells, not from the content. The
  // percentages add up to 61, and the item column, which has none, takes what is left beside the
  // narrow number column; that is what makes a long name truncate, with the full one in its title.
  // Each row has nine cells. A charge leaves the number, HSN, quantity, unit and discount cells
  // empty and puts its amount under the rate and its total under the amount, so a column added to
  // the header needs a cell in both kinds of row.
  return (
    <Table rows="tall" className="table-fixed [--row-height:2.625rem]">
      <TableHead>
        <tr>
          <TableHeadCell className="w-11">#</TableHeadCell>
          <TableHeadCell>{translate("billing.invoice.colItem")}</TableHeadCell>
          <TableHeadCell className="w-[8%]">{translate("billing.invoice.colHsn")}</TableHeadCell>
          <TableHeadCell align="right" className="w-[7%]">
            {translate("words.qty")}
          </TableHeadCell>
          <TableHeadCell className="w-[7%]">{translate("words.unit")}</TableHeadCell>
          <TableHeadCell align="right" className="w-[11%]">
            {translate("billing.invoice.colRate")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-[7.5%]">
            {translate("billing.pos.colDisc")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-[7.5%]">
            {translate("billing.invoice.colGstPct")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-[13%]">
            {translate("words.amount")}
          </TableHeadCell>
        </tr>
      </TableHead>
      <TableBody>
        {lines.map((line, index) => (
          <TableRow key={line.id}>
            <TableCell className="text-ink-3">{index + 1}</TableCell>
            <TableCell title={line.itemName}>
              <span className="block truncate font-medium">{line.itemName}</span>
              <LineNotes notes={[line.itemCode, ...lineDetails(line, formatDayMonthYear)]} />
            </TableCell>
            <TableCell className="text-ink-2">{line.hsnCode || "-"}</TableCell>
            <TableCell align="right">{formatQty(line.quantity)}</TableCell>
            <TableCell className="text-ink-2">{unitShortLabel(line.uom)}</TableCell>
            <TableCell align="right">{formatUnitPrice(line.unitPrice)}</TableCell>
            <TableCell align="right">{lineDiscountPercent(line)}</TableCell>
            <TableCell align="right">{formatQty(line.gstRate)}%</TableCell>
            <TableCell align="right" className="font-medium">
              {formatAmount(line.lineTotal)}
            </TableCell>
          </TableRow>
        ))}
        {charges.map((charge) => (
          <TableRow key={charge.id}>
            <TableCell />
            <TableCell className="font-medium">{charge.label}</TableCell>
            <TableCell />
            <TableCell />
            <TableCell />
            <TableCell align="right">{formatAmount(charge.amount)}</TableCell>
            <TableCell />
            <TableCell align="right">{formatQty(charge.gstRate)}%</TableCell>
            <TableCell align="right" className="font-medium">
              {formatAmount(charge.total)}
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}
