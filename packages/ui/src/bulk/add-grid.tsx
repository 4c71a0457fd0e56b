import { useQueryClient } from "@tanstack/react-query";
import { useMemo, useRef, useState } from "react";
import { useLocation } from "react-router";
import { z } from "zod";
import { isForbiddenError } from "#ui/api/errors.ts";
import { readAgain } from "#ui/data/read-again.ts";
import { useScanner } from "#ui/goods/use-scanner.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { useShownInList } from "#ui/kit/list/list-state.ts";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { PhotoBundle } from "#ui/lib/photo-bundle.ts";
import {
  type BulkGridDescriptor,
  type GridFieldConfig,
  NO_REFERENCES,
  type ReferenceOptions,
  requiredElsewhereKeys,
} from "./columns.ts";
import { useDeparture } from "./departure.ts";
import { FooterCount } from "./footer-counts.tsx";
import { GridFrame } from "./frame.tsx";
import { BulkGridColumnMenu } from "./grid/column-menu.tsx";
import { BulkGrid, type BulkGridHandle } from "./grid/grid.tsx";
import { SpreadsheetImportDialog } from "./import/dialog.tsx";
import type { CreateReferences } from "./import/references.ts";
import { areSavedAgain, keptText } from "./known-rows.ts";
import {
  type BulkGridRow,
  bulkRowState,
  fillColumn,
  isBlankRow,
  isOpenRow,
  isSavedRow,
  newBulkRow,
  type RowResult,
  rowNeedsAttention,
  type StandardOf,
  withCell,
} from "./rows.ts";
import { addSummary, unsavedText } from "./save-summary.ts";
import { type CreateRoad, useCreateRows } from "./use-create-rows.ts";
import { useBulkGridColumns } from "./use-grid-columns.ts";
import { useRowPhotos } from "./use-row-photos.ts";
import { useBulkRowSaver } from "./use-row-saver.ts";
import { useRows } from "./use-rows.ts";

interface BulkAddGridProps<Payload, Created> extends CreateRoad<Payload, Created> {
  descriptor: BulkGridDescriptor;
  config?: GridFieldConfig;
  titleKey: TextKey;
  guidePrefix: string;
  /** Under which the choice of columns is kept. */
  columnsListId: string;
  defaultVisible: readonly string[];
  references?: ReferenceOptions;
  standardOf?: StandardOf;
  toPayload: (row: BulkGridRow) => Payload;
  /** Marks what is wrong in a row. */
  judge: (row: BulkGridRow) => BulkGridRow;
  /** Whether the shop keeps a second record of the same mark. */
  mayRepeat?: boolean;
  attachImage?: (id: string, photo: File) => Promise<unknown>;
  onCreateReferences?: CreateReferences;
  canManage: boolean;
}

const photolessOf = ({ result }: BulkGridRow) => (result?.kind === "created" ? result.photoless : undefined);
const ImportRequestSchema = z.object({ openImport: z.literal(true) });

