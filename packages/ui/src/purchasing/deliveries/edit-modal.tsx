/*
 * Corrects the lines, invoice data, tax type and notes of a posted delivery. The outer component
 * first fetches the delivery afresh together with what may be edited, and only then mounts the
 * form, which keeps its starting values from that moment. Typed values stay text in the form's
 * draft; saving sends the state before and the state now together. A blocked delivery shows the
 * reason in place of the fields, and a locked line shows its fields disabled.
 */
import { useRef, useState } from "react";
import {
  type EditPurchaseReceiptLine,
  EditPurchaseReceiptLineSchema,
  EditPurchaseReceiptSchema,
  type PurchaseReceiptResponse,
} from "#shared/commerce/deliveries.ts";
import type { DocumentEditability } from "#shared/commerce/edit-blocks.ts";
import { sumPaise, toRupees } from "#shared/money/paise.ts";
import { api } from "#ui/api/endpoints.ts";
import { correctionOf, useEditPurchaseReceipt, useFreshDelivery } from "#ui/data/purchasing.ts";
import { useRead } from "#ui/data/reads.ts";
import { fullName } from "#ui/goods/names-of.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { askToLeave } from "#ui/kit/record/departure.ts";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { DateField, Field, fieldsOf, Text } from "#ui/kit/record/fields.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { isAboveZero } from "../lines.ts";
import { NumberField, OVER_UNIT } from "../number-field.tsx";
import { PurchaseTaxTypeSelect, usePurchaseTaxType } from "../tax-type.tsx";
import { lineValue } from "./summary.tsx";

const GUIDE = "purchasing.purchases";

interface EditPurchaseModalProps {
  receipt: PurchaseReceiptResponse;
  onClose: () => void;
}

/**
 * The field rules are taken out of the line schema, so the marks in the table follow the same
 * rules as that schema.
 */
const { quantityReceived: Quantity, unitCost: UnitCost } = EditPurchaseReceiptLineSchema.shape;
/**
 * Must fit the schema and also be above zero, so "0" is refused here. The unit cost has no such
 * extra test.
 */
const isQuantityValid = (typed: string) => Quantity.safeParse(typed).success && isAboveZero(typed);
const isCostValid = (typed: string) => UnitCost.safeParse(typed).success;
/**
 * Decides two things in the form: one invalid line holds back saving, and it turns the total into
 * a dash.
 */
const isLineValid = (line: EditPurchaseReceiptLine) =>
  isQuantityValid(line.quantityReceived) && isCostValid(line.unitCost);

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

/**
 * Shared by the waiting dialog and the form, so the title stays the same when one takes the place
 * of the other.
 */
const titleOf = ({ receiptNumber: number }: PurchaseReceiptResponse) =>
  translate("purchases.edit.title", { number });

/** Changes a posted delivery, as it is by now. Draw it while it is open. */
export function EditPurchaseModal({ receipt, onClose }: EditPurchaseModalProps) {
  // The receipt passed in serves only for its id and the title; what is edited comes from the row
  // fetched here. The form must not mount before the row is there, because it takes its starting
  // values once.
  const { row, error, retry } = useFreshDelivery(receipt.id);
  if (row) return <EditForm {...row} onClose={onClose} />;
  return (
    <Modal size="lg" onClose={onClose} title={titleOf(receipt)} guide={`${GUIDE}.edit-modal`}>
      <DetailPending error={error} refetch={retry} />
    </Modal>
  );
}

interface EditFormProps extends EditPurchaseModalProps {
  /**
   * Carries the reason for a block, the ids of the locked lines, and whether saving rewrites the
   * record or adds a correction.
   */
  editability: DocumentEditability;
}

