/*
 * Edits existing records side by side. The page reads the records whose ids a list handed over,
 * then gives them to the grid, which keeps two things apart: `before`, the cells as the record has
 * them, and `rows`, the cells as they stand now. Their difference decides what counts as changed,
 * what is sent and whether leaving asks first. Saving asks the caller's questions, sends the ready
 * rows one run at a time, and then either leaves or stays for what is left.
 */
import { type ReactNode, useEffect, useEffectEvent, useMemo, useRef, useState } from "react";
import { Navigate } from "react-router";
import { useFreshRows } from "#ui/data/fresh-record.ts";
import { wasNotDone } from "#ui/data/once-write.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useLatest } from "#ui/lib/latest.ts";
import { NO_REFERENCES, type ReferenceOptions } from "./columns.ts";
import { useDeparture } from "./departure.ts";
import { FooterCount } from "./footer-counts.tsx";
import { GridFrame } from "./frame.tsx";
import { BulkGridColumnMenu } from "./grid/column-menu.tsx";
import { BulkGrid, type BulkGridHandle } from "./grid/grid.tsx";
import { useHandedIds, useHandedValues } from "./handed-ids.ts";
import { GridLoading } from "./loading.tsx";
import {
  type BulkGridRow,
  type CellValues,
  changedKeys,
  fillColumn,
  isOpenRow,
  isSavedRow,
  overRecord,
  type RowResult,
  withCell,
} from "./rows.ts";
import { unsavedText } from "./save-summary.ts";
import { type GridColumnsOptions, useBulkGridColumns } from "./use-grid-columns.ts";
import { useBulkRowSaver } from "./use-row-saver.ts";
import { useRows } from "./use-rows.ts";

interface BulkEditGridProps<Entity extends { id: string }, Payload> extends GridColumnsOptions {
  records: readonly Entity[];
  /** The column that the person came for. */
  startsAt?: string | undefined;
  titleKey: TextKey;
  references?: ReferenceOptions;
  /**
   * Should keep its identity between renders: `before` is worked out anew whenever it changes, and
   * all rows are then compared again.
   */
  toRowValues: (record: Entity) => CellValues;
  /**
   * `changed` holds the keys of the columns that differ from the record; the payload should carry
   * these alone, or a colleague's newer values are overwritten.
   */
  toUpdatePayload: (row: BulkGridRow, changed: readonly string[]) => Payload;
  update: (id: string, payload: Payload) => Promise<Entity>;
  /** What whoever changed these columns has to know of the saved record. */
  noteOn?: (record: Entity, changed: readonly string[], shown: CellValues) => string | undefined;
  /**
   * Used for more than loading: it also fetches the stored record before tags are sent and after a
   * save whose outcome is unknown, so it has to give the current state.
   */
  read: (id: string) => Promise<Entity>;
  /** Changes in these columns are asked about first, each once for all rows. */
  asked?: readonly { column: string; mayChange: (rows: readonly BulkGridRow[]) => Promise<boolean> }[];
  /** Told what somebody picks or types, also where the record has it already. */
  onPick?: (ids: readonly string[], column: string, value: string) => void;
  /** Called once after each run of saves. */
  onSaved: (saved: number) => unknown;
  canManage: boolean;
  /** A strip above the grid through which further records come in. */
  toolbar?: (ids: ReadonlySet<string>, add: (record: Entity) => void) => ReactNode;
}

interface BulkEditPageProps<Entity extends { id: string }, Payload>
  extends Omit<BulkEditGridProps<Entity, Payload>, "records"> {
  /** Under this name the list gives the ids. */
  handedAs: string;
  loadError: TextKey;
}

