/*
 * Shows an item's photo, or a dashed placeholder, as a button that opens a hidden file input. The
 * chosen file goes to `take`. The tile keeps no state of its own: `picture` and `isUploading` come
 * from the caller and decide what is drawn. With a photo the overlay appears on hover or keyboard
 * focus; during an upload it stays visible and the button is disabled.
 */
import { useRef } from "react";
import { IMAGE_CONTENT_TYPES } from "#shared/commerce/item-images.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import type { ItemPhoto } from "./use-item-photo.ts";

export function ItemPhotoTile({ picture, isUploading, take }: ItemPhoto) {
  const chooserRef = useRef<HTMLInputElement>(null);
  return (
    <>
      <PlainButton
        disabled={isUploading}
        aria-label={translate("inventory.form.photo")}
        title={translate("inventory.form.photoChange")}
        onClick={() => chooserRef.current?.click()}
        className={classList(
          "group relative flex size-22 flex-none flex-col items-center justify-center gap-1 overflow-hidden",
          "rounded-(--radius-lg) border border-line-field text-label text-ink-2 disabled:cursor-not-allowed",
          !picture && "border-dashed enabled:hover:bg-hover",
        )}
        guide="inventory.item-form.image-tile"
      >
        {picture ? (
          <img src={picture} alt="" className="size-full object-cover" />
        ) : (
          <>
            <Icon name="upload" />
            {translate("inventory.form.photoAdd")}
          </>
        )}
        {(picture || isUploading) && (
          <span
            className={classList(
              "absolute inset-0 flex flex-col items-center justify-center gap-1 bg-scrim text-on-accent",
              !isUploading && "opacity-0 group-hover:opacity-100 group-focus-visible:opacity-100",
            )}
          >
            <Icon name="upload" />
            {translate(isUploading ? "common.loading" : "inventory.form.photoChange")}
          </span>
        )}
      </PlainButton>
      <input
        ref={chooserRef}
        type="file"
        hidden
        accept={IMAGE_CONTENT_TYPES.join(",")}
        onChange={(event) => {
          // The file is read before the value is cleared, since clearing a file input empties its
          // list too. A missing or empty list leaves `photo` undefined.
          const [photo] = event.target.files ?? [];
          // So that the same file can be chosen again.
          event.target.value = "";
          // Without a file nothing is taken, so the present picture stays. The result of `take` is
          // not awaited here; progress comes back through `isUploading`.
          if (photo) void take(photo);
        }}
      />
    </>
  );
}
