import { useRef } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { isBlockedByModal } from "#ui/kit/shortcuts/use-shortcut.ts";
import { useBarcodeScan } from "./use-barcode-scan.ts";
import { useItemSearch } from "./use-item-search.ts";

interface Cart {
  /** Answers whether the item is in the cart. */
  add: (item: ItemWithCostResponse) => Promise<boolean>;
  /** Answers whether there is an item with one of these codes: the first that there is, is added. */
  addByCode: (...codes: string[]) => Promise<boolean>;
}

/** An item search that puts what it finds into the cart: chosen from the list, typed as a code, or scanned. */
export function useItemFinder({ add, addByCode }: Cart, remember?: Parameters<typeof useBarcodeScan>[1]) {
  const toast = useToast();
  const search = useItemSearch();
  const inputRef = useRef<HTMLInputElement>(null);

  async function pick(item: ItemWithCostResponse) {
    if (!(await add(item))) return;
    search.clear();
    inputRef.current?.focus();
  }

  async function addTyped(code: string) {
    if (await addByCode(code)) search.forget(code);
  }

  async function addScanned(...codes: string[]) {
    search.clear();
    if (!isBlockedByModal(null)) inputRef.current?.focus();
    if (await addByCode(...codes)) return;
    toast({ tone: "error", message: translate("billing.pos.scanNoMatch") });
  }
  useBarcodeScan((...codes) => void addScanned(...codes), remember);

  return {
    search,
    inputRef,
    onPick: (item: ItemWithCostResponse) => void pick(item),
    onCode: (code: string) => void addTyped(code),
  };
}