/** The records that a list has handed over, once they are read. */
export function BulkEditPage<Entity extends { id: string }, Payload>({
  handedAs,
  loadError,
  ...grid
}: BulkEditPageProps<Entity, Payload>) {
  const ids = useHandedIds(handedAs);
  const { row: records, error, retry } = useFreshRows(ids, grid.read);
  // Nothing was handed over, so there is nothing to edit. `replace` keeps this address out of the
  // history, where Back would only lead here and away again.
  if (ids.length === 0) return <Navigate to={grid.descriptor.backRoute} replace />;
  // Looked at before the error, so that a grid with typed cells stays when a later read fails.
  if (records) return <BulkEditGrid {...grid} records={records} />;
  return (
    <GridLoading {...grid} guide={grid.guidePrefix} failure={error !== null && loadError} onRetry={retry} />
  );
}

/** Records side by side: what differs in a row is sent, and nothing else. */
export function BulkEditGrid<Entity extends { id: string }, Payload>(
  props: BulkEditGridProps<Entity, Payload>,
) {
  const { records, descriptor, guidePrefix: guide, references = NO_REFERENCES, toRowValues } = props;
  const { identityKey } = descriptor;
  const toast = useToast();
  const typed = useHandedValues();
  const columns = useBulkGridColumns(props);
  const { requiredKeys, shown } = columns;

  // Brings up the columns of values that were typed on an earlier screen, so that they are not
  // saved out of sight. As an effect event it sees the current columns, though the effect runs
  // only on mounting.
  const showTyped = useEffectEvent(() => columns.show(Object.values(typed).flatMap(Object.keys)));
  useEffect(() => showTyped(), []);

  const gridRef = useRef<BulkGridHandle>(null);
  // Cells of records that came in through the toolbar, as they were on arrival.
  const [added, setAdded] = useState<ReadonlyMap<string, CellValues>>(new Map());
  // The state that each row is compared with, by id. Added records come last and win where an id
  // is in both, as when a row was removed and then brought in again.
  const before = useMemo(
    () => new Map([...records.map((record) => [record.id, toRowValues(record)] as const), ...added]),
    [records, toRowValues, added],
  );
  const { rows, changeRows, latest } = useRows(() =>
    records.map((record) => {
      const row = { id: record.id, values: toRowValues(record) };
      // What has no column here would be saved unseen.
      const known = [...columns.identity, ...columns.menu].map(({ key }) => key);
      const cells = Object.entries(typed[record.id] ?? {}).filter(([key]) => known.includes(key));
      // Handed values are laid over the row but not over `before`, so they count as changes from
      // the start and can be saved at once.
      return cells.reduce((now, cell) => withCell(now, ...cell), row);
    }),
  );
  // A record may have changed elsewhere while it stands here: cells that nobody typed in follow it.
  const shownFrom = useRef(before);
  useEffect(() => {
    // Taken out before the ref moves on, so that the update below compares the two states even if
    // it runs later.
    const earlier = shownFrom.current;
    shownFrom.current = before;
    if (earlier === before) return;
    changeRows((all) =>
      all.map((row) => {
        // The first is missing for a row that has just been added, the second for a record that is
        // no longer among those read; either row is left as it is.
        const [was, is] = [earlier.get(row.id), before.get(row.id)];
        if (!was || !is || was === is) return row;
        // If the city was "Pune" and is now "Delhi", a cell with "Pune" turns to "Delhi", while
        // one in which somebody typed "Goa" keeps it.
        const now = { ...row, values: overRecord(row.values, was, is) };
        // The record has what was typed: the save whose reply was lost had reached the shop.
        const isSaved = row.result?.kind === "error" && changedKeys(now, is).length === 0;
        // "created" is the mark of any row that was saved, also where the record existed before.
        return isSaved ? { ...now, result: { kind: "created" } } : now;
      }),
    );
  }, [before, changeRows]);
  const saver = useBulkRowSaver(changeRows);
  // Read through a ref, so that `actions` need not change when the caller passes a new function.
  const onPick = useLatest(props.onPick);
  const actions = useMemo(
    () => ({
      onEdit: (id: string, key: string, value: string) => {
        changeRows((all) => all.map((row) => (row.id === id ? withCell(row, key, value) : row)));
        onPick.current?.([id], key, value);
      },
      // Takes the row out of the grid, with what was typed in it. The record itself is not
      // touched.
      onRemove: (id: string) => changeRows((all) => all.filter((row) => row.id !== id)),
    }),
    [changeRows, onPick],
  );

  const open = rows.filter((row) => !isSavedRow(row));
  // Where a colleague has deleted the record there is nothing left to save.
  const changesOf = (row: BulkGridRow) => changedKeys(row, before.get(row.id) ?? row.values);
  // Saved rows are left out first: until the records are read again, `before` still has the old
  // cells and they would look changed.
  const isChanged = (row: BulkGridRow) => !isSavedRow(row) && changesOf(row).length > 0;
  const changed = rows.filter(isChanged);
  // Only these are sent. Changed rows with issues stay behind and are counted in `wrong`.
  const ready = changed.filter((row) => !row.issues);
  const failed = rows.filter(({ result }) => result?.kind === "error");
  /** Changed, and not sent as it is. */
  const isWrong = (row: BulkGridRow) => isChanged(row) && row.issues !== undefined;
  const wrong = changed.filter(isWrong);
  const editable = rows.filter(isOpenRow);
  // The ids of this render. `save` keeps hold of them and so can tell which rows came in while it
  // was running.
  const ids = new Set(rows.map(({ id }) => id));
  // The same count that shows as changed decides whether leaving asks. The saver is stopped while
  // the question is open.
  const departure = useDeparture(descriptor.backRoute, changed.length > 0, saver.stop);

  // Several may have been scanned before the first is found.
  const add = (record: Entity) => {
    if (latest.current.some(({ id }) => id === record.id)) return;
    // Goes into both the baseline and the row, so a new row starts without changes.
    const values = toRowValues(record);
    setAdded((known) => new Map([...known, [record.id, values]]));
    changeRows((all) => [...all, { id: record.id, values }]);
  };

  /** Tags are sent all together: those that a colleague has given or taken meanwhile stay so. */
  const withTagsOfOthers = async (row: BulkGridRow): Promise<BulkGridRow> => {
    // Read just before sending, to keep the time in which another change could slip in short. If
    // the read fails, the update is not sent.
    const stored = toRowValues(await props.read(row.id));
    return { ...row, values: overRecord(row.values, before.get(row.id) ?? {}, stored) };
  };

  /** A save whose answer was lost is done when the record has what was typed. */
  const update = async (typedRow: BulkGridRow): Promise<RowResult> => {
    // Worked out before the tags are merged, so that columns which a colleague changed meanwhile
    // are not sent as if typed here.
    const typed = changesOf(typedRow);
    const row = typed.includes("tags") ? await withTagsOfOthers(typedRow) : typedRow;
    const record = await props.update(row.id, props.toUpdatePayload(row, typed)).catch(async (error) => {
      // Where the save surely did not happen, or the record cannot be read, there is nothing to
      // compare and the error stands.
      const stored = wasNotDone(error) ? null : await props.read(row.id).catch(() => null);
      const left = stored && changedKeys(row, toRowValues(stored));
      // Only typed columns count. If 5000 was typed as the credit limit and the record now has
      // 5000, the save went through; if it still has 2000, the row fails. Differences in other
      // columns do not matter.
      if (!left || typed.some((key) => left.includes(key))) throw error;
      return stored;
    });
    return { kind: "created", warning: props.noteOn?.(record, typed, before.get(row.id) ?? {}) };
  };

  const save = async () => {
    // One question after the other, before anything is sent: a single refusal ends the save with
    // all rows untouched. A column that no ready row changes is not asked about.
    for (const { column, mayChange } of props.asked ?? []) {
      const touched = ready.filter((row) => changesOf(row).includes(column));
      if (touched.length > 0 && !(await mayChange(touched))) return;
    }
    const { ok, failed: refused, warned } = await saver.run(ready, update);
    void props.onSaved(ok);
    // Counted from the latest rows, as cells may have been changed during the run.
    const held = latest.current.filter(isWrong).length;
    const saved = [
      `${ok} ${translate("inventory.bulkEdit.resultSaved")}`,
      ...(held > 0 ? [`${held} ${translate("inventory.bulk.needsAttention")}`] : []),
    ].join(" · ");
    const [first] = refused;
    if (!first) {
      toast({ tone: held > 0 ? "warning" : "success", message: saved });
      // Whoever has brought in further records meanwhile goes on with them.
      const isWork = (row: BulkGridRow) => !ids.has(row.id) || isChanged(row);
      // Leaves only when nothing is left to read or do: no warning on a saved row, no changed row
      // and no newly added one.
      if (warned === 0 && !latest.current.some(isWork)) departure.leave();
      return;
    }
    const rest = `${refused.length} ${translate("inventory.bulk.resultFailed")} - ${translate("inventory.bulk.someFailed")}`;
    toast({ tone: "error", message: `${saved} · ${rest}` });
    // Failed rows keep the page open, and the first of them is offered for another try.
    gridRef.current?.offerFocus(first.id);
  };

  // Only 1 takes the singular; the question on leaving calls it with 0 to get the plural.
  const noun = (count: number) =>
    translate(count === 1 ? descriptor.rowNounOneKey : descriptor.rowNounManyKey);
  return (
    <GridFrame
      title={translate(props.titleKey)}
      backLabel={translate(descriptor.backKey)}
      guide={guide}
      departure={departure}
      unsaved={unsavedText(rows, translate("inventory.bulkEdit.leaveConfirmBody", { records: noun(0) }))}
      columnMenu={<BulkGridColumnMenu columns={columns} guide={guide} />}
      saveLabel={`${translate("common.save")} ${ready.length} ${noun(ready.length)}`}
      canSave={props.canManage && ready.length > 0}
      progress={saver.progress}
      onSave={() => void save()}
      pills={
        <span {...guideId(`${guide}.changed-pill`)}>
          <ToneBadge tone={changed.length > 0 ? "warning" : "neutral"}>
            {changed.length} {translate("inventory.bulkEdit.changedPill")}
          </ToneBadge>
        </span>
      }
      footer={
        <p className="min-w-0 truncate text-ink-2">
          <strong className="font-semibold text-ink">{rows.length}</strong> {noun(rows.length)}{" "}
          {translate("inventory.bulkEdit.rowsInEdit")}
          <FooterCount
            count={rows.length - open.length}
            label={translate("inventory.bulkEdit.resultSaved")}
          />
          <FooterCount count={failed.length} label={translate("inventory.bulk.resultFailed")} tone="danger" />
          <FooterCount
            count={wrong.length}
            label={translate("inventory.bulk.needsAttention")}
            tone="danger"
            onShow={() => wrong[0] && gridRef.current?.focusRow(wrong[0].id)}
          />
        </p>
      }
    >
      {props.toolbar && (
        <div className="flex-none border-b border-line bg-sunken px-4 py-2">{props.toolbar(ids, add)}</div>
      )}
      <BulkGrid
        ref={gridRef}
        autoFocus
        startsAt={props.startsAt}
        rows={rows.map((row, index) => ({ row, number: index + 1 }))}
        columns={shown}
        identityKey={identityKey}
        requiredKeys={requiredKeys}
        references={references}
        guide={guide}
        editable={editable}
        namePlaceholder={translate(descriptor.identityPlaceholderKey)}
        removeLabel={translate("inventory.bulkEdit.removeRow")}
        savedLabel={translate("inventory.bulkEdit.resultSavedRow")}
        onFill={(fill) => {
          changeRows((all) => fillColumn(all, fill));
          if (fill.scope === "all") props.onPick?.([...fill.ids], fill.key, fill.value);
        }}
        onShowColumn={(key) => columns.show([key])}
        {...actions}
      />
    </GridFrame>
  );
}
