/*
 * Draws the goods to be sent as a table, one row for each line, with the stock on hand, a quantity
 * field and a button to remove it. Nothing is stored here: edits and removals are reported by item
 * id, and the parent hands back new lines. What is wrong with a quantity is worked out from the
 * line on each render, so the message follows both the typed text and the stock.
 */
import type { Ref } from "react";
import { ModelNote } from "#ui/goods/model-note.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatQty } from "#ui/lib/money-format.ts";
import { sendProblem } from "./quantities.ts";
import { QuantityField } from "./quantity-field.tsx";
import type { SendLine } from "./use-send-transfer.ts";

const GUIDE = "transfers.send-modal";

interface SendLinesProps {
  ref?: Ref<HTMLTableElement>;
  /**
   * An item may occur only once: its id is the row's key and the one thing the callbacks tell the
   * parent.
   */
  lines: readonly SendLine[];
  /**
   * Gets the text as typed, also when sendProblem objects to it: the message is shown, but the
   * change is not held back.
   */
  onQuantity: (itemId: string, quantity: string) => void;
  onRemove: (itemId: string) => void;
}

/**
 * With "2.500" on hand, a quantity of "2.51" gets a message below its field. With null on hand the
 * column shows "-", and only the form of the quantity is checked.
 */
export function SendLines({ ref, lines, onQuantity, onRemove }: SendLinesProps) {
  // Names the last column, which has no visible heading, and serves as each button's tooltip; the
  // button's label adds the item's name.
  const remove = translate("common.remove");
  return (
    <Table ref={ref} className="table-fixed">
      <TableHead>
        <tr>
          <TableHeadCell>{translate("transfers.col.item")}</TableHeadCell>
          <TableHeadCell align="right" className="w-32">
            {translate("transfers.form.onHand")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-40">
            {translate("transfers.form.qty")}
          </TableHeadCell>
          <TableHeadCell className="w-14" aria-label={remove} />
        </tr>
      </TableHead>
      <TableBody whole>
        {lines.map((line) => (
          <TableRow key={line.itemId}>
            <TableCell title={line.name} className="font-medium">
              <span className="flex items-baseline gap-2">
                <span className="truncate">{line.name}</span>
                <ModelNote model={line.model} />
              </span>
            </TableCell>
            <TableCell align="right">
              {line.onHand === null ? "-" : `${formatQty(line.onHand)} ${line.unit}`}
            </TableCell>
            <TableCell align="right">
              <QuantityField
                label={`${translate("transfers.form.qty")} ${line.name}`}
                value={line.quantity}
                problem={sendProblem(line)}
                onChange={(quantity) => onQuantity(line.itemId, quantity)}
                guide={`${GUIDE}.qty`}
              />
            </TableCell>
            <TableCell align="right">
              <IconButton
                icon="close"
                label={`${remove} ${line.name}`}
                title={remove}
                onClick={() => onRemove(line.itemId)}
                guide={`${GUIDE}.remove`}
              />
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}
