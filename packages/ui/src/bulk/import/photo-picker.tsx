/*
 * Draws the zone where a user hands over photos for an import, and keeps no state itself. Dropped
 * files, a chosen folder and a chosen zip all go out through `onPick`; what comes of them is shown
 * from `bundle`, `busy` and `failed`. The text under the title follows a fixed order: reading,
 * then failed, then the count or a hint.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import type { PhotoBundle } from "#ui/lib/photo-bundle.ts";
import { takeDrops } from "./drop-zone.tsx";
import { FileChooser } from "./file-chooser.tsx";

interface PhotoBundlePickerProps {
  guide: string;
  bundle: PhotoBundle;
  /**
   * Wins over `failed` and the count, so both may keep their old values while the next pick is
   * read.
   */
  busy: boolean;
  /** The last pick could not be read. */
  failed: boolean;
  onPick: (files: readonly File[]) => void;
  onClear: () => void;
}

/** The photos that the rows of a spreadsheet name: a folder, or an archive of one. */
export function PhotoBundlePicker({ guide, bundle, busy, failed, onPick, onClear }: PhotoBundlePickerProps) {
  // Decides which buttons show when idle: at 0 the two choosers, above 0 only the one that clears.
  // A drop still reaches `onPick` while photos are held, so the caller settles how a second pick
  // meets the first.
  const count = bundle.byName.size;
  return (
    <div
      className="flex items-center gap-3 rounded-(--radius-lg) border border-dashed border-line-strong px-3 py-2"
      aria-busy={busy}
      {...takeDrops((files) => {
        // A drop while busy is ignored, not queued. The buttons are gone for that time too, so no
        // second pick starts here during a read.
        if (!busy) onPick(files);
      })}
      {...guideId(`${guide}.photos-zone`)}
    >
      {busy ? <Spinner size="sm" /> : <Icon name="attachment" className="text-ink-3" />}
      <div className="min-w-0 flex-1">
        <p className="font-medium">{translate("inventory.csv.photosTitle")}</p>
        {busy ? (
          <p role="status" className="text-ink-2">
            {translate("inventory.csv.photosReading")}
          </p>
        ) : failed ? (
          <p role="alert" className="text-danger-ink">
            {translate("inventory.csv.photosFailed")}
          </p>
        ) : (
          <p className="text-ink-2">
            {count > 0
              ? `${count} ${translate("inventory.csv.photosChosen")}`
              : translate("inventory.csv.photosHint")}
          </p>
        )}
      </div>
      {!busy && count > 0 && (
        <Button variant="subtle" onClick={onClear} guide={`${guide}.photos-clear`}>
          {translate("common.remove")}
        </Button>
      )}
      {!busy && count === 0 && (
        <>
          <FileChooser folder guide={`${guide}.photos-folder`} onChoose={onPick}>
            {translate("inventory.csv.photosFolder")}
          </FileChooser>
          <FileChooser accept=".zip,application/zip" guide={`${guide}.photos-zip`} onChoose={onPick}>
            {translate("inventory.csv.photosZip")}
          </FileChooser>
        </>
      )}
    </div>
  );
}
