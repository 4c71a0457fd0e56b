/*
 * Takes a spreadsheet from file to grid rows in up to three steps, none of which is stored: the
 * step follows from which of table and questions is set. Reading a file fills the table and
 * guesses the mapping; leaving the mapping either finishes at once or raises questions about
 * unmatched names and photos. Answers gather in resolution, and missing references are created
 * from them before the rows are built. Every way out leads through finish, which hands over rows
 * and photos and then closes the dialog.
 */
import { useState } from "react";
import {
  buildPhotoBundle,
  emptyPhotoBundle,
  matchPhotosToRows,
  type PhotoBundle,
} from "#ui/lib/photo-bundle.ts";
import { buildImportedRows, importRows } from "./build-rows.ts";
import type { ImportDialogProps } from "./dialog.tsx";
import { type ImportError, type ImportTable, readImportFile } from "./file.ts";
import { autoMapColumns, headersMatchLabels, type ImportColumnMapping } from "./mapping.ts";
import {
  createRequests,
  initialResolution,
  type ReferenceChoice,
  type ReferenceIdMap,
  type ReferenceMatchGroup,
  type ReferenceResolution,
  reconcileReferences,
  referenceIds,
} from "./references.ts";

export type PhotoReport = ReturnType<typeof matchPhotosToRows>;

/** What the last step asks about. */
interface Questions {
  groups: ReferenceMatchGroup[];
  /**
   * Null both when there were no photos to match and when matching them left nothing to tell.
   */
  photoReport: PhotoReport | null;
}

/**
 * Lets the hook return groups and photoReport in every step, so its users need not check whether
 * questions were raised.
 */
const NO_QUESTIONS: Questions = { groups: [], photoReport: null };