function EditForm({ receipt, editability, onClose }: EditFormProps) {
  const toast = useToast();
  const edit = useEditPurchaseReceipt();
  // Held from the first drawing on. If a later drawing brings another receipt, this stays as it
  // was, so before always matches the values the user started from.
  const [before] = useState(() => correctionOf(receipt));
  // Text fields need strings, so null becomes "". Sending turns it back: notes that were null open
  // as "", and if only spaces are typed they are trimmed and go out as null again, not as a
  // change.
  const [opened] = useState({
    ...before,
    supplierInvoiceNumber: before.supplierInvoiceNumber ?? "",
    supplierInvoiceDate: before.supplierInvoiceDate ?? "",
    notes: before.notes ?? "",
  });
  // Null when the delivery may be edited. Any reason replaces the fields with a warning and also
  // makes the check below fail, so the save button has nothing to send.
  const blocked = editability.editBlockedReason;
  // missing returns undefined when all is in order and an empty object when it is not, without
  // naming a field; the table marks the invalid cells itself. The two invoice fields and the notes
  // are taken apart from the rest in send, since only they need turning back to null.
  const form = useEditing<typeof opened, unknown>(useDraft(opened), {
    missing: ({ lines }) => (blocked === null && lines.every(isLineValid) ? undefined : {}),
    send: ({ supplierInvoiceNumber, supplierInvoiceDate, notes, ...values }) =>
      edit.mutateAsync({
        id: receipt.id,
        before,
        now: {
          ...values,
          supplierInvoiceNumber: supplierInvoiceNumber.trim() || null,
          supplierInvoiceDate: supplierInvoiceDate || null,
          notes: notes.trim() || null,
        },
      }),
    // Reports success before closing, and hands onClose back to the form without calling it here.
    done() {
      toast({ tone: "success", message: translate("purchases.edit.saved") });
      return onClose;
    },
    isHosted: true,
  });
  const { lines, taxType } = form.values;
  // The tax type depends on the day of receipt, the supplier's GSTIN as it stands on the delivery,
  // and the user's choice. The first ten characters of an ISO timestamp are its date. Where the
  // type is forced, the select shows the effective one and not the chosen one.
  const tax = usePurchaseTaxType({
    date: receipt.receivedAt.slice(0, 10),
    supplier: { gstin: receipt.supplierGstin },
    chosen: taxType,
  });
  const { data: supplier } = useRead(api.suppliers.get, receipt.supplierId);
  // Changes only the wording beside the total, not the amount. Until the supplier is read it is
  // undefined, and the plain wording is used.
  const isWithGst = supplier?.purchasePriceIncludesGst && tax.effective !== "no_gst";
  const field = fieldsOf({
    form,
    record: EditPurchaseReceiptSchema,
    // The label key is built from the field's name, so "notes" reads purchases.edit.notes. A new
    // field needs a text under its own name.
    textsOf: (name: string) => ({ label: translate(`purchases.edit.${name}`) }),
  });
  // Sits on the total line, which is drawn only when nothing blocks the edit, and tells the save
  // shortcut which part of the page it belongs to.
  const ownerRef = useRef<HTMLParagraphElement>(null);
  useShortcut("save", () => form.save("save"), { ownerRef });

  // Until it is known how it went, the dialog stays.
  const close = async () => {
    // The order matters: a running save stops the closing outright, an untouched form closes
    // without a question, and only a changed one asks. Cancel and the dialog's own close both come
    // through here.
    if (!form.isBusy && (!form.isDirty || (await askToLeave()))) onClose();
  };
  return (
    <Modal
      size="lg"
      onClose={() => void close()}
      title={titleOf(receipt)}
      guide={`${GUIDE}.edit-modal`}
      footer={
        <>
          <Button variant="subtle" disabled={form.isBusy} onClick={() => void close()}>
            {translate("common.cancel")}
          </Button>
          <Button
            data-enter-submit=""
            disabled={!form.canSave && !form.isBusy}
            loading={form.isBusy}
            onClick={() => form.save("save")}
            guide={`${GUIDE}.edit-save`}
          >
            {translate("purchases.edit.save")}
          </Button>
        </>
      }
    >
      {blocked && <Note tone="warning">{translate(`purchases.edit.blocked.${blocked}`)}</Note>}
      {!blocked && (
        <div ref={form.frame} className="grid gap-3" inert={form.isBusy}>
          <ReceivedLines
            receipt={receipt}
            lines={lines}
            lockedLineIds={editability.lockedLineIds}
            onChange={(id, changes) =>
              form.change({
                lines: lines.map((line) =>
                  line.purchaseReceiptLineId === id ? { ...line, ...changes } : line,
                ),
              })
            }
          />
          {lines.some(({ quantityReceived }) => /^0+$/.test(quantityReceived)) && (
            <Note tone="warning">{translate("purchases.edit.noZero")}</Note>
          )}
          <p ref={ownerRef} className="text-right font-medium">
            {translate(`purchases.edit.${isWithGst ? "valueWithGst" : "value"}`, {
              amount: lines.every(isLineValid) ? formatRupees(toRupees(sumPaise(lines.map(lineValue)))) : "-",
            })}
          </p>
          <div className="grid grid-cols-2 items-start gap-3">
            <Text {...field("supplierInvoiceNumber")} guide={`${GUIDE}.edit-invoice-number`} />
            <DateField {...field("supplierInvoiceDate")} books guide={`${GUIDE}.edit-invoice-date`} />
          </div>
          {tax.isShown && (
            <PurchaseTaxTypeSelect
              value={tax.forcedBy ? tax.effective : taxType}
              forcedBy={tax.forcedBy}
              onChange={(type) => form.change({ taxType: type })}
              guide={`${GUIDE}.edit-tax-type`}
            />
          )}
          <Field {...field("notes")} guide={`${GUIDE}.edit-notes`}>
            {(control) => <TextArea {...control} minHeight={52} />}
          </Field>
          <p className="text-label text-ink-3">
            {translate(
              editability.recordMode === "rewrite"
                ? "purchases.edit.rewriteNote"
                : "purchases.edit.correctionNote",
            )}
          </p>
          {form.error && <Note tone="danger">{form.error}</Note>}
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
  /**
   * Takes only the members that changed; the form merges them into the line with this id and
   * leaves the other lines and their order alone.
   */
  onChange: (id: string, changes: Partial<EditPurchaseReceiptLine>) => void;
}

/**
 * One line with a unit is enough to shift the headings, since they stand over the fields of all
 * lines.
 */
const hasUnits = ({ lines }: PurchaseReceiptResponse) => lines.some(({ unit }) => unit);

function ReceivedLines({ receipt, lines, lockedLineIds, onChange }: ReceivedLinesProps) {
  const modelOf = useModels(receipt.lines);
  return (
    <Table className="table-fixed">
      <TableHead>
        <tr>
          <TableHeadCell>{translate("purchases.edit.item")}</TableHeadCell>
          <TableHeadCell align="right" className={classList("w-40", hasUnits(receipt) && OVER_UNIT)}>
            {translate("purchases.edit.quantity")}
          </TableHeadCell>
          <TableHeadCell align="right" className={classList("w-44", hasUnits(receipt) && "pr-13!")}>
            {translate("purchases.edit.unitCost")}
          </TableHeadCell>
        </tr>
      </TableHead>
      <TableBody whole>
        {lines.map((line, position) => {
          const id = line.purchaseReceiptLineId;
          // Matched by position and not by id, so the edited lines must keep the order of the
          // receipt's lines. The form's change handler keeps it by mapping over them.
          const received = receipt.lines[position];
          const name = received ? fullName({ name: received.name, model: modelOf(received) }) : "";
          // With the unit "pcs" the quantity field shows "pcs" and the cost field "/ pcs"; without
          // a unit neither field gets one.
          const unit = unitShortLabel(received?.unit);
          // Disables both quantity and cost of the line and adds a note under its name. The line
          // still counts towards the total and is sent with the others.
          const isLocked = lockedLineIds.includes(id);
          // Each field reports the text just as typed, under its own member name. Nothing is
          // parsed here, so a half-typed number stays in the field and is only marked invalid.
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
                    {...(unit && { unit: member === "unitCost" ? `/ ${unit}` : unit })}
                    isMoney={member === "unitCost"}
                    value={line[member]}
                    onChange={(typed) => onChange(id, { [member]: typed })}
                    guide={`${GUIDE}.${guide}`}
                  />
                </TableCell>
              ))}
            </TableRow>
          );
        })}
      </TableBody>
    </Table>
  );
}
