/*
 * Takes one spreadsheet, dropped or chosen in the file dialog, and hands it to onFile. Both ways
 * end in takeFirst, which ignores files while another is being read. The component keeps no state:
 * the name being read switches the box from chooser to spinner, and an error appears below it as
 * an alert.
 */
import type { DragEvent } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { IMPORT_ERRORS, type ImportError } from "./file.ts";
import { FileChooser } from "./file-chooser.tsx";

/** Lets files be dropped onto an element. */
export const takeDrops = (onDrop: (files: readonly File[]) => void) => ({
  // A browser allows a drop only where the default of dragover is prevented.
  onDragOver: (event: DragEvent) => event.preventDefault(),
  onDrop: (event: DragEvent) => {
    // Otherwise the browser may open the dropped file in place of the app.
    event.preventDefault();
    const files = [...event.dataTransfer.files];
    // Dragged text or a link brings no files, and the callback is then left alone.
    if (files.length > 0) onDrop(files);
  },
});

interface FileDropZoneProps {
  guide: string;
  /** The name of the file that is being read. */
  reading: string | null;
  error: ImportError | null;
  onFile: (file: File) => void;
}

export function FileDropZone({ guide, reading, error, onFile }: FileDropZoneProps) {
  const takeFirst = ([file]: readonly File[]) => {
    // Of three dropped files only the first counts. The chooser is gone during a read but the box
    // still takes drops, hence the check. Nothing filters by type here: `accept` concerns the
    // dialog, not a drop.
    if (file && reading === null) onFile(file);
  };
  return (
    <div>
      <div
        className="flex h-40 flex-col items-center justify-center gap-2 rounded-(--radius-lg) border border-dashed border-line-strong"
        {...takeDrops(takeFirst)}
        {...guideId(`${guide}.drop-zone`)}
      >
        {reading === null ? (
          <>
            <Icon name="importTray" size={24} className="text-ink-3" />
            <p className="text-read">{translate("inventory.csv.dropTitle")}</p>
            <FileChooser
              autoFocus
              accept=".csv,.xlsx,text/csv"
              guide={`${guide}.choose-file`}
              onChoose={takeFirst}
            >
              {translate("inventory.csv.choose")}
            </FileChooser>
          </>
        ) : (
          <>
            <Spinner />
            <p>{translate("inventory.csv.reading", { file: reading })}</p>
          </>
        )}
      </div>
      {error && (
        <p role="alert" className="mt-2 text-danger-ink">
          {translate(IMPORT_ERRORS[error])}
        </p>
      )}
    </div>
  );
}
