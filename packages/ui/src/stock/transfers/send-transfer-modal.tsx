import { useRef, useState } from "react";
import type { Branch } from "#shared/commerce/branches.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { type CreateStockTransfer, MAX_TRANSFER_LINES } from "#shared/commerce/stock-transfers.ts";
import { errorText } from "#ui/api/errors.ts";
import { useCurrentBranch } from "#ui/data/current-branch.ts";
import { GoodsEntry } from "#ui/goods/goods-entry.tsx";
import { isStockUnknown } from "#ui/goods/stock-on-hand.ts";
import { type GoodsLine, useGoodsEntry } from "#ui/goods/use-goods-entry.ts";
import { useGoodsSave } from "#ui/goods/use-goods-save.ts";
import { useLateItems } from "#ui/goods/use-late-items.ts";
import { useLineList } from "#ui/goods/use-line-list.ts";
import { useTellLeftOut } from "#ui/goods/use-tell-left-out.ts";
import { sizeOfPack, withGoods } from "#ui/goods/with-goods.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { topDialog } from "#ui/kit/overlay/top-dialog.ts";
import { useAskToLeave } from "#ui/kit/record/departure.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { sendProblem } from "./quantities.ts";
import { QuantityField } from "./quantity-field.tsx";
import { useCreateStockTransfer } from "./queries.ts";

const GUIDE = "transfers.send-modal";

interface SendLine extends GoodsLine {
  itemId: string;
  unit: string;
  /** Null for goods that were scanned while the server was away, until it is back. */
  onHand: string | null;
}

const onHandOf = (item: ItemWithCostResponse) => (isStockUnknown(item) ? null : (item.currentStock ?? "0"));

const withStock = (line: SendLine, item: ItemWithCostResponse): SendLine =>
  line.onHand === null ? { ...line, onHand: onHandOf(item) } : line;

const sendLine = (item: ItemWithCostResponse): SendLine => ({
  uid: item.id,
  itemId: item.id,
  name: item.displayName || item.name,
  unit: unitShortLabel(item.uom),
  onHand: onHandOf(item),
  quantity: "1",
});

/** From the empty search down to the goods. */
const LEAVE = {
  ArrowDown: () => document.querySelector<HTMLElement>(`[data-guide-id="${GUIDE}.qty"]`)?.focus(),
};

const isTracked = (item: ItemWithCostResponse) => item.trackInventory;

interface SendTransferModalProps {
  from: Branch;
  onClose: () => void;
  onSent: (id: string) => void;
}

/** Sends stock of this branch to another one. Draw it while it is open. */
export function SendTransferModal({ from, onClose, onSent }: SendTransferModalProps) {
  const toast = useToast();
  const tellLeftOut = useTellLeftOut();
  const { branches } = useCurrentBranch();
  const targets = branches.filter(
    (branch) => branch.id !== from.id && branch.isTrading && branch.registrationId === from.registrationId,
  );
  const [toBranchId, setToBranchId] = useState(targets[0]?.id ?? "");
  const { lines, linesNow, change } = useLineList<SendLine>(() => []);
  useLateItems(
    lines.filter(({ onHand }) => onHand === null),
    change,
    withStock,
  );
  const searchRef = useRef<HTMLInputElement>(null);
  const [note, setNote] = useState("");
  const { mutate, isPending } = useCreateStockTransfer();
  const isTooLong = lines.length > MAX_TRANSFER_LINES;
  const canSend = toBranchId !== "" && lines.length > 0 && !isTooLong && !lines.some(sendProblem);

  const setQuantity = (itemId: string, quantity: string) =>
    change((known) => known.map((line) => (line.itemId === itemId ? { ...line, quantity } : line)));
  const entry = useGoodsEntry({
    linesNow,
    setQuantity,
    add(item, goods) {
      if (!isTracked(item)) {
        toast({ tone: "error", message: translate("inventory.bulkStock.noMatches") });
        return false;
      }
      change((known) => withGoods(known, item, goods, () => sendLine(item)));
      return true;
    },
    sizeOf: sizeOfPack,
  });

  function send() {
    const transfer: CreateStockTransfer = {
      toBranchId,
      note: note.trim() || null,
      lines: lines.map(({ itemId, quantity }) => ({ itemId, quantity })),
    };
    mutate(transfer, {
      onSuccess({ id, transferNumber }) {
        const message = fillPlaceholders(translate("transfers.form.sent"), { number: transferNumber });
        toast({ tone: "success", message });
        tellLeftOut(transferNumber, lines, linesNow());
        onClose();
        onSent(id);
      },
      onError: (error) => toast({ tone: "error", message: errorText(error) }),
    });
  }

  // Among sixty lines the wrong one may be out of sight.
  const showWrong = () => topDialog()?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
  const save = useGoodsSave(entry, () => (canSend ? send() : showWrong()), isPending);
  useShortcut("save", () => save("save"), { ownerRef: searchRef });

  const askToLeave = useAskToLeave();
  const close = async () => {
    if (lines.length === 0 || isPending || (await askToLeave())) onClose();
  };

  return (
    <Modal
      open
      size="lg"
      title={fillPlaceholders(translate("transfers.form.title"), { branch: from.name })}
      onClose={() => void close()}
      guide={`${GUIDE}.dialog`}
      footer={
        <>
          <Button type="button" variant="ghost" onClick={() => void close()}>
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            disabled={!canSend}
            loading={isPending}
            onClick={() => save("save")}
            {...guideId(`${GUIDE}.submit`)}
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
        <div className="flex flex-col gap-3">
          <FormField label={translate("transfers.form.to")} required className="w-72">
            {(field) => (
              <SelectInput
                {...field}
                value={toBranchId}
                onChange={({ target }) => setToBranchId(target.value)}
                {...guideId(`${GUIDE}.to`)}
              >
                {targets.map(({ id, name }) => (
                  <option key={id} value={id}>
                    {name}
                  </option>
                ))}
              </SelectInput>
            )}
          </FormField>
          <div className="flex items-center gap-2">
            <GoodsEntry
              entry={entry}
              lines={lines}
              inputRef={searchRef}
              autoFocus
              shows="stock"
              isOffered={isTracked}
              noMatches={translate("inventory.bulkStock.noMatches")}
              placeholder={translate("transfers.form.addItem")}
              className="flex-1"
              guide={`${GUIDE}.add-item`}
              quantityGuide={`${GUIDE}.entry-qty`}
              leave={LEAVE}
            />
          </div>
          {isTooLong && (
            <Note tone="warning">
              {fillPlaceholders(translate("transfers.form.tooManyLines"), { max: MAX_TRANSFER_LINES })}
            </Note>
          )}
          {lines.length > 0 && (
            <SendLines
              lines={lines}
              onQuantity={setQuantity}
              onRemove={(itemId) => {
                change((known) => known.filter((line) => line.itemId !== itemId));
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
                onChange={({ target }) => setNote(target.value)}
                {...guideId(`${GUIDE}.note`)}
              />
            )}
          </FormField>
        </div>
      )}
    </Modal>
  );
}

interface SendLinesProps {
  lines: readonly SendLine[];
  onQuantity: (itemId: string, quantity: string) => void;
  onRemove: (itemId: string) => void;
}

function SendLines({ lines, onQuantity, onRemove }: SendLinesProps) {
  const remove = translate("common.remove");
  return (
    <Table className="table-fixed">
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
              {line.name}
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
