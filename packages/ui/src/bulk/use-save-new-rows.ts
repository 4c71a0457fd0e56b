import { useQueryClient } from "@tanstack/react-query";
import { isForbiddenError } from "#ui/api/errors.ts";
import { readAgain } from "#ui/data/read-again.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useShownInList } from "#ui/kit/list/list-state.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { type BulkGridDescriptor, columnLabelOf } from "./columns.ts";
import {
  type BulkGridRow,
  type CellValues,
  otherwiseListed,
  photolessOf,
  ROW_NOTE,
  type RowResult,
  splitTagNames,
} from "./rows.ts";
import { addSummary } from "./save-summary.ts";
import { type CreateRoad, useCreateRows } from "./use-create-rows.ts";
import type { NewRows } from "./use-new-rows.ts";
import { useBulkRowSaver } from "./use-row-saver.ts";

/** Asked where the shop takes a record twice: whether to save also what it has already. */
async function areSavedAgain(
  count: number,
  { rowNounOneKey, rowNounManyKey }: BulkGridDescriptor,
): Promise<boolean> {
  const isOne = count === 1;
  const words = { n: count, records: translate(isOne ? rowNounOneKey : rowNounManyKey) };
  const title = translate(isOne ? "inventory.bulk.known.titleOne" : "inventory.bulk.known.title");
  return agreesTo({
    title: fillPlaceholders(title, words),
    text: translate("inventory.bulk.known.text"),
    yes: translate("inventory.bulk.known.save"),
    no: translate("inventory.bulk.known.leaveOut"),
  });
}

/** Says that the shop's record has something else in these columns, and keeps it. */
function keptText(
  keys: readonly string[],
  { columns, rowNounManyKey }: BulkGridDescriptor,
): string | undefined {
  if (keys.length === 0) return undefined;
  const labels = keys.map((key) => columnLabelOf(columns, key)).join(", ");
  const words = { records: translate(rowNounManyKey), columns: labels };
  return translate("inventory.bulk.known.kept", words);
}

/** They mean another amount where the shop prices an item in another unit. */
const PRICES = ["sellingPrice", "mrp", "minSellingPrice"];

/** What the list has otherwise and the shop's record can take. */
function typedOver(row: BulkGridRow, stored: CellValues, keys: readonly string[]): CellValues {
  const isMeant = (key: string) => !(stored[ROW_NOTE] && PRICES.includes(key));
  const tags = splitTagNames(`${stored.tags},${row.values.tags}`).join(", ");
  return Object.fromEntries(
    keys.filter(isMeant).map((key) => [key, key === "tags" ? tags : (row.values[key] ?? "")]),
  );
}

export interface NewRowsRoad<Payload, Created> extends CreateRoad<Payload, Created> {
  /** The shop's record as a row of its list. */
  shownAs: (record: Created) => CellValues;
  descriptor: BulkGridDescriptor;
  toPayload: (row: BulkGridRow) => Payload;
  /** Asked once before any of them is sent. */
  mayAdd?: (rows: readonly BulkGridRow[]) => Promise<boolean>;
  /** Whether the shop keeps a second record of the same mark. */
  mayRepeat?: boolean;
}

/** Makes a record of each row that is ready, and sends the photos that are still missing. */
export function useSaveNewRows<Payload extends object, Created extends { id: string }>(
  road: NewRowsRoad<Payload, Created>,
  { changeRows, latest, photos, isProblem, ready, editable, photoless }: NewRows,
) {
  const { descriptor } = road;
  const toast = useToast();
  const queryClient = useQueryClient();
  const showInList = useShownInList(descriptor.entity);
  const saver = useBulkRowSaver(changeRows);
  const { create, findKnown } = useCreateRows(road);

  /** The rows that stay out since the shop has them. Where it takes them twice, someone must say so. */
  async function leaveOutKnown(rowsToSave: readonly { id: string; payload: Payload }[]) {
    const known = await findKnown(rowsToSave).catch((error: unknown) => {
      // Whoever may only add cannot look.
      if (isForbiddenError(error)) return new Map<string, Created>();
      throw error;
    });
    // Nothing more is sent for whoever is leaving by now.
    if (known.size === 0 || !road.mayRepeat || saver.isStopped.current) return known;
    return (await areSavedAgain(known.size, descriptor)) ? new Map<string, Created>() : known;
  }

  return {
    progress: saver.progress,
    stop: saver.stop,
    /** Answers whether all were sent: whoever was leaving stays where he is. */
    async save(): Promise<boolean> {
      if (road.mayAdd && !(await road.mayAdd(ready))) return false;
      const payloads = new Map(ready.map((row) => [row.id, road.toPayload(row)]));
      const leftOut = leaveOutKnown([...payloads].map(([id, payload]) => ({ id, payload })));
      const saveRow = async (row: BulkGridRow): Promise<RowResult> => {
        const payload = payloads.get(row.id);
        const stored = (await leftOut).get(row.id);
        if (!payload) return { kind: "known" };
        if (stored) {
          const shown = road.shownAs(stored);
          const others = otherwiseListed(row, shown);
          const editable = others.filter((key) => !descriptor.bulkEdit.excluded.includes(key));
          const values = typedOver(row, shown, editable);
          return {
            kind: "known",
            warning: keptText(others, descriptor),
            ...(Object.keys(values).length > 0 && { typed: { id: stored.id, values } }),
          };
        }
        const { record, warning } = await create({ id: row.id, payload });
        return photos.attach(row, record.id, warning);
      };
      const { ok, failed, known, left } = await saver.run(ready, saveRow, leftOut);
      void readAgain(queryClient);
      if (ok > 0) showInList();
      if (left > 0) {
        toast({ tone: "success", message: `${ok - known} ${translate("inventory.bulk.resultCreated")}` });
        return false;
      }
      const isDone = !latest.current.some(isProblem);
      const outcome = {
        created: ok - known,
        failed: failed.length,
        skipped: editable.length - ready.length,
        photoless: latest.current.filter((row) => payloads.has(row.id) && photolessOf(row)).length,
        known,
        isDone,
      };
      const message = addSummary(outcome, translate(descriptor.rowNounManyKey));
      toast({ tone: isDone ? "success" : "error", message });
      return true;
    },
    async sendPhotos(): Promise<void> {
      await saver.run(photoless, (row) => photos.attach(row, photolessOf(row) ?? ""));
      void readAgain(queryClient);
    },
  };
}
