import { useRef } from "react";
import { GoodsEntry, type GoodsEntryProps } from "#ui/goods/goods-entry.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { useFreshSearch } from "../hand-over/use-fresh-search.ts";
import { countedLines } from "../lines/counts.ts";
import { parseMilli } from "../lines/decimals.ts";
import type { CartLine } from "../lines/line.ts";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import { focusCart, focusCustomer } from "./focus.ts";
import type { BillGoods } from "./use-bill-goods.tsx";

/** From the empty search up to the customer, and down to the goods. */
const LEAVE = { ArrowUp: focusCustomer, ArrowDown: focusCart };

/** Why nothing is sold of a line; null when something is. */
export const soldNone = ({ name, quantity }: CartLine) =>
  parseMilli(quantity) === 0n ? translate("billing.pos.quantityNeeded", { item: name }) : null;

interface EntryRowProps
  extends Pick<GoodsEntryProps<CartLine>, "actions" | "returnsTab" | "placeholder" | "showBarcode"> {
  bill: OpenBillState;
  work: BillWork;
  goods: BillGoods;
  quantityGuide?: string;
}

/** Where goods come onto the bill. */
export function EntryRow(props: EntryRowProps) {
  const { bill, work, goods, quantityGuide = "billing.pos.add-qty", ...look } = props;
  const inputRef = useRef<HTMLInputElement>(null);
  useFreshSearch(bill.id, inputRef);
  return (
    <GoodsEntry
      {...look}
      entry={goods.entry}
      lines={countedLines(bill.lines)}
      problemOf={soldNone}
      total={work.totals.total}
      priceOf={goods.entry.priceOf}
      inputRef={inputRef}
      quantityGuide={quantityGuide}
      leave={LEAVE}
      className="min-w-0 flex-1"
      autoFocus
    />
  );
}
