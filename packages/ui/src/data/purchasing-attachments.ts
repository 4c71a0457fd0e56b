import { useQuery, useQueryClient } from "@tanstack/react-query";
import {
  MAX_PURCHASE_ATTACHMENTS,
  PURCHASE_ATTACHMENT_MAX_BYTES,
  type PurchaseAttachmentContentType,
  PurchaseAttachmentContentTypeSchema,
} from "#shared/commerce/purchase-attachments.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { receiptAttachmentQueryKeys } from "./purchasing-keys.ts";
import { useWrite } from "./writes.ts";

const isPurchaseAttachmentType = (type: string): type is PurchaseAttachmentContentType =>
  PurchaseAttachmentContentTypeSchema.safeParse(type).success;

/** Why a file cannot be attached beside those that a delivery has, or null. */
export function attachmentRejection(file: Pick<File, "type" | "size">, heldCount: number): string | null {
  if (!isPurchaseAttachmentType(file.type)) return translate("purchases.attachments.wrongType");
  if (file.size > PURCHASE_ATTACHMENT_MAX_BYTES) return translate("purchases.attachments.tooLarge");
  return heldCount >= MAX_PURCHASE_ATTACHMENTS ? translate("purchases.attachments.full") : null;
}

/** 640 B, 12 KB, 1.4 MB */
export function formatFileSize(bytes: number): string {
  if (bytes < 1024) return `${bytes} B`;
  if (bytes < 1024 * 1024) return `${Math.round(bytes / 1024)} KB`;
  return `${(bytes / 1024 / 1024).toFixed(1)} MB`;
}

export const useReceiptAttachments = (receiptId: string) =>
  useQuery({
    queryKey: receiptAttachmentQueryKeys.of(receiptId),
    queryFn: () => api.purchasing.listAttachments(receiptId),
  });

export const useDeleteReceiptAttachment = (receiptId: string) =>
  useWrite((attachmentId: string) => api.purchasing.deleteAttachment(receiptId, attachmentId));

/** Uploads files to a delivery one after another. The first failure ends it; what was attached by then stays. */
export function usePurchaseAttachmentUpload() {
  const queryClient = useQueryClient();
  const { media } = usePlatform();

  async function uploadOne(receiptId: string, file: File): Promise<void> {
    const { name: fileName, type: contentType, size: sizeBytes } = file;
    if (!isPurchaseAttachmentType(contentType)) throw new Error(`no attachment: ${contentType}`);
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
      void queryClient.invalidateQueries({ queryKey: receiptAttachmentQueryKeys.of(receiptId) });
    }
  };
}
