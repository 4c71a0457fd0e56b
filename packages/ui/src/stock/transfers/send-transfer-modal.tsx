/*
 * Draws the dialog in which goods are gathered and sent from one branch to another. The values,
 * the list of goods and the saving come from useSendTransfer; the code here lays them out and
 * moves the focus between them. Goods enter through the search field, appear as rows of SendLines,
 * and each row reports a changed quantity or its removal back by item id. The callback given to
 * useSendTransfer closes the dialog first and then hands the id of the transfer to the caller.
 */
import { type Ref, useRef } from "react";
import type { Branch } from "#shared/commerce/branches.ts";
import { MAX_TRANSFER_LINES } from "#shared/commerce/stock-transfers.ts";
import { GoodsEntry } from "#ui/goods/goods-entry.tsx";
import { ModelNote } from "#ui/goods/model-note.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { NamedOptions } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { walkColumn } from "#ui/kit/list/walk-column.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useAskToLeave } from "#ui/kit/record/departure.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { sendProblem } from "./quantities.ts";
import { QuantityField } from "./quantity-field.tsx";
import { isTracked, type SendLine, useSendTransfer } from "./use-send-transfer.ts";

/**
 * Common start of the guide ids in this dialog, so the send button ends up with
 * transfers.send-modal.submit.
 */
const GUIDE = "transfers.send-modal";

interface SendTransferModalProps {
  from: Branch;
  onClose: () => void;
  /**
   * Called after onClose, with the id that the finished send reported.
   */
  onSent: (id: string) => void;
}

/** Sends stock of this branch to another one. Draw it while it is open. */
export function SendTransferModal({ from, onClose, onSent }: SendTransferModalProps) {
  // The order matters to the caller: this dialog is told to close before onSent may open something
  // else in its place. Both calls are made here and not in close, so a finished send does not ask
  // whether to leave.
  const { form, goods, targets, isTooLong } = useSendTransfer(from, (id) => {
    onClose();
    onSent(id);
  });
  const { toBranchId, lines, note } = form.values;
  // The search is the place the focus comes back to, after Enter in the last quantity as well as
  // after a line is removed.
  const searchRef = useRef<HTMLInputElement>(null);
  // Null as long as there are no lines, because the table is not drawn then. Arrow Down from the
  // search does nothing in that case, hence the optional chaining.
  const linesRef = useRef<HTMLTableElement>(null);
  // The shortcut and the button in the footer go through the same form.save, so what is checked
  // and sent does not depend on which one was used.
  useShortcut("save", () => form.save("save"), { ownerRef: searchRef });
  const askToLeave = useAskToLeave();
  // Cancel and the closing of the modal itself both come through here. The tests run from left to
  // right and stop at the first that holds: an unchanged form closes at once, a busy one closes
  // without a question, and only a changed and idle one waits for the answer of askToLeave. If
  // that answer is no, the dialog stays with its lines.
  const close = async () => {
    if (!form.isDirty || form.isBusy || (await askToLeave())) onClose();
  };

  // Without a branch to send to, a sentence takes the place of the fields while the footer stays.
  // During a send the fields are inert, so that nobody edits values already on their way, and the
  // button shows loading. It is disabled only when the form cannot be saved and is not busy
  // either.
  return (
    <Modal
      size="lg"
      title={translate("transfers.form.title", { branch: from.name })}
      onClose={() => void close()}
      guide={`${GUIDE}.dialog`}
      footer={
        <>
          <Button variant="ghost" onClick={() => void close()}>
            {translate("common.cancel")}
          </Button>
          <Button
            disabled={!form.canSave && !form.isBusy}
            loading={form.isBusy}
            onClick={() => form.save("save")}
            guide={`${GUIDE}.submit`}
          >
            {translate("transfers.form.submit")}
            <ShortcutKey id="save" />
          </Button>
        </>
      }
    >
      {targets.length === 0 ? (
        <p>{translate("transfers.form.noTargets")}</p>
      ) : (
        <div ref={form.frame} inert={form.isBusy} className="flex flex-col gap-3">
          <FormField label={translate("transfers.form.to")} required className="w-72">
            {(field) => (
              <SelectInput
                {...field}
                value={toBranchId}
                onChange={({ target }) => form.change({ toBranchId: target.value })}
                guide={`${GUIDE}.to`}
              >
                <NamedOptions of={targets} />
              </SelectInput>
            )}
          </FormField>
          <div className="flex items-center gap-2">
            <GoodsEntry
              entry={goods.entry}
              lines={lines}
              problemOf={sendProblem}
              inputRef={searchRef}
              autoFocus
              shows="stock"
              isOffered={isTracked}
              noMatches={translate("inventory.bulkStock.noMatches")}
              placeholder={translate("transfers.form.addItem")}
              className="flex-1"
              guide={`${GUIDE}.add-item`}
              quantityGuide={`${GUIDE}.entry-qty`}
              // From the empty search down to the goods.
              leave={{ ArrowDown: () => linesRef.current?.querySelector("input")?.focus() }}
            />
          </div>
          {isTooLong && (
            <Note tone="warning">
              {translate("transfers.form.tooManyLines", { max: MAX_TRANSFER_LINES })}
            </Note>
          )}
          {lines.length > 0 && (
            <SendLines
              ref={linesRef}
              lines={lines}
              onLeft={() => searchRef.current?.focus()}
              onQuantity={(uid, quantity) => goods.changeLine(uid, { quantity })}
              onRemove={(uid) => {
                // The pressed button disappears together with its row and would take the focus
                // with it, leaving the keyboard nowhere. The search field stays, so the focus goes
                // there.
                goods.removeLine(uid);
                searchRef.current?.focus();
              }}
            />
          )}
          <FormField label={translate("transfers.form.note")} optionalNote={translate("common.optionalNote")}>
            {(field) => (
              <TextArea
                {...field}
                minHeight={52}
                maxLength={500}
                value={note}
                onChange={({ target }) => form.change({ note: target.value })}
                guide={`${GUIDE}.note`}
              />
            )}
          </FormField>
          <ErrorLine error={form.error} />
        </div>
      )}
    </Modal>
  );
}