/** The way of a file into the grid. */
export function useSpreadsheetImport(props: ImportDialogProps) {
  const { descriptor, columns, references, nextId, onImport, onClose } = props;
  const { imageColumnKey } = descriptor;
  const [table, setTable] = useState<ImportTable | null>(null);
  const [mapping, setMapping] = useState<ImportColumnMapping>([]);
  const [defaults, setDefaults] = useState<Readonly<Record<string, string>>>({});
  const [questions, setQuestions] = useState<Questions | null>(null);
  const [resolution, setResolution] = useState<ReferenceResolution>({});
  const [readError, setReadError] = useState<ImportError | null>(null);
  const [readingName, setReadingName] = useState<string | null>(null);
  const [isCreating, setCreating] = useState(false);
  // The function itself is passed, not its result: React calls it on the first render alone.
  const [photos, setPhotos] = useState<PhotoBundle>(emptyPhotoBundle);
  const [photoState, setPhotoState] = useState<"idle" | "reading" | "failed">("idle");
  const [hasDecided, setDecided] = useState(false);

  // Wraps a setter so that its use by a person counts as a decision. The code here calls the bare
  // setters instead, so a mapping guessed by readFile does not set hasDecided. Nothing sets it
  // back to false.
  const deciding =
    <Decision extends unknown[]>(decide: (...decision: Decision) => void) =>
    (...decision: Decision) => {
      setDecided(true);
      decide(...decision);
    };

  // Table and mapping come as arguments because readFile gets here in the same run that sets them,
  // when the state seen by this closure is still the old one. With a mapping of name and mrp, a
  // default for mrp is dropped and one for uom stays.
  function finish(from: ImportTable, by: ImportColumnMapping, ids: ReferenceIdMap): void {
    // A column of the file has taken the place of the others.
    const shown = Object.fromEntries(Object.entries(defaults).filter(([key]) => !by.includes(key)));
    onImport(importRows({ table: from, mapping: by, columns, defaults: shown, ids, nextId }), photos);
    onClose();
  }

  function reportPhotos(from: ImportTable, by: ImportColumnMapping): PhotoReport | null {
    if (!imageColumnKey || photos.byName.size === 0) return null;
    // A trial build for the sake of the values: the row ids are thrown away, so one constant does
    // for all of them, and no references are resolved yet.
    const rows = buildImportedRows(from.rows, by, columns, () => "preview", new Map());
    const report = matchPhotosToRows(
      rows.map(({ values }) => values),
      imageColumnKey,
      photos,
    );
    // One missing, unclaimed or skipped photo is enough for a report; three empty lists give null,
    // which lets leaveMapping finish without asking.
    return report.missing.length + report.unclaimed.length + report.skipped.length > 0 ? report : null;
  }

  /** Asks only when there is something to decide or to know. */
  function leaveMapping(from: ImportTable, by: ImportColumnMapping): void {
    const groups = reconcileReferences(from.rows, by, columns, references);
    const photoReport = reportPhotos(from, by);
    // With no reference groups at all, every() is true, so a plain file goes straight into the
    // grid.
    if (!photoReport && groups.every(({ unmatched }) => unmatched.length === 0)) {
      finish(from, by, referenceIds(groups));
      return;
    }
    setQuestions({ groups, photoReport });
    setResolution(initialResolution(groups, descriptor.autoCreatableReferences));
  }

  async function readFile(file: File): Promise<void> {
    setReadError(null);
    setReadingName(file.name);
    const read = await readImportFile(file, columns);
    setReadingName(null);
    if ("error" in read) {
      setReadError(read.error);
      return;
    }
    const found = autoMapColumns(read.table.headers, columns);
    // What was given for every row of another file, nobody sees here.
    setDefaults({});
    setTable(read.table);
    setMapping(found);
    // Headers that match the labels skip the mapping step, except where photos are possible and
    // none were picked yet: that step is then kept, even with nothing to map.
    const mayAskForPhotos = imageColumnKey !== undefined && photos.byName.size === 0;
    if (!mayAskForPhotos && headersMatchLabels(read.table.headers, columns)) leaveMapping(read.table, found);
  }

  async function createAndFinish(from: ImportTable, { groups }: Questions): Promise<void> {
    const requests = createRequests(resolution);
    setCreating(true);
    // Nothing is sent when no choice asks for a new reference. Creation comes before finish, since
    // the rows need the new ids.
    const created = requests.length > 0 ? await props.onCreateReferences?.(requests) : undefined;
    finish(from, mapping, referenceIds(groups, resolution, created));
  }

  async function pickPhotos(files: readonly File[]): Promise<void> {
    setPhotoState("reading");
    try {
      // The bundle is replaced only once the new one is built, so a failed pick leaves the earlier
      // photos in place.
      setPhotos(await buildPhotoBundle(files));
      setPhotoState("idle");
    } catch {
      setPhotoState("failed");
    }
  }

  return {
    step: questions ? "reconcile" : table ? "map" : "file",
    table,
    readError,
    readingName,
    isBusy: isCreating || readingName !== null || photoState === "reading",
    /** Whether somebody has put columns or names together: the next try would begin anew. */
    hasDecided,
    mapping,
    setMapping: deciding(setMapping),
    defaults,
    setDefault: deciding((key: string, value: string) => setDefaults({ ...defaults, [key]: value })),
    ...(questions ?? NO_QUESTIONS),
    resolution,
    choose: deciding((columnKey: string, value: string, choice: ReferenceChoice) =>
      setResolution({ ...resolution, [columnKey]: { ...resolution[columnKey], [value]: choice } }),
    ),
    photos,
    isReadingPhotos: photoState === "reading",
    havePhotosFailed: photoState === "failed",
    pickPhotos,
    clearPhotos: () => {
      setPhotos(emptyPhotoBundle());
      setPhotoState("idle");
    },
    readFile,
    changeFile: () => setTable(null),
    // Leads back to the mapping, which is kept with its defaults. The resolution is made anew when
    // leaveMapping next raises questions.
    goBack: () => setQuestions(null),
    goOn: async () => {
      if (!table) return;
      if (questions) await createAndFinish(table, questions);
      else leaveMapping(table, mapping);
    },
  };
}
