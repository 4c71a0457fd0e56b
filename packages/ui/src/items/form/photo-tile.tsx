import { useRef, useState } from "react";
import { IMAGE_CONTENT_TYPES, IMAGE_PICK_MAX_BYTES } from "#shared/commerce/item-images.ts";
import { errorText } from "#ui/api/errors.ts";
import { useItemPhotoUpload } from "#ui/data/item-photos.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { prepareItemPhoto } from "#ui/lib/prepare-photo.ts";

interface ItemPhotoTileProps {
  itemId?: string;
  imageUrl?: string | null;
  /** With an item the photo is uploaded at once, and this receives its key. */
  onUploaded: (key: string) => void;
  /** Without one it receives the photo, to be uploaded when the item exists. */
  onPicked?: (photo: File) => void;
}

export function ItemPhotoTile({ itemId, imageUrl, onUploaded, onPicked }: ItemPhotoTileProps) {
  const toast = useToast();
  const { upload } = useItemPhotoUpload();
  const chooserRef = useRef<HTMLInputElement>(null);
  const [isUploading, setUploading] = useState(false);
  const [preview, setPreview] = useState<string | null>(null);
  const canPick = itemId !== undefined || onPicked !== undefined;
  const picture = preview ?? imageUrl;

  const take = async (photo: File) => {
    const refusal = photoRefusal(photo);
    if (refusal) return toast({ tone: "error", message: refusal });
    if (itemId === undefined) {
      onPicked?.(photo);
      return setPreview(await pictureAddress(photo));
    }
    setUploading(true);
    try {
      onUploaded(await upload(itemId, photo));
      setPreview(await pictureAddress(photo));
      toast({ tone: "success", message: translate("inventory.form.photoUploaded") });
    } catch (error) {
      toast({ tone: "error", message: errorText(error) });
    } finally {
      setUploading(false);
    }
  };

  const change = translate(isUploading ? "common.loading" : "inventory.form.photoChange");
  const hint = translate(canPick ? "inventory.form.photoChange" : "inventory.form.photoNeedsItem");
  return (
    <>
      <button
        type="button"
        disabled={!canPick || isUploading}
        aria-label={translate("inventory.form.photo")}
        title={hint}
        onClick={() => chooserRef.current?.click()}
        className={classList(
          "group relative flex size-22 flex-none flex-col items-center justify-center gap-1 overflow-hidden",
          "rounded-(--radius-lg) border border-line-field text-label text-ink-2 disabled:cursor-not-allowed",
          !picture && "border-dashed enabled:hover:bg-hover",
          !canPick && "opacity-50",
        )}
        {...guideId("inventory.item-form.image-tile")}
      >
        {picture ? (
          <img src={picture} alt="" className="size-full object-cover" />
        ) : (
          <>
            <Icon name="upload" />
            {canPick ? translate("inventory.form.photoAdd") : hint}
          </>
        )}
        {canPick && (picture || isUploading) && (
          <span
            className={classList(
              "absolute inset-0 flex flex-col items-center justify-center gap-1 bg-scrim text-on-accent",
              !isUploading && "opacity-0 group-hover:opacity-100 group-focus-visible:opacity-100",
            )}
          >
            <Icon name="upload" />
            {change}
          </span>
        )}
      </button>
      <input
        ref={chooserRef}
        type="file"
        hidden
        accept={IMAGE_CONTENT_TYPES.join(",")}
        onChange={(event) => {
          const [photo] = event.target.files ?? [];
          // So that the same file can be chosen again.
          event.target.value = "";
          if (photo) void take(photo);
        }}
      />
    </>
  );
}

function photoRefusal({ type, size }: File): string | null {
  if (!IMAGE_CONTENT_TYPES.some((known) => known === type)) return translate("inventory.form.imageType");
  return size > IMAGE_PICK_MAX_BYTES ? translate("inventory.form.imageTooLarge") : null;
}

/** The page's policy shows pictures from data addresses, not from blobs. */
async function pictureAddress(photo: File): Promise<string> {
  const { blob } = await prepareItemPhoto(photo);
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}
