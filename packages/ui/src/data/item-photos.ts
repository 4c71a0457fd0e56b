import { useMemo } from "react";
import { api } from "#ui/api/endpoints.ts";
import { prepareItemPhoto } from "#ui/lib/prepare-photo.ts";
import { usePlatform } from "#ui/platform/context.tsx";

/**
 * Brings photos to the shop's file storage. `upload` gives the key under which the photo lies there; `attach`
 * also makes it the item's photo. Neither reads anything again.
 */
export function useItemPhotoUpload() {
  const { media } = usePlatform();
  return useMemo(() => {
    async function upload(itemId: string, file: File): Promise<string> {
      const { blob, contentType } = await prepareItemPhoto(file);
      const { uploadUrl, key } = await api.items.imageUploadUrl(itemId, {
        contentType,
        sizeBytes: blob.size,
      });
      // The page itself reaches no other address than its own.
      await media.upload(uploadUrl, contentType, new Uint8Array(await blob.arrayBuffer()));
      return key;
    }
    const attach = async (itemId: string, file: File) =>
      api.items.update(itemId, { imageKey: await upload(itemId, file) });
    return { upload, attach };
  }, [media]);
}
