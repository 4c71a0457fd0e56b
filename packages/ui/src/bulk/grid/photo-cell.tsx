/*
 * Shows the photo of a cell as a small button that opens the file chooser, with a second button to
 * take the photo away. It keeps no photo itself: a chosen file or null goes to onPick, and the
 * picture follows from the photo prop. A name without a photo gets a warning mark.
 */
import { useEffect, useRef } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";

interface PhotoCellProps {
  label: string;
  guide: string;
  /** The photo's file name. */
  value: string;
  /** Nothing when the name found no photo. */
  photo: File | undefined;
  disabled: boolean;
  onPick: (photo: File | null) => void;
}

export function GridPhotoCell({ label, guide, value, photo, disabled, onPick }: PhotoCellProps) {
  // The file input is hidden, so the visible button passes its click on to it.
  const chooserRef = useRef<HTMLInputElement>(null);
  return (
    <span className="flex items-center gap-1">
      <PlainButton
        title={value || label}
        aria-label={value ? `${label}: ${value}` : label}
        disabled={disabled}
        className="field-box relative inline-flex size-7 items-center justify-center p-0! text-ink-3"
        onClick={() => chooserRef.current?.click()}
        guide={guide}
      >
        <Icon name="itemBox" />
        {photo && <Thumbnail photo={photo} />}
        {value && !photo && (
          <Icon
            name="alertCircle"
            size={12}
            className="absolute -top-1 -right-1 bg-surface text-warning-ink"
          />
        )}
      </PlainButton>
      <input
        ref={chooserRef}
        type="file"
        accept="image/*"
        hidden
        onChange={({ target }) => {
          // Taken out before the value is cleared, as clearing it empties the list of files.
          const file = target.files?.[0];
          // Otherwise the same file could not be chosen again.
          target.value = "";
          // A chooser closed without a file must not call onPick with null, since null means
          // removal.
          if (file) onPick(file);
        }}
      />
      {photo && !disabled && (
        <IconButton
          icon="close"
          label={`${translate("common.remove")}: ${value}`}
          title={translate("common.remove")}
          onClick={() => onPick(null)}
        />
      )}
    </span>
  );
}

/**
 * Twice the 28 pixels of the button at 16 to the rem, which keeps the picture sharp on dense
 * screens.
 */
const THUMBNAIL_PIXELS = 56;

/** Drawn over the icon, which stays where a picture cannot be read. The page's policy shows no addresses of files. */
function Thumbnail({ photo }: { photo: File }) {
  const canvasRef = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const context = canvasRef.current?.getContext("2d");
    const side = THUMBNAIL_PIXELS;
    // The canvas stays the same when the photo changes, so the former picture has to go first.
    context?.clearRect(0, 0, side, side);
    // Decoding takes time: a slow earlier photo must not be painted over a later one. Its bitmap
    // is still closed to free the memory.
    let isCurrent = true;
    createImageBitmap(photo, { resizeWidth: 2 * side, resizeQuality: "medium" }).then(
      (image) => {
        // The larger factor fills the square and cuts off the rest. An image of 112 by 56 gets
        // max(0.5, 1) = 1 and is drawn from x = -28, which shows its middle.
        const scale = Math.max(side / image.width, side / image.height);
        const [width, height] = [image.width * scale, image.height * scale];
        if (isCurrent) context?.drawImage(image, (side - width) / 2, (side - height) / 2, width, height);
        image.close();
      },
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [photo]);
  return (
    <canvas
      ref={canvasRef}
      width={THUMBNAIL_PIXELS}
      height={THUMBNAIL_PIXELS}
      className="absolute inset-0 size-full rounded-(--radius-sm)"
    />
  );
}
