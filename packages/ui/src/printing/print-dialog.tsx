import { useState } from "react";
import { invoiceBankAccount } from "#shared/accounting/money-accounts.ts";
import { receiptWidth } from "#shared/printing/config.ts";
import { MAX_PRINT_COPIES } from "#shared/printing/payloads.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCurrentBranchId } from "#ui/data/current-branch.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { DocumentPreview } from "./document-preview.tsx";
import { renderErrorText } from "./errors.ts";
import { useFocusWhenReady } from "./focus-when-ready.ts";
import type { PrintDocRef } from "./keys.ts";
import { droppedFieldsNote, leftOutByShop } from "./left-out-fields.ts";
import { MIN_PRINT_COPIES, PRINT_TITLE_KEYS, parseCopies } from "./print-choices.ts";
import { useRenderedDocument } from "./render.ts";
import { type PrintTarget, usePrint } from "./use-print.ts";

interface PrintDialogProps {
  /** Open while there is one. */
  doc: PrintDocRef | null;
  onClose: () => void;
}

/** Shows a document as it will print, and prints it. */
export function PrintDialog({ doc, onClose }: PrintDialogProps) {
  const printer = usePrint();
  if (!doc) return null;
  // Each document begins with the counter's own choice, and so does one that is open when the roll gets ready.
  const key = `${doc.kind} ${doc.id} ${printer.thermalReady}`;
  return <OpenDialog key={key} doc={doc} printer={printer} onClose={onClose} />;
}

interface OpenDialogProps {
  doc: PrintDocRef;
  printer: ReturnType<typeof usePrint>;
  onClose: () => void;
}

function OpenDialog({ doc, printer, onClose }: OpenDialogProps) {
  const { thermalReady, pdfSupported, busy, print, savePdf, printerConfig, sheetPrinter } = printer;
  const [target, setTarget] = useState<PrintTarget>(thermalReady ? "thermal" : "page");
  const [layout, setLayout] = useState("");
  const [copiesText, setCopiesText] = useState(String(MIN_PRINT_COPIES));
  const copies = parseCopies(copiesText);

  const { data: templates = [] } = useRead(api.templates.list);
  const layouts = templates.filter(({ docType, medium }) => docType === doc.kind && medium === target);
  const chosen = layout ? { templateId: layout } : {};
  const format = target === "thermal" ? "thermal-text" : "html";
  const width = target === "thermal" && printerConfig ? { thermalWidth: receiptWidth(printerConfig) } : {};
  const { data: rendered, error, isPending } = useRenderedDocument(doc, { format, ...chosen, ...width });

  const hasBankAccount = invoiceBankAccount(useSettings().moneyAccounts, useCurrentBranchId()) !== null;
  const leftOut = leftOutByShop(rendered?.droppedBindings ?? [], hasBankAccount);
  const printRef = useFocusWhenReady(Boolean(rendered) && !busy);

  const chooseTarget = (next: PrintTarget) => {
    setTarget(next);
    setLayout("");
  };
  // The print service tells how it went.
  const startPrint = ({ otherPrinter = false } = {}) =>
    void print(doc, {
      target,
      // Paper has no field for them.
      copies: target === "thermal" ? copies : MIN_PRINT_COPIES,
      otherPrinter,
      ...chosen,
    }).catch(() => {});
  // A file is always paper: a roll's layout has no place on it.
  const startPdf = () => void savePdf(doc, target === "page" ? chosen : {}).catch(() => {});

  return (
    <Modal
      onClose={onClose}
      size="xl"
      guide="printing.print.modal"
      title={translate(PRINT_TITLE_KEYS[doc.kind], { number: doc.number ?? "" })}
      footer={
        <>
          <Button variant="ghost" onClick={onClose} guide="printing.print.cancel-btn">
            {translate("common.cancel")}
          </Button>
          {pdfSupported && (
            <Button
              variant="ghost"
              icon="download"
              disabled={busy || isPending}
              onClick={startPdf}
              guide="printing.print.pdf-btn"
            >
              {translate("printing.downloadPdf")}
            </Button>
          )}
          <Button
            ref={printRef}
            data-enter-submit
            icon="print"
            loading={busy}
            disabled={isPending || !rendered}
            onClick={() => startPrint()}
            guide="printing.print.print-btn"
          >
            {translate("words.print")}
          </Button>
        </>
      }
    >
      <div className="flex gap-4">
        <div className="flex w-52 flex-none flex-col gap-3">
          {thermalReady && (
            <FormField label={translate("printing.target")}>
              {() => (
                <SegmentedControl
                  value={target}
                  onChange={chooseTarget}
                  ariaLabel={translate("printing.target")}
                  options={[
                    { value: "thermal", label: translate("printing.targetThermal") },
                    { value: "page", label: translate("printing.targetPage") },
                  ]}
                  guide="printing.print.target"
                />
              )}
            </FormField>
          )}
          <SelectField
            label={translate("printing.layout")}
            value={layout}
            disabled={layouts.length === 0}
            onChange={setLayout}
            guide="printing.print.layout"
          >
            <option value="">{translate("printing.layoutDefault")}</option>
            <NamedOptions of={layouts} />
          </SelectField>
          {target === "thermal" && (
            <FormField label={translate("printing.copies")}>
              {(field) => (
                <TextInput
                  {...field}
                  type="number"
                  min={MIN_PRINT_COPIES}
                  max={MAX_PRINT_COPIES}
                  value={copiesText}
                  onChange={(event) => setCopiesText(event.target.value)}
                  onBlur={() => setCopiesText(String(copies))}
                  className="max-w-20"
                  guide="printing.print.copies"
                />
              )}
            </FormField>
          )}
          {rendered && target === "page" && sheetPrinter && (
            <div>
              <p className="text-label text-ink-3">{translate("printing.printer")}</p>
              <p className="truncate">{sheetPrinter}</p>
              <PlainButton
                className="rounded-(--radius-sm) text-label font-medium text-accent-ink hover:underline"
                disabled={busy}
                onClick={() => startPrint({ otherPrinter: true })}
                guide="printing.print.other-printer-btn"
              >
                {translate("printing.otherPrinter")}
              </PlainButton>
            </div>
          )}
          {leftOut.length > 0 && (
            <p className="text-label text-ink-3" {...guideId("printing.print.dropped")}>
              {droppedFieldsNote(leftOut)}
            </p>
          )}
        </div>
        <div className="flex h-[min(32rem,calc(100vh-11rem))] min-w-0 flex-1 overflow-hidden rounded-(--radius) border border-line bg-sunken">
          {rendered ? (
            <DocumentPreview rendered={rendered} />
          ) : (
            <div className="m-auto p-4 text-danger-ink">
              {isPending ? <Spinner size="lg" /> : renderErrorText(error, "printing.previewError")}
            </div>
          )}
        </div>
      </div>
    </Modal>
  );
}
