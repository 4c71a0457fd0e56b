import { useRef, useState } from "react";
import type { DocumentEditability } from "#shared/commerce/edit-blocks.ts";
import {
  type EditPurchaseReceiptLine,
  EditPurchaseReceiptLineSchema,
  type PurchaseReceiptResponse,
} from "#shared/commerce/goods-receipts.ts";
import { sumPaise, toRupees } from "#shared/money/paise.ts";
import { errorText } from "#ui/api/errors.ts";
import { correctionOf, useEditPurchaseReceipt, useFreshReceipt } from "#ui/data/purchasing.ts";
import { useSupplier } from "#ui/data/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { askToLeave } from "#ui/kit/record/departure.ts";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { isAboveZero } from "../lines.ts";
import { NumberField } from "../number-field.tsx";
import { PurchaseTaxTypeSelect, usePurchaseTaxType } from "../tax-type.tsx";
import { lineValue } from "./summary.tsx";

const GUIDE = "purchasing.purchases";

interface EditPurchaseModalProps {
  receipt: PurchaseReceiptResponse;
  onClose: () => void;
}

const { quantityReceived: Quantity, unitCost: UnitCost } = EditPurchaseReceiptLineSchema.shape;
const isQuantityValid = (typed: string) => Quantity.safeParse(typed).success && isAboveZero(typed);
const isCostValid = (typed: string) => UnitCost.safeParse(typed).success;

/** What of a line can be corrected. */
const EDITED = [
  {
    member: "quantityReceived",
    labelKey: "purchases.edit.quantity",
    isValid: isQuantityValid,
    guide: "edit-qty",
  },
  { member: "unitCost", labelKey: "purchases.edit.unitCost", isValid: isCostValid, guide: "edit-cost" },
] as const;

const titleOf = ({ receiptNumber: number }: PurchaseReceiptResponse) =>
  fillPlaceholders(translate("purchases.edit.title"), { number });

/** Changes a posted delivery, as it is by now. Draw it while it is open. */
export function EditPurchaseModal({ receipt, onClose }: EditPurchaseModalProps) {
  const { row, error, retry } = useFreshReceipt(receipt.id);
  if (row) return <EditForm {...row} onClose={onClose} />;
  return (
    <Modal open size="lg" onClose={onClose} title={titleOf(receipt)} guide={`${GUIDE}.edit-modal`}>
      <DetailPending error={error} refetch={retry} />
    </Modal>
  );
}

interface EditFormProps extends EditPurchaseModalProps {
  editability: DocumentEditability;
}

