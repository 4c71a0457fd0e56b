/*
 * Leads from a chosen spreadsheet to rows for a grid, in one modal whose header, body and footer
 * change with the step. What the run knows, such as the table, the mapping, the photos and the
 * answers about unknown names, is held by useSpreadsheetImport; the component draws what that hook
 * returns and passes choices back to it. The step picks the body: a drop zone for "file", the
 * column mapping for "map", the photo report and the names for "reconcile". One footer button
 * calls goOn whatever the step, while the modal, the close button and Cancel share one way out.
 */
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { CloseButton } from "#ui/kit/overlay/close-button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useAskToLeave } from "#ui/kit/record/departure.ts";
import type { PhotoBundle } from "#ui/lib/photo-bundle.ts";
import type { BulkGridColumn, BulkGridDescriptor, ReferenceOptions } from "../columns.ts";
import type { BulkGridRow, StandardOf } from "../rows.ts";
import { FileDropZone } from "./drop-zone.tsx";
import { ColumnMappingPanel } from "./mapping-panel.tsx";
import { PhotoBundlePicker } from "./photo-picker.tsx";
import { PhotoReportPanel } from "./photo-report.tsx";
import { ReconcilePanel } from "./reconcile-panel.tsx";
import type { CreateReferences } from "./references.ts";
import { downloadImportTemplate } from "./template.ts";
import { useSpreadsheetImport } from "./use-import.ts";

export interface ImportDialogProps {
  descriptor: BulkGridDescriptor;
  /** All that the grid can carry, the name first. */
  columns: readonly BulkGridColumn[];
  /**
   * Goes into the template and marks columns in the mapping panel. The panel also takes the
   * descriptor's identity column as required, even when it isn't listed here.
   */
  requiredKeys: readonly string[];
  references: ReferenceOptions;
  standardOf?: StandardOf;
  /**
   * Like the two callbacks below, it isn't called in this component: it reaches
   * useSpreadsheetImport with the props, which are passed whole.
   */
  nextId: () => string;
  onCreateReferences?: CreateReferences;
  onImport: (rows: readonly BulkGridRow[], photos: PhotoBundle) => void;
  /** With or without an import. */
  onClose: () => void;
}

/** Fills a grid from a spreadsheet, in up to three steps: the file, its columns, its unknown names. */
export function SpreadsheetImportDialog(props: ImportDialogProps) {
  const { descriptor, columns, requiredKeys, references, onClose } = props;
  const { guidePrefix: guide, identityKey } = descriptor;
  const run = useSpreadsheetImport(props);
  // Without a table the button that goes on stays disabled, and the "map" step draws no panel.
  const { step, table } = run;
  const askToLeave = useAskToLeave();
  const close = async () => {
    // While nothing has been decided there is nothing to lose, so it closes without a question.
    // Otherwise the answer is awaited, and a refusal leaves the modal and the run as they are.
    if (!run.hasDecided || (await askToLeave())) onClose();
  };
  // One unmatched name in one group is enough. The "reconcile" step can also stand without any,
  // with the photo report for instance; subtitle, foot hint and button label then change to the
  // wording that speaks of no new names.
  const hasNewNames = run.groups.some(({ unmatched }) => unmatched.length > 0);
  const title = translate(descriptor.importTitleKey);
  // Draws nothing where the descriptor names no image column. The steps "file" and "map" show it
  // at the same place in the tree, so the picker stays mounted from one to the other; the bundle
  // itself is held by the run.
  const photoPicker = descriptor.imageColumnKey && (
    <PhotoBundlePicker
      guide={guide}
      bundle={run.photos}
      busy={run.isReadingPhotos}
      failed={run.havePhotosFailed}
      onPick={(files) => void run.pickPhotos(files)}
      onClear={run.clearPhotos}
    />
  );

  // The go-on button counts the rows of the table: with 120 of them, 120 stands between the two
  // translated parts of its label. In "reconcile" with new names it speaks of continuing instead.
  // While the run is busy, Back is disabled and this button shows that it is loading.
  return (
    <Modal bare onClose={close} ariaLabel={title} panelClassName="flex w-full max-w-168 flex-col">
      <header className="flex flex-none items-center gap-2 border-b border-line py-3 pr-3 pl-4">
        <div className="min-w-0 flex-1">
          <h2 className="text-title font-semibold">{title}</h2>
          {step === "reconcile" && (
            <p className="text-label text-ink-3">
              {translate(
                hasNewNames ? "inventory.csv.reconcileSubtitle" : "inventory.csv.photosOnlySubtitle",
              )}
            </p>
          )}
        </div>
        {step === "file" && (
          <Button
            variant="ghost"
            icon="download"
            onClick={() => void downloadImportTemplate(columns, requiredKeys, descriptor.templateFileName)}
            guide={`${guide}.template`}
          >
            {translate("inventory.csv.templateLink")}
          </Button>
        )}
        <CloseButton onClick={close} />
      </header>

      <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-4">
        {step === "file" && (
          <FileDropZone
            guide={guide}
            reading={run.readingName}
            error={run.readError}
            onFile={(file) => void run.readFile(file)}
          />
        )}
        {step === "map" && table && (
          <ColumnMappingPanel
            guide={guide}
            table={table}
            columns={columns}
            isRequired={({ key }) => key === identityKey || requiredKeys.includes(key)}
            references={references}
            standardOf={props.standardOf}
            mapping={run.mapping}
            onMap={run.setMapping}
            defaults={run.defaults}
            onDefault={run.setDefault}
            onChangeFile={run.changeFile}
          />
        )}
        {step !== "reconcile" && photoPicker}
        {step === "reconcile" && (
          <>
            {run.photoReport && <PhotoReportPanel guide={guide} report={run.photoReport} />}
            <ReconcilePanel
              guide={guide}
              groups={run.groups}
              creatable={descriptor.autoCreatableReferences}
              references={references}
              resolution={run.resolution}
              onChoose={run.choose}
            />
          </>
        )}
      </div>

      <footer className="flex flex-none items-center gap-2 border-t border-line px-4 py-3">
        <p className="min-w-0 flex-1 text-label text-ink-3">
          {translate(
            step === "reconcile" && hasNewNames
              ? "inventory.csv.reconcileFootHint"
              : "inventory.csv.footHint",
          )}
        </p>
        {step === "reconcile" && (
          <Button variant="ghost" disabled={run.isBusy} onClick={run.goBack}>
            {translate("common.back")}
          </Button>
        )}
        <Button variant="ghost" onClick={close}>
          {translate("common.cancel")}
        </Button>
        <Button
          // A new one for each step, so that it takes the focus and Enter goes on.
          key={step}
          autoFocus={step !== "file"}
          disabled={!table}
          loading={run.isBusy}
          onClick={() => void run.goOn()}
          guide={`${guide}.${step === "reconcile" ? "reconcile-continue" : "add-rows"}`}
        >
          {step === "reconcile" && hasNewNames
            ? translate("inventory.csv.reconcileContinue")
            : table
              ? `${translate("inventory.csv.addRows")} ${table.rows.length} ${translate("inventory.csv.rowsToGrid")}`
              : translate("inventory.csv.addRowsIdle")}
        </Button>
      </footer>
    </Modal>
  );
}
