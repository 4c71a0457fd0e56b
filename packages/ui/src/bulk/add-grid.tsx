/*
 * Puts the bulk add screen together: `useNewRows` holds the rows, `useSaveNewRows` sends them,
 * `useDeparture` guards the way out, and the grid shows what they hold. Rows come in by typing, by
 * a scan or from the import dialog, and all three end in changes to `work`. After a save
 * `leaveWhenDone` decides whether to leave or to show what is still wrong. Handlers read
 * `latest.current` instead of `rows`, because they may run after the render they were made in.
 */
import { type ReactNode, useMemo, useRef, useState } from "react";
import { useLocation, useNavigate } from "react-router";
import { z } from "zod";
import { itemCodeText } from "#shared/commerce/item-codes.ts";
import { useScanner } from "#ui/goods/use-scanner.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { PhotoBundle } from "#ui/lib/photo-bundle.ts";
import { AddFooter, AddPills } from "./add-footer.tsx";
import { NO_REFERENCES, type ReferenceOptions, requiredElsewhereKeys } from "./columns.ts";
import { useDeparture } from "./departure.ts";
import { GridFrame } from "./frame.tsx";
import { BulkGridColumnMenu } from "./grid/column-menu.tsx";
import { BulkGrid, type BulkGridHandle } from "./grid/grid.tsx";
import { SpreadsheetImportDialog } from "./import/dialog.tsx";
import type { CreateReferences } from "./import/references.ts";
import { type BulkGridRow, cellText, isBlankRow, isOpenRow, type StandardOf } from "./rows.ts";
import { unsavedText } from "./save-summary.ts";
import { type GridColumnsOptions, useBulkGridColumns } from "./use-grid-columns.ts";
import { useNewRows } from "./use-new-rows.ts";
import { type NewRowsRoad, useSaveNewRows } from "./use-save-new-rows.ts";

/**
 * The props go whole to the hooks for columns and for saving, which is why their options are part
 * of this type.
 */
interface BulkAddGridProps<Payload, Created> extends NewRowsRoad<Payload, Created>, GridColumnsOptions {
  titleKey: TextKey;
  references?: ReferenceOptions;
  /**
   * Fills cells that are left empty. Asked with an empty row, it tells which required columns have
   * a standard value and so need no typing.
   */
  standardOf?: StandardOf;
  /** Marks what is wrong in a row. */
  judge: (row: BulkGridRow) => BulkGridRow;
  /** Stands above the rows. */
  notice?: (rows: readonly BulkGridRow[]) => ReactNode;
  attachImage?: (id: string, photo: File) => Promise<unknown>;
  onCreateReferences?: CreateReferences;
  canManage: boolean;
  /** Whether what the shop has already may be changed. */
  canEdit: boolean;
}

/**
 * Router state can be anything, null included. Whatever is not exactly `openImport: true` fails
 * the parse and opens the plain grid.
 */
const ImportRequestSchema = z.object({ openImport: z.literal(true) });