function EditForm({ receipt, editability, onClose }: EditFormProps) {
  const toast = useToast();
  const edit = useEditPurchaseReceipt();
  const [before] = useState(() => correctionOf(receipt));
  const [lines, setLines] = useState(before.lines);
  const [invoiceNumber, setInvoiceNumber] = useState(before.supplierInvoiceNumber ?? "");
  const [invoiceDate, setInvoiceDate] = useState(before.supplierInvoiceDate ?? "");
  const [notes, setNotes] = useState(before.notes ?? "");
  const [taxType, setTaxType] = useState(before.taxType);
  const tax = usePurchaseTaxType({
    date: receipt.receivedAt.slice(0, 10),
    supplier: { gstin: receipt.supplierGstin },
    chosen: taxType,
  });
  const { data: supplier } = useSupplier(receipt.supplierId);
  const isWithGst = supplier?.purchasePriceIncludesGst && tax.effective !== "no_gst";
  const blocked = editability.editBlockedReason;
  const isValid = lines.every((line) => isQuantityValid(line.quantityReceived) && isCostValid(line.unitCost));
  const change = (id: string, changes: Partial<EditPurchaseReceiptLine>) =>
    setLines(lines.map((line) => (line.purchaseReceiptLineId === id ? { ...line, ...changes } : line)));

  const now = {
    supplierInvoiceNumber: invoiceNumber.trim() || null,
    supplierInvoiceDate: invoiceDate || null,
    notes: notes.trim() || null,
    taxType,
    lines,
  };
  const save = () =>
    edit.mutate(
      { id: receipt.id, before, now },
      {
        onSuccess() {
          toast({ tone: "success", message: translate("purchases.edit.saved") });
          onClose();
        },
      },
    );

  const canSave = blocked === null && isValid;
  const formRef = useRef<HTMLDivElement>(null);
  useShortcut("save", () => canSave && !edit.isPending && save(), { ownerRef: formRef });

  // Until it is known how it went, the dialog stays.
  const close = async () => {
    if (edit.isPending) return;
    const hasChanges = Object.keys(changedFields(before, now)).length > 0;
    if (!hasChanges || (await askToLeave())) onClose();
  };
  return (
    <Modal
      open
      size="lg"
      onClose={() => void close()}
      title={titleOf(receipt)}
      guide={`${GUIDE}.edit-modal`}
      footer={
        <>
          <Button type="button" variant="subtle" disabled={edit.isPending} onClick={() => void close()}>
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            data-enter-submit=""
            disabled={!canSave}
            loading={edit.isPending}
            onClick={save}
            {...guideId(`${GUIDE}.edit-save`)}
          >
            {translate("purchases.edit.save")}
          </Button>
        </>
      }
    >
      {blocked && <Note tone="warning">{translate(`purchases.edit.blocked.${blocked}`)}</Note>}
      {!blocked && (
        // What is typed after Save would go with the dialog, as if it were saved too.
        <div ref={formRef} className="grid gap-3" inert={edit.isPending}>
          <ReceivedLines
            receipt={receipt}
            lines={lines}
            lockedLineIds={editability.lockedLineIds}
            onChange={change}
          />
          {lines.some(({ quantityReceived }) => /^0+$/.test(quantityReceived)) && (
            <Note tone="warning">{translate("purchases.edit.noZero")}</Note>
          )}
          <p className="text-right font-medium">
            {fillPlaceholders(translate(`purchases.edit.${isWithGst ? "valueWithGst" : "value"}`), {
              amount: isValid ? formatRupees(toRupees(sumPaise(lines.map(lineValue)))) : "-",
            })}
          </p>
          <div className="grid grid-cols-2 items-start gap-3">
            <TextField
              label={translate("purchases.edit.supplierInvoiceNumber")}
              autoComplete="off"
              maxLength={60}
              value={invoiceNumber}
              onChange={setInvoiceNumber}
              guide={`${GUIDE}.edit-invoice-number`}
            />
            <FormField label={translate("purchases.edit.supplierInvoiceDate")}>
              {(field) => (
                <DateInput
                  {...field}
                  books
                  value={invoiceDate}
                  onChange={setInvoiceDate}
                  guide={`${GUIDE}.edit-invoice-date`}
                />
              )}
            </FormField>
          </div>
          {tax.isShown && (
            <PurchaseTaxTypeSelect
              value={tax.forcedBy ? tax.effective : taxType}
              forcedBy={tax.forcedBy}
              onChange={setTaxType}
              guide={`${GUIDE}.edit-tax-type`}
            />
          )}
          <FormField label={translate("purchases.edit.notes")}>
            {(field) => (
              <TextArea
                {...field}
                minHeight={52}
                maxLength={1000}
                value={notes}
                onChange={({ target }) => setNotes(target.value)}
                {...guideId(`${GUIDE}.edit-notes`)}
              />
            )}
          </FormField>
          <p className="text-label text-ink-3">
            {translate(
              editability.recordMode === "rewrite"
                ? "purchases.edit.rewriteNote"
                : "purchases.edit.correctionNote",
            )}
          </p>
          {edit.error && <Note tone="danger">{errorText(edit.error)}</Note>}
        </div>
      )}
    </Modal>
  );
}

interface ReceivedLinesProps {
  receipt: PurchaseReceiptResponse;
  lines: readonly EditPurchaseReceiptLine[];
  /** Of these something has left the shelf. */
  lockedLineIds: readonly string[];
  onChange: (id: string, changes: Partial<EditPurchaseReceiptLine>) => void;
}

const ReceivedLines = ({ receipt, lines, lockedLineIds, onChange }: ReceivedLinesProps) => (
  <Table className="table-fixed">
    <TableHead>
      <tr>
        <TableHeadCell>{translate("purchases.edit.item")}</TableHeadCell>
        <TableHeadCell align="right" className="w-32">
          {translate("purchases.edit.quantity")}
        </TableHeadCell>
        <TableHeadCell align="right" className="w-36">
          {translate("purchases.edit.unitCost")}
        </TableHeadCell>
      </tr>
    </TableHead>
    <TableBody whole>
      {lines.map((line, position) => {
        const id = line.purchaseReceiptLineId;
        const name = receipt.lines[position]?.name ?? "";
        const isLocked = lockedLineIds.includes(id);
        return (
          <TableRow key={id}>
            <TableCell title={name}>
              <div className="truncate font-medium">{name}</div>
              {isLocked && (
                <div className="text-label whitespace-normal text-ink-3">
                  {translate("purchases.edit.lockedLine")}
                </div>
              )}
            </TableCell>
            {EDITED.map(({ member, labelKey, isValid, guide }) => (
              <TableCell key={member}>
                <NumberField
                  label={`${translate(labelKey)} - ${name}`}
                  disabled={isLocked}
                  invalid={!isValid(line[member])}
                  value={line[member]}
                  onChange={(typed) => onChange(id, { [member]: typed })}
                  {...guideId(`${GUIDE}.${guide}`)}
                />
              </TableCell>
            ))}
          </TableRow>
        );
      })}
    </TableBody>
  </Table>
);
