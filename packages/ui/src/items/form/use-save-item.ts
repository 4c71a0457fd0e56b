/*
 * Sends the form's values to the server, either as a new item or as changes to an existing one.
 * The path depends on whether an item was given, and both paths end in the same callbacks: a
 * success hands over the item, tells the person and then calls onDone, while a failure only shows
 * its message. A waiting photo is attached after the record is made, because attaching needs the
 * item's id.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError, errorText } from "#ui/api/errors.ts";
import { findRecord } from "#ui/data/find-record.ts";
import { useItemPhotoUpload } from "#ui/data/item-photos.ts";
import { shows } from "#ui/data/once-write.ts";
import { isSavedOrSaving, useSaveOnce, useWrite } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { sendPhoto } from "./send-photo.ts";
import {
  type ItemFormValues,
  itemChanges,
  itemCreateFromForm,
  itemToFormValues,
  overItemAsItIs,
} from "./values.ts";

interface SavedItemOptions {
  /** The item that is edited; without one the save creates an item. */
  item: ItemWithCostResponse | undefined;
  seesCost: boolean;
  onSaved?: (item: ItemWithCostResponse) => void;
  onDone: (isSaved: boolean) => void;
}

interface NewItem {
  item: ReturnType<typeof itemCreateFromForm>;
  photo: File | null;
}

interface Edit {
  begun: ItemFormValues;
  typed: ItemFormValues;
}

/** Saves the form, with the photo that waits for its item. A refusal leaves everything as it is. */
export function useSaveItem({ item, seesCost, onSaved, onDone }: SavedItemOptions) {
  const toast = useToast();
  const { attach } = useItemPhotoUpload();

  /** The item exists: to fail now would have it created twice. */
  const withPhoto = async (saved: ItemWithCostResponse, photo: File | null) =>
    (photo && (await sendPhoto(() => attach(saved.id, photo), translate("inventory.form.saved")))) ?? saved;

  const create = useSaveOnce<NewItem, ItemWithCostResponse>({
    send: async (input) => withPhoto(await api.items.create(input.item), input.photo),
    about: (input) => `new item ${input.item.name}`,
    async madeBefore(input) {
      const { name, sellingPrice, barcode, unitId, categoryId } = input.item;
      // A name alone does not prove that a record is this one, so the price, barcode, unit and
      // category have to match as well.
      const isMade = (found: ItemWithCostResponse) =>
        shows(found, { name, sellingPrice, barcode, unitId, categoryId });
      const found = await findRecord(api.items.list, name, isMade);
      // The record that was found may still lack its photo, so it goes through the same step as a
      // new one.
      return found && withPhoto(found, input.photo);
    },
    nameOf: ({ name }) => name,
    isOfBranch: true,
  });

  const update = useWrite(async ({ begun, typed }: Edit): Promise<ItemWithCostResponse | undefined> => {
    if (!item) return undefined;
    // Read again at the moment of saving, so that the changes are measured against what is stored
    // now and not against what the form began with.
    const stored = itemToFormValues(await api.items.get(item.id));
    const now = overItemAsItIs(typed, begun, stored);
    if (!now) throw new ApiError("CONFLICT", translate("inventory.form.unitOvertaken"), 409);
    const changes = itemChanges(stored, now, { seesCost });
    // When nothing differs, no update is sent, and the save still ends as a success.
    return Object.keys(changes).length > 0 ? api.items.update(item.id, changes) : item;
  });

  const then = {
    onSuccess(saved: ItemWithCostResponse | undefined) {
      if (saved) onSaved?.(saved);
      toast({ tone: "success", message: translate("inventory.form.saved") });
      onDone(true);
    },
    onError: (error: Error) => toast({ tone: "error", message: errorText(error) }),
  };

  return {
    isSaving: isSavedOrSaving(create, update),
    // The photo counts for a new item only; an edit does not use it.
    save(begun: ItemFormValues, typed: ItemFormValues, photo: File | null) {
      if (item) update.mutate({ begun, typed }, then);
      else create.mutate({ item: itemCreateFromForm(typed, { seesCost }), photo }, then);
    },
  };
}
