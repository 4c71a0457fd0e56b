/*
 * Shows one transfer with its branches, date, status, notes and lines, and offers the step that is
 * still open to it. TransferDetail chooses: in transit and with the permission to manage, an
 * incoming transfer is counted and booked in Arrival, and another one can be called back with
 * CancelTransfer. Otherwise it is only shown. Both views draw their table with TransferLines,
 * which asks its caller through a callback what to put in the cell for the arrived quantity.
 * Arrival keeps the counts in a draft until they are sent.
 */
import type { ReactNode } from "react";
import type { StockTransfer, StockTransferLine } from "#shared/commerce/stock-transfers.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { fullName } from "#ui/goods/names-of.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { formatQty, formatRupeesTrim } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { arrivalProblem } from "./quantities.ts";
import { QuantityField } from "./quantity-field.tsx";
import { useReceiveStockTransfer } from "./queries.ts";
import { TransferStatusBadge } from "./status-badge.tsx";

interface TransferDetailProps {
  transfer: StockTransfer;
  onClose: () => void;
}

export function TransferDetail({ transfer, onClose }: TransferDetailProps) {
  // The hook has to stand on the left of the &&. Behind the status test it would be skipped for
  // transfers that are no longer in transit, and React needs the same hooks on every render.
  const isOpen = usePermission("inventory.transfer.manage") && transfer.status === "in_transit";
  // Arrival and CancelTransfer take the same two props as this component, so they are spread into
  // whichever is drawn.
  const actions = { transfer, onClose };
  // Arrival brings its own table with fields to count in, so the plain table stands only in the
  // other branch. There a quantity not yet received is null and shows as a dash, while a received
  // zero is formatted like any other number. The note of the receiver belongs to that branch too.
  return (
    <div className="flex flex-col gap-3">
      <dl className="grid grid-cols-4 gap-4">
        <Fact label={translate("transfers.col.from")}>{transfer.fromBranchName}</Fact>
        <Fact label={translate("transfers.col.to")}>{transfer.toBranchName}</Fact>
        <Fact label={translate("words.date")}>{formatDayMonthYear(transfer.transferDate)}</Fact>
        <Fact label={translate("words.status")}>
          <TransferStatusBadge status={transfer.status} />
        </Fact>
      </dl>
      {transfer.note && <p className="whitespace-pre-wrap text-ink-2">{transfer.note}</p>}
      {isOpen && transfer.direction === "incoming" ? (
        <Arrival {...actions} />
      ) : (
        <>
          <TransferLines
            transfer={transfer}
            arrived={({ quantityReceived, uom }) =>
              quantityReceived === null ? "-" : `${formatQty(quantityReceived)} ${unitShortLabel(uom)}`
            }
          />
          {transfer.receiveNote && <p className="whitespace-pre-wrap text-ink-2">{transfer.receiveNote}</p>}
          {isOpen && <CancelTransfer {...actions} />}
        </>
      )}
    </div>
  );
}

/**
 * HTML lets a div group a dt with its dd inside a dl, which makes each pair one cell of the grid
 * above.
 */
const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="min-w-0">
    <dt className="text-label text-ink-3">{label}</dt>
    <dd className="truncate font-medium">{children}</dd>
  </div>
);

interface TransferLinesProps {
  transfer: StockTransfer;
  /**
   * Fills the cell for the arrived quantity, with text or with a field. The name is handed over
   * with the model already in it, so that a field can be labelled by it.
   */
  arrived: (line: StockTransferLine, name: string) => ReactNode;
}

