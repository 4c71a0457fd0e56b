import { useEffect, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { errorText } from "#ui/api/errors.ts";
import { useItemPhotoUpload } from "#ui/data/item-photos.ts";
import { useCreateItem, useItemRowUpdater, useUpdateItem } from "#ui/data/item-writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { type ItemFormValues, itemCreateFromForm, itemUpdateFromForm } from "./values.ts";

interface SavedItemOptions {
  /** Without one the save creates an item. */
  itemId: string | undefined;
  seesCost: boolean;
  onSaved?: (item: ItemWithCostResponse) => void;
  onDone: () => void;
}

/** Saves the form, with the photo that waits for its item. A refusal leaves everything as it is. */
export function useSaveItem({ itemId, seesCost, onSaved, onDone }: SavedItemOptions) {
  const toast = useToast();
  const create = useCreateItem();
  const update = useUpdateItem(itemId ?? "");
  const { attach } = useItemPhotoUpload();
  const { settle } = useItemRowUpdater();
  const [isSaving, setSaving] = useState(false);
  // Read at once: a second press before the next drawing must not create the item again.
  const running = useRef(false);
  const isOpen = useIsMounted();

  async function write(values: ItemFormValues, photo: File | null): Promise<ItemWithCostResponse> {
    if (itemId) return update.mutateAsync(itemUpdateFromForm(values, { seesCost }));
    const item = await create.mutateAsync(itemCreateFromForm(values, { seesCost }));
    if (photo) {
      try {
        await attach(item.id, photo);
        await settle();
      } catch {
        // The item exists: to fail now would have it created twice.
        toast({ tone: "error", message: translate("inventory.form.photoNotSaved") });
      }
    }
    return item;
  }

  async function save(values: ItemFormValues, photo: File | null): Promise<void> {
    if (running.current) return;
    running.current = true;
    setSaving(true);
    const item = await write(values, photo).catch((error: unknown) => {
      toast({ tone: "error", message: errorText(error) });
      return null;
    });
    running.current = false;
    setSaving(false);
    if (!item) return;
    onSaved?.(item);
    toast({ tone: "success", message: translate("inventory.form.saved") });
    // Whoever has gone to another screen meanwhile stays there.
    if (isOpen.current) onDone();
  }

  return { save, isSaving };
}

function useIsMounted() {
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  return isMounted;
}
