import { useQueryClient } from "@tanstack/react-query";
import {
  MAX_PURCHASE_ATTACHMENTS,
  PURCHASE_ATTACHMENT_CONTENT_TYPES,
  PURCHASE_ATTACHMENT_MAX_BYTES,
  type PurchaseAttachmentContentType,
  PurchaseAttachmentContentTypeSchema,
} from "#shared/commerce/purchase-attachments.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { readOf } from "./reads.ts";

const FILE_NAME_LENGTH = 200;

const TYPES_BY_ENDING: Readonly<Record<string, PurchaseAttachmentContentType>> = {
  heic: "image/heic",
  heif: "image/heic",
  jpeg: "image/jpeg",
  jpg: "image/jpeg",
  pdf: "application/pdf",
  png: "image/png",
  webp: "image/webp",
};

/** For the file chooser, which may not know a telephone's photos by their type either. */
export const ACCEPTED_ATTACHMENTS = [
  ...PURCHASE_ATTACHMENT_CONTENT_TYPES,
  ...Object.keys(TYPES_BY_ENDING).map((ending) => `.${ending}`),
].join(",");

/** Some systems have no type for a telephone's photos, or that of their family: the name then tells it. */
function attachmentType({ type, name }: Pick<File, "type" | "name">): PurchaseAttachmentContentType | null {
  if (type && type !== "image/heif") return PurchaseAttachmentContentTypeSchema.safeParse(type).data ?? null;
  return TYPES_BY_ENDING[name.toLowerCase().split(".").at(-1) ?? ""] ?? null;
}

/** Why a file cannot be attached beside those that a delivery has, or null. */
export function attachmentRejection(
  file: Pick<File, "type" | "name" | "size">,
  heldCount: number,
): string | null {
  if (!attachmentType(file)) return translate("purchases.attachments.wrongType");
  if (file.size === 0) return translate("purchases.attachments.emptyFile");
  if (file.size > PURCHASE_ATTACHMENT_MAX_BYTES) return translate("purchases.attachments.tooLarge");
  return heldCount >= MAX_PURCHASE_ATTACHMENTS ? translate("purchases.attachments.full") : null;
}

/** 640 B, 12 KB, 1.4 MB */
export function formatFileSize(bytes: number): string {
  if (bytes < 1024) return `${bytes} B`;
  if (bytes < 1024 * 1024) return `${Math.round(bytes / 1024)} KB`;
  return `${(bytes / 1024 / 1024).toFixed(1)} MB`;
}

/** Uploads files to a delivery one after another. The first failure ends it; what was attached by then stays. */
export function usePurchaseAttachmentUpload() {
  const queryClient = useQueryClient();
  const { media } = usePlatform();

  async function uploadOne(receiptId: string, file: File): Promise<void> {
    const sizeBytes = file.size;
    // Of a long name the end is kept, which says what the file is.
    const fileName = file.name.slice(-FILE_NAME_LENGTH);
    const contentType = attachmentType(file);
    if (!contentType) throw new Error(`no attachment: ${fileName}`);
    const about = { fileName, contentType, sizeBytes };
    const { uploadUrl, objectKey } = await api.purchasing.attachmentUploadUrl(receiptId, about);
    if (media.supported) await media.upload(uploadUrl, contentType, new Uint8Array(await file.arrayBuffer()));
    else {
      const answer = await fetch(uploadUrl, {
        method: "PUT",
        headers: { "content-type": contentType },
        body: file,
      });
      if (!answer.ok) throw new Error(`attachment upload failed: ${answer.status}`);
    }
    await api.purchasing.confirmAttachment(receiptId, { objectKey, ...about });
  }

  return async (receiptId: string, files: readonly File[]): Promise<void> => {
    try {
      for (const file of files) await uploadOne(receiptId, file);
    } finally {
      void queryClient.invalidateQueries(readOf(api.purchasing.listAttachments, receiptId));
    }
  };
}