function TransferLines({ transfer: { lines, totalValue }, arrived }: TransferLinesProps) {
  // Asks whether the total is there at all, not whether it is truthy, so a total of zero still
  // shows the column. The header and the rows both go by this one flag and therefore keep the same
  // number of cells.
  const seesValue = totalValue !== undefined;
  // Called once for the whole list, because a hook may not be called inside the map over the
  // lines. What it returns is a plain function that can be.
  const modelOf = useModels(lines);
  const nameOf = (line: StockTransferLine) => fullName({ name: line.itemName, model: modelOf(line) });
  return (
    <Table className="table-fixed">
      <TableHead>
        <tr>
          <TableHeadCell>{translate("words.item")}</TableHeadCell>
          <TableHeadCell align="right" className="w-28">
            {translate("transfers.view.sent")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-40">
            {translate("transfers.view.arrived")}
          </TableHeadCell>
          {seesValue && (
            <TableHeadCell align="right" className="w-28">
              {translate("words.value")}
            </TableHeadCell>
          )}
        </tr>
      </TableHead>
      <TableBody>
        {lines.map((line) => (
          <TableRow key={line.id}>
            <TableCell title={nameOf(line)} className="font-medium">
              {nameOf(line)}
            </TableCell>
            <TableCell align="right">
              {formatQty(line.quantitySent)} {unitShortLabel(line.uom)}
            </TableCell>
            <TableCell align="right">{arrived(line, nameOf(line))}</TableCell>
            {seesValue && (
              <TableCell align="right">{line.value !== undefined && formatRupeesTrim(line.value)}</TableCell>
            )}
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}

interface CountedArrival {
  /** By line, where somebody says otherwise than that all of it came. */
  arrived: Readonly<Record<string, string>>;
  /**
   * Trimmed when it is sent; if nothing is left, null goes out instead of an empty text.
   */
  note: string;
}
/**
 * With no entry in arrived, each line counts as come in full. Booking without typing anything
 * therefore sends the quantities that were sent off.
 */
const ALL_ARRIVED: CountedArrival = { arrived: {}, note: "" };

/** What came of each line: all of it, unless someone says otherwise. */
function Arrival({ transfer, onClose }: TransferDetailProps) {
  const { id, lines } = transfer;
  const toast = useToast();
  const { mutateAsync: receive } = useReceiveStockTransfer();
  const draft = useDraft(ALL_ARRIVED);
  const { arrived: typed, note } = draft.values;
  // What was typed wins even if it is empty, since ?? falls back only on null or undefined. With
  // || a cleared field would jump back to the quantity sent and could not be retyped from nothing.
  const arrived = (line: StockTransferLine) => typed[line.id] ?? stripTrailingZeros(line.quantitySent);
  // Compares numbers and not texts: 2.5 is not short of 2.500, but 2 is. An empty field reads as 0
  // and is short of anything above it, while text that is no number becomes NaN, for which the
  // comparison is false.
  const isShort = lines.some((line) => Number(arrived(line)) < Number(line.quantitySent));
  // A single line with an arrivalProblem makes missing answer with an object, and only when no
  // line has one is it undefined. The object is empty because the problem itself is given to the
  // field of its line below.
  const form = useEditing<CountedArrival, unknown>(draft, {
    missing: () => (lines.some((line) => arrivalProblem(arrived(line), line)) ? {} : undefined),
    // Sends all lines, also those nobody touched, each with the quantity its field shows.
    send: ({ note }) => {
      const received = lines.map((line) => ({ lineId: line.id, quantityReceived: arrived(line) }));
      return receive({ id, input: { lines: received, note: note.trim() || null } });
    },
    // The message goes out first. onClose is returned and not called here, so running it is left
    // to whoever calls done.
    done() {
      toast({ tone: "success", message: translate("transfers.view.received") });
      return onClose;
    },
    isHosted: true,
  });

  // The frame is needed for its ref only. With display contents it makes no box, so its children
  // lie in the column of TransferDetail and keep the gaps there. Each change of a quantity copies
  // the counts typed so far and replaces one; without the copy the other lines would fall back to
  // the quantity sent.
  return (
    <div ref={form.frame} className="contents">
      <TransferLines
        transfer={transfer}
        arrived={(line, name) => (
          <QuantityField
            label={`${translate("transfers.view.arrived")} ${name}`}
            value={arrived(line)}
            problem={arrivalProblem(arrived(line), line)}
            onChange={(quantity) => form.change({ arrived: { ...typed, [line.id]: quantity } })}
            guide="transfers.view-modal.arrived"
          />
        )}
      />
      <TextArea
        minHeight={52}
        maxLength={500}
        aria-label={translate("transfers.view.notePlaceholder")}
        placeholder={translate("transfers.view.notePlaceholder")}
        value={note}
        onChange={({ target }) => form.change({ note: target.value })}
        guide="transfers.view-modal.note"
      />
      {isShort && <Note tone="warning">{translate("transfers.view.shortWarning")}</Note>}
      <ErrorLine error={form.error} />
      <div className="flex justify-end">
        <Button
          size="lg"
          disabled={!form.canSave && !form.isBusy}
          loading={form.isBusy}
          onClick={() => form.save("save")}
          guide="transfers.view-modal.receive"
        >
          {translate("transfers.view.receive")}
        </Button>
      </div>
    </div>
  );
}

function CancelTransfer({ transfer, onClose }: TransferDetailProps) {
  // The same words stand on this button and on the confirming one in the question.
  const label = translate("transfers.view.cancel");
  const askCancel = async () => {
    const isDone = await askDeed({
      title: translate("transfers.view.cancelTitle"),
      text: translate("transfers.view.cancelBody", { branch: transfer.fromBranchName }),
      confirmLabel: label,
      // Handed over as a function, so the request does not start before askDeed calls it.
      run: () => api.stockTransfers.cancel(transfer.id),
      done: translate("transfers.view.cancelled"),
      guide: "transfers.view-modal.cancel-confirm",
    });
    // If askDeed does not report it as done, the transfer stays on view.
    if (isDone) onClose();
  };
  return (
    <div className="flex justify-end">
      <Button variant="ghost" size="lg" onClick={() => void askCancel()} guide="transfers.view-modal.cancel">
        {label}
      </Button>
    </div>
  );
}