/** Many new records, typed or taken from a spreadsheet, one a row. */
export function BulkAddGrid<Payload extends object, Created extends { id: string }>(
  props: BulkAddGridProps<Payload, Created>,
) {
  const { descriptor, config, guidePrefix: guide, references = NO_REFERENCES } = props;
  const { identityKey, imageColumnKey } = descriptor;
  const toast = useToast();
  const { state } = useLocation();
  const [isForImport] = useState(() => ImportRequestSchema.safeParse(state).success);
  const [isImporting, setImporting] = useState(isForImport);
  const hasImported = useRef(false);

  const columns = useBulkGridColumns({
    columns: descriptor.columns,
    identityKey,
    config,
    cellGuide: `${guide}.field-cell`,
    listId: props.columnsListId,
    defaultVisible: props.defaultVisible,
    alwaysOn: descriptor.requiredKeys,
  });
  const { shown } = columns;
  const { standardOf } = props;
  // What is filled in by itself is never missing.
  const requiredKeys = useMemo(
    () => columns.requiredKeys.filter((key) => !standardOf?.({})[key]),
    [columns.requiredKeys, standardOf],
  );

  const gridRef = useRef<BulkGridHandle>(null);
  const isHere = () => gridRef.current !== null;
  const nextNumber = useRef(1);
  const nextId = () => `r${nextNumber.current++}`;
  const { rows, changeRows, latest } = useRows(() => [newBulkRow("r0")], props.judge);
  const photos = useRowPhotos(imageColumnKey, props.attachImage);
  const [onlyProblems, setOnlyProblems] = useState(false);
  const saver = useBulkRowSaver(changeRows);
  const { create, findKnown } = useCreateRows(props);
  const queryClient = useQueryClient();
  const showInList = useShownInList(descriptor.entity);

  const { pick: pickPhoto } = photos;
  const actions = useMemo(() => {
    const onEdit = (id: string, key: string, value: string) =>
      changeRows((all) => all.map((row) => (row.id === id ? withCell(row, key, value) : row)));
    return {
      onEdit,
      onRemove: (id: string) =>
        changeRows((all) => (all.length > 1 ? all.filter((row) => row.id !== id) : all)),
      onPickPhoto: (id: string, key: string, photo: File | null) => {
        pickPhoto(id, photo);
        onEdit(id, key, photo?.name ?? "");
      },
    };
  }, [changeRows, pickPhoto]);

  const isProblem = (row: BulkGridRow) => rowNeedsAttention(row, identityKey, requiredKeys);
  const stateOf = (row: BulkGridRow) => bulkRowState(row, identityKey, requiredKeys);
  const open = rows.filter((row) => !isSavedRow(row));
  const ready = open.filter((row) => stateOf(row) === "valid");
  const problems = rows.filter(isProblem);
  const isEditable = (row: BulkGridRow) => isOpenRow(row) && !isBlankRow(row);
  const editable = rows.filter(isEditable);
  const isUnsaved = (row: BulkGridRow) => !isSavedRow(row) && !isBlankRow(row);
  const hasUnsaved = rows.some(isUnsaved);
  const photoless = rows.filter(photolessOf);
  const departure = useDeparture(descriptor.backRoute, hasUnsaved || photoless.length > 0, saver.stop);

  const addRows = (count: number) => {
    const first = newBulkRow(nextId());
    const others = Array.from({ length: count - 1 }, () => newBulkRow(nextId()));
    changeRows((all) => [...all, first, ...others]);
    setOnlyProblems(false);
    gridRef.current?.focusRow(first.id);
  };

  const showColumns = (keys: readonly string[]) => {
    const filled = new Set(keys);
    for (const { key } of columns.menu) {
      if (filled.has(key) && !columns.prefs.visible.includes(key)) columns.prefs.toggle(key);
    }
  };

  const takeScan = (code: string) => {
    const row = document.activeElement?.closest<HTMLElement>("[data-row]")?.dataset.row;
    if (!row) return;
    showColumns(["barcode"]);
    actions.onEdit(row, "barcode", code);
  };

  const takeImport = (imported: readonly BulkGridRow[], bundle: PhotoBundle) => {
    if (!isHere()) return;
    hasImported.current = true;
    photos.setImported(bundle);
    if (imported.length === 0) return;
    showColumns(
      imported.flatMap(({ values, issues = {} }) => [...Object.keys(values), ...Object.keys(issues)]),
    );
    // In the order of the list, which may lie beside the screen.
    changeRows((all) => [...all.filter((row) => !isBlankRow(row)), ...imported]);
    if (imported[0]) gridRef.current?.focusRow(imported[0].id);
    toast({ tone: "success", message: `${imported.length} ${translate("inventory.csv.imported")}` });
  };

  const closeImport = () => {
    setImporting(false);
    if (isForImport && !hasImported.current) departure.leave();
  };

  const sendPhotos = async () => {
    await saver.run(photoless, (row) => photos.attach(row, photolessOf(row) ?? ""));
    void readAgain(queryClient);
    leaveWhenDone();
  };

  const leaveWhenDone = () => {
    if (latest.current.some(isProblem)) {
      setOnlyProblems(true);
      gridRef.current?.offerFocus();
    } else if (!latest.current.some(isUnsaved)) departure.leave();
  };

  const recordNoun = translate(descriptor.rowNounManyKey);

  /** The rows that stay out since the shop has them. Where it takes them twice, someone must say so. */
  const leaveOutKnown = async (rowsToSave: readonly { id: string; payload: Payload }[]) => {
    const known = await findKnown(rowsToSave).catch((error: unknown) => {
      // Whoever may only add cannot look.
      if (isForbiddenError(error)) return new Map<string, Created>();
      throw error;
    });
    // Nothing more is sent for whoever is leaving by now.
    if (known.size === 0 || !props.mayRepeat || saver.isStopped.current) return known;
    return (await areSavedAgain(known.size, descriptor)) ? new Map<string, Created>() : known;
  };

  const save = async () => {
    const skipped = editable.length - ready.length;
    const payloads = new Map(ready.map((row) => [row.id, props.toPayload(row)]));
    const leftOut = leaveOutKnown([...payloads].map(([id, payload]) => ({ id, payload })));
    const saveRow = async (row: BulkGridRow): Promise<RowResult> => {
      const payload = payloads.get(row.id);
      const stored = (await leftOut).get(row.id);
      if (!payload) return { kind: "known" };
      if (stored)
        return { kind: "known", warning: keptText(props.differsIn?.(stored, payload) ?? [], descriptor) };
      const { record, warning } = await create({ id: row.id, payload });
      return photos.attach(row, record.id, warning);
    };
    const { ok, failed, known, left } = await saver.run(ready, saveRow, leftOut);
    void readAgain(queryClient);
    if (ok > 0) showInList();
    if (left > 0) {
      toast({ tone: "success", message: `${ok - known} ${translate("inventory.bulk.resultCreated")}` });
      return;
    }
    const isDone = !latest.current.some(isProblem);
    const outcome = {
      created: ok - known,
      failed: failed.length,
      skipped,
      photoless: latest.current.filter((row) => payloads.has(row.id) && photolessOf(row)).length,
      known,
      isDone,
    };
    toast({ tone: isDone ? "success" : "error", message: addSummary(outcome, recordNoun) });
    leaveWhenDone();
  };

  const elsewhere = requiredElsewhereKeys(descriptor.columns, config);
  const noun = ready.length === 1 ? descriptor.rowNounOneKey : descriptor.rowNounManyKey;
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
      saveLabel={`${translate("inventory.bulk.saveVerb")} ${ready.length} ${translate(noun)}`}
      canSave={props.canManage && ready.length > 0}
      progress={saver.progress}
      onSave={() => void save()}
      pills={
        <>
          <span {...guideId(`${guide}.ready-pill`)}>
            <ToneBadge tone="success">
              {ready.length} {translate("inventory.bulk.readyPill")}
            </ToneBadge>
          </span>
          {problems.length > 0 && (
            <button
              type="button"
              title={translate("inventory.bulk.errorsPillHint")}
              className="rounded-(--radius-sm)"
              onClick={() => problems[0] && gridRef.current?.showRow(problems[0].id)}
              {...guideId(`${guide}.errors-pill`)}
            >
              <ToneBadge tone="error">
                {problems.length} {translate("inventory.bulk.needsAttention")}
              </ToneBadge>
            </button>
          )}
        </>
      }
      footer={
        <>
          <Button
            type="button"
            variant="ghost"
            onClick={() => addRows(1)}
            {...guideId(`${guide}.add-row-btn`)}
          >
            {translate("inventory.bulk.addRow")}
          </Button>
          <Button type="button" variant="subtle" onClick={() => addRows(5)}>
            {translate("inventory.bulk.addFive")}
          </Button>
          <Button type="button" variant="subtle" onClick={() => addRows(10)}>
            {translate("inventory.bulk.addTen")}
          </Button>
          {(problems.length > 0 || onlyProblems) && (
            <Button
              type="button"
              variant="ghost"
              aria-pressed={onlyProblems}
              className={onlyProblems ? "bg-press!" : undefined}
              onClick={() => setOnlyProblems(!onlyProblems)}
              {...guideId(`${guide}.problems-filter`)}
            >
              {translate(onlyProblems ? "inventory.bulk.problemsAll" : "inventory.bulk.problemsOnly")}
            </Button>
          )}
          {photoless.length > 0 && (
            <Button type="button" variant="ghost" onClick={() => void sendPhotos()}>
              {translate("inventory.bulk.sendPhotos")}
            </Button>
          )}
          <Counts
            rows={rows}
            ready={ready.length}
            partial={rows.filter((row) => stateOf(row) === "partial").length}
          />
        </>
      }
    >
      {elsewhere.length > 0 && (
        <Note tone="warning" className="m-2">
          {fillPlaceholders(translate("inventory.bulk.requiredElsewhere"), {
            record: translate(descriptor.rowNounOneKey),
          })}{" "}
          ({elsewhere.join(", ")})
        </Note>
      )}
      <BulkGrid
        ref={gridRef}
        autoFocus={!isForImport}
        rows={rows.map((row, index) => ({ row, number: index + 1, pickedPhoto: photos.picked.get(row.id) }))}
        isShown={onlyProblems ? isProblem : undefined}
        columns={shown}
        identityKey={identityKey}
        requiredKeys={requiredKeys}
        references={references}
        standardOf={standardOf}
        guide={guide}
        editable={editable}
        photos={photos.imported}
        namePlaceholder={translate(descriptor.identityPlaceholderKey)}
        removeLabel={translate("inventory.bulk.removeRow")}
        savedLabel={translate("inventory.bulk.savedRow")}
        knownLabel={fillPlaceholders(translate("inventory.bulk.known.row"), { records: recordNoun })}
        onFill={(key, value, scope) =>
          changeRows((all) => fillColumn(all, isEditable, { key, value, scope }))
        }
        onLastEnter={() => addRows(1)}
        {...actions}
      />
      {columns.menu.some(({ key }) => key === "barcode") && <ScannedBarcode onScan={takeScan} />}
      {isImporting && (
        <SpreadsheetImportDialog
          descriptor={descriptor}
          columns={[...columns.identity, ...columns.menu]}
          requiredKeys={requiredKeys}
          references={references}
          standardOf={standardOf}
          nextId={nextId}
          onCreateReferences={props.onCreateReferences}
          onImport={takeImport}
          onClose={closeImport}
        />
      )}
    </GridFrame>
  );
}

/** A scan is the barcode of the row that has the keys, whichever of its cells they are in. */
function ScannedBarcode({ onScan }: { onScan: (code: string) => void }) {
  useScanner(onScan);
  return null;
}

function Counts({ rows, ready, partial }: { rows: readonly BulkGridRow[]; ready: number; partial: number }) {
  const created = rows.filter(({ result }) => result?.kind === "created");
  const photoless = rows.filter(photolessOf);
  const failed = rows.filter(({ result }) => result?.kind === "error");
  return (
    <p className="min-w-0 truncate pl-2 text-ink-2">
      <strong className="font-semibold text-ink">{ready}</strong> {translate("inventory.bulk.rowsOf")}{" "}
      {rows.length} {translate("inventory.bulk.rowsComplete")}
      <FooterCount count={partial} label={translate("inventory.bulk.partial")} />
      <FooterCount count={created.length} label={translate("inventory.bulk.resultCreated")} />
      <FooterCount count={photoless.length} label={translate("inventory.bulk.resultWarned")} tone="warning" />
      <FooterCount count={failed.length} label={translate("inventory.bulk.resultFailed")} tone="danger" />
    </p>
  );
}
