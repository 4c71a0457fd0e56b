import { useState } from "react";
import { IMAGE_CONTENT_TYPES, IMAGE_PICK_MAX_BYTES } from "#shared/commerce/item-images.ts";
import { errorText } from "#ui/api/errors.ts";
import { useItemPhotoUpload } from "#ui/data/item-photos.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useIsGone } from "#ui/lib/is-gone.ts";
import { prepareItemPhoto } from "#ui/lib/prepare-photo.ts";
import { sendPhoto } from "./send-photo.ts";

export type ItemPhoto = ReturnType<typeof useItemPhoto>;

interface ItemPhotoOptions {
  /** With an item a photo is uploaded at once; without one it waits for the save. */
  itemId: string | undefined;
  /** The photo that the form begins with. */
  imageUrl: string | null | undefined;
  onUploaded: (key: string) => void;
}

/** The photo of the form. What was chosen outlasts the tab on which its tile stands. */
export function useItemPhoto({ itemId, imageUrl, onUploaded }: ItemPhotoOptions) {
  const toast = useToast();
  const { upload } = useItemPhotoUpload();
  const isGone = useIsGone();
  const [waiting, setWaiting] = useState<File | null>(null);
  const [isUploading, setUploading] = useState(false);
  const [preview, setPreview] = useState<string | null>(null);

  async function take(photo: File): Promise<void> {
    const refusal = photoRefusal(photo);
    if (refusal) return toast({ tone: "error", message: refusal });
    try {
      if (itemId === undefined) setWaiting(photo);
      else {
        setUploading(true);
        const key = await sendPhoto(() => upload(itemId, photo));
        // The form that was left does not give it to the item.
        if (!key || isGone.current) return;
        onUploaded(key);
        toast({ tone: "success", message: translate("inventory.form.photoUploaded") });
      }
      setPreview(await pictureAddress(photo));
    } catch (error) {
      toast({ tone: "error", message: errorText(error) });
    } finally {
      setUploading(false);
    }
  }

  return { picture: preview ?? imageUrl, isUploading, waiting, take };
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
