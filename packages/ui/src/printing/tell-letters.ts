/*
 * Looks through the goods it is handed for the first name with foreign letters and tells the
 * signed-in person about it in a toast that offers a way to the item's edit page. A mark stored
 * under the user's id keeps later calls silent, whichever item they bring.
 */
import { asPrintedOnRoll, hasForeignLetters } from "#shared/printing/roll-text.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { readStored, writeStored } from "#ui/lib/stored.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { useMe } from "#ui/session/me.ts";
import { useWayTo } from "#ui/session/places.ts";

interface SoldGoods {
  itemId: string | null;
  itemName: string;
}

/** Tells each person once that receipts show question marks for a name, and leads to where it gets another one. */
export function useTellLetters() {
  const toast = useToast();
  const wayTo = useWayTo();
  const me = useMe().data;
  const key = `tobrenk.letters-told.${me?.user.id}`;
  return (goods: readonly SoldGoods[]) => {
    const foreign = goods.find(({ itemName }) => hasForeignLetters(itemName));
    if (!foreign || readStored(key)) return;
    writeStored(key, "yes");
    const { itemId, itemName } = foreign;
    // Goods without an item id have no page to edit, so their toast comes without the link.
    const go = itemId ? wayTo(ITEM_ROUTES.edit(itemId)) : undefined;
    toast({
      tone: "info",
      message: translate("printing.foreignLetters", { name: itemName, printed: asPrintedOnRoll(itemName) }),
      duration: 0,
      way: go && { label: translate("printing.giveDisplayName"), go },
    });
  };
}