/** Many new records, typed or taken from a spreadsheet, one a row. */
export function BulkAddGrid<Payload extends object, Created extends { id: string }>(
  props: BulkAddGridProps<Payload, Created>,
) {
  const { descriptor, config, guidePrefix: guide, references = NO_REFERENCES, standardOf } = props;
  const toast = useToast();
  const { state } = useLocation();
  const navigate = useNavigate();
  // Read once, at the first render: a later change of the router state neither opens the dialog
  // nor changes what closing it does.
  const [isForImport] = useState(() => ImportRequestSchema.safeParse(state).success);
  const [isImporting, setImporting] = useState(isForImport);
  // A ref and not state, so that `closeImport` sees it at once, even when called in the same event
  // as `takeImport`.
  const hasImported = useRef(false);
  const gridRef = useRef<BulkGridHandle>(null);
  const [onlyProblems, setOnlyProblems] = useState(false);

  const columns = useBulkGridColumns(props);
  // What is filled in by itself is never missing.
  const requiredKeys = useMemo(
    () => columns.requiredKeys.filter((key) => !standardOf?.({})[key]),
    [columns.requiredKeys, standardOf],
  );
  const work = useNewRows({ descriptor, requiredKeys, judge: props.judge, attachImage: props.attachImage });
  const { rows, latest, photos, ready, problems, photoless, hasUnsaved } = work;
  const saving = useSaveNewRows(props, work);
  // Photos that did not get through hold the way out as well, though their records are saved.
  // `saving.stop` goes along so that leaving can end a save under way.
  const departure = useDeparture(descriptor.backRoute, hasUnsaved || photoless.length > 0, saving.stop);

  const addRows = (count: number) => {
    const first = work.addBlank(count);
    // Blank rows may not count as problems. With the filter still on they would stay hidden, and
    // the focus would have no row to go to.
    setOnlyProblems(false);
    gridRef.current?.focusRow(first.id);
  };

  // A code goes into the active row if its barcode is empty, otherwise into the next blank row
  // below. With r0 active and holding 8901234567894, a scan of 8901030865275 lands in a blank r1.
  const takeScan = (code: string) => {
    // -1 when no row is active. `row` is then undefined, and the search below begins with the
    // first row.
    const place = latest.current.findIndex(({ id }) => id === gridRef.current?.active());
    const row = latest.current[place];
    const barcode = row && cellText(row, "barcode");
    // The same packet scanned twice changes nothing. The code is put through `itemCodeText` first,
    // so that both sides are compared in one form.
    if (barcode === itemCodeText(code)) return;
    // Shown before the edit, as the column may be hidden and the code would go in unseen.
    columns.show(["barcode"]);
    // The focus is left where it is, so a name can be typed on after its packet was scanned.
    if (row && !barcode && isOpenRow(row)) return work.actions.onEdit(row.id, "barcode", code);
    // Another packet: that of the next item.
    const isFree = (other: BulkGridRow, at: number) => at > place && isBlankRow(other) && isOpenRow(other);
    // With no blank row below, a new one is added.
    const next = latest.current.find(isFree) ?? work.addBlank(1);
    work.actions.onEdit(next.id, "barcode", code);
    setOnlyProblems(false);
    gridRef.current?.focusRow(next.id, false);
  };

  const takeImport = (imported: readonly BulkGridRow[], bundle: PhotoBundle) => {
    // Nothing comes into a grid that was left.
    if (!gridRef.current) return;
    // Set before the empty list returns: photos alone are an import too, and closing the dialog
    // must not leave the screen then.
    hasImported.current = true;
    photos.setImported(bundle);
    if (imported.length === 0) return;
    // Columns with an issue are shown as well as those with a value, so that a cell which could
    // not be read is not hidden.
    columns.show(
      imported.flatMap(({ values, issues = {} }) => [...Object.keys(values), ...Object.keys(issues)]),
    );
    // In the order of the list, which may lie beside the screen.
    work.changeRows((all) => [...all.filter((row) => !isBlankRow(row)), ...imported]);
    // Only after `changeRows`, since the row has to be in the grid to take the focus.
    if (imported[0]) gridRef.current.focusRow(imported[0].id);
    toast({ tone: "success", message: `${imported.length} ${translate("inventory.csv.imported")}` });
  };

  const closeImport = () => {
    setImporting(false);
    // Whoever came only to import and took nothing goes back, instead of being left with an empty
    // grid.
    if (isForImport && !hasImported.current) departure.leave();
  };

  // `|| []` makes `flatMap` drop the rows that have no differing values to hand on.
  const known = rows.flatMap(({ result }) => (result?.kind === "known" && result.typed) || []);
  const editKnown = () => {
    const { route, handedAs } = descriptor.bulkEdit;
    // Keyed by record id, so two rows for one record make one entry with the values of the later.
    // For items the state looks like `{ itemIds: ["sugar"], typed: { sugar: { gstRate: "0" } } }`.
    const typed = Object.fromEntries(known.map(({ id, values }) => [id, values]));
    void navigate(route, { state: { [handedAs]: Object.keys(typed), typed } });
  };

  const leaveWhenDone = () => {
    // Problems come first: the grid narrows to them and offers the focus. Rows that are unsaved
    // without being a problem just keep the screen open; with neither kind left it closes.
    if (latest.current.some(work.isProblem)) {
      setOnlyProblems(true);
      gridRef.current?.offerFocus();
    } else if (!latest.current.some(work.isUnsaved)) departure.leave();
  };

  const elsewhere = requiredElsewhereKeys(descriptor.columns, config);
  // One for exactly 1 and many for the rest: "Save 1 item", "Save 2 items".
  const [recordNoun, recordsNoun] = [
    translate(descriptor.rowNounOneKey),
    translate(descriptor.rowNounManyKey),
  ];
  // Rows are numbered before the filter applies, so a row keeps its number when others are hidden.
  // Without the right to edit, `known` goes down as 0, which takes the button away. The grid does
  // not grab the focus when the import dialog opens over it.
  return (
    <GridFrame
      title={translate(props.titleKey)}
      backLabel={translate(descriptor.backKey)}
      guide={guide}
      departure={departure}
      unsaved={
        hasUnsaved
          ? unsavedText(rows, translate("inventory.bulk.leaveConfirmBody"))
          : `${photoless.length} ${translate("inventory.bulk.resultWarned")}`
      }
      columnMenu={<BulkGridColumnMenu columns={columns} guide={guide} />}
      saveLabel={`${translate("common.save")} ${ready.length} ${ready.length === 1 ? recordNoun : recordsNoun}`}
      canSave={props.canManage && ready.length > 0}
      progress={saving.progress}
      onSave={() => void saving.save().then((isThrough) => isThrough && leaveWhenDone())}
      pills={
        <AddPills
          ready={ready.length}
          problems={problems.length}
          guide={guide}
          onShowProblem={() => problems[0] && gridRef.current?.showRow(problems[0].id)}
        />
      }
      footer={
        <AddFooter
          work={work}
          guide={guide}
          onlyProblems={onlyProblems}
          onOnlyProblems={setOnlyProblems}
          onAdd={addRows}
          known={props.canEdit ? known.length : 0}
          editLabel={translate("inventory.bulk.known.edit", {
            n: known.length,
            records: known.length === 1 ? recordNoun : recordsNoun,
          })}
          onEditKnown={editKnown}
          onSendPhotos={() => void saving.sendPhotos().then(leaveWhenDone)}
        />
      }
    >
      {elsewhere.length > 0 && (
        <Note tone="warning" className="m-2">
          {translate("inventory.bulk.requiredElsewhere", { record: recordNoun })} ({elsewhere.join(", ")})
        </Note>
      )}
      {props.notice?.(rows)}
      <BulkGrid
        ref={gridRef}
        autoFocus={!isForImport}
        rows={rows.map((row, index) => ({ row, number: index + 1, pickedPhoto: photos.picked.get(row.id) }))}
        isShown={onlyProblems ? work.isProblem : undefined}
        columns={columns.shown}
        identityKey={descriptor.identityKey}
        requiredKeys={requiredKeys}
        references={references}
        standardOf={standardOf}
        guide={guide}
        editable={work.editable}
        photos={photos.imported}
        namePlaceholder={translate(descriptor.identityPlaceholderKey)}
        removeLabel={translate("inventory.bulk.removeRow")}
        savedLabel={translate("inventory.bulk.savedRow")}
        knownLabel={translate("inventory.bulk.known.row", { records: recordsNoun })}
        onFill={work.fill}
        onShowColumn={(key) => columns.show([key])}
        onLastEnter={() => addRows(1)}
        {...work.actions}
      />
      {columns.menu.some(({ key }) => key === "barcode") && <ScannedBarcode onScan={takeScan} />}
      {isImporting && (
        <SpreadsheetImportDialog
          descriptor={descriptor}
          columns={[...columns.identity, ...columns.menu]}
          requiredKeys={requiredKeys}
          references={references}
          standardOf={standardOf}
          nextId={work.nextId}
          onCreateReferences={props.onCreateReferences}
          onImport={takeImport}
          onClose={closeImport}
        />
      )}
    </GridFrame>
  );
}

/** A scan in any other cell than that of the barcode. */
function ScannedBarcode({ onScan }: { onScan: (code: string) => void }) {
  // A component of its own because a hook cannot be called conditionally: it is mounted only when
  // the grid offers a barcode column, and scans are listened for just that long.
  useScanner(onScan);
  return null;
}