interface SendLinesProps {
  ref?: Ref<HTMLTableElement>;
  /**
   * An item may stand in one line only: its id is the key of the row and also tells the handlers
   * which line is meant.
   */
  lines: readonly SendLine[];
  /** Enter in the last of them: the next goods are due. */
  onLeft: () => void;
  /**
   * Gets the quantity as the text that was typed, not as a number. The dialog passes the id on to
   * goods.changeLine.
   */
  onQuantity: (itemId: string, quantity: string) => void;
  /**
   * Only reports the id; taking the line out and placing the focus is up to the parent.
   */
  onRemove: (itemId: string) => void;
}

/**
 * Keeps no state of its own: the quantity comes in with the line, goes out through onQuantity and
 * returns with the next draw. The problem of each line is worked out anew every time by
 * sendProblem, the same function that GoodsEntry is given, so both judge a quantity alike. Stock
 * on hand that is null shows as a dash, which keeps an unknown count apart from a count of zero.
 */
function SendLines({ ref, lines, onLeft, onQuantity, onRemove }: SendLinesProps) {
  // One word serves the header cell that has no visible text and the buttons below it. Their
  // labels add the name of the item, so that a screen reader can tell one button from the next.
  const remove = translate("common.remove");
  return (
    <Table ref={ref} className="table-fixed">
      <TableHead>
        <tr>
          <TableHeadCell>{translate("words.item")}</TableHeadCell>
          <TableHeadCell align="right" className="w-32">
            {translate("transfers.form.onHand")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-40">
            {translate("words.qty")}
          </TableHeadCell>
          <TableHeadCell className="w-14" aria-label={remove} />
        </tr>
      </TableHead>
      <TableBody whole onKeyDown={(event) => walkColumn(event, onLeft)}>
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
                label={`${translate("words.qty")} ${line.name}`}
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
