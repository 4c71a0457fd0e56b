import { useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { Draft } from "#ui/kit/record/draft.ts";
import { type EditingOptions, useEditing } from "#ui/kit/record/editing.ts";
import { isScanning } from "#ui/kit/shortcuts/scanner-keys.ts";
import { allThere, isFilling, type Lookups, type SaveWay } from "./lookups.ts";
import { type GoodsLine, useGoodsEntry } from "./use-goods-entry.ts";
import { useGoodsSave } from "./use-goods-save.ts";
import { useTellLeftOut } from "./use-tell-left-out.ts";
import { type Goods, sizeOfPack, withGoods } from "./with-goods.ts";

interface WithLines<Line> {
  lines: readonly Line[];
}

interface LinesOptions<Line> {
  /** Says no to goods that cannot be in it. */
  takes?: (item: ItemWithCostResponse) => boolean;
  lineOf: (item: ItemWithCostResponse, added: Goods) => Line;
  /** What an item that comes in makes of the lines first. */
  ready?: (line: Line, item: ItemWithCostResponse, added: Goods) => Line;
  /** What it makes of a line that somebody has typed its quantity, be it the same one. */
  typed?: (line: Line) => Line;
  /** A number that is typed behind an item is how many there are of it in all, and not what has come on top. */
  countsWhole?: boolean;
  /** What else changes with a line that somebody has changed. */
  settled?: (before: Line, line: Line) => Line;
}

/** The lines of a draft, into which goods come by search and scanner. */
export function useGoodsLines<Line extends GoodsLine, Values extends WithLines<Line>>(
  { now, change }: Pick<Draft<Values>, "now" | "change">,
  {
    takes = () => true,
    lineOf,
    ready = (line) => line,
    typed,
    countsWhole = false,
    settled = (_, line) => line,
  }: LinesOptions<Line>,
) {
  const [last, setLast] = useState<ItemWithCostResponse | null>(null);
  // The same functions for good: a line is then drawn again only when it changes itself.
  const [acts] = useState(() => {
    /** How often a line was counted in its own field. */
    const counts = new Map<string, number>();
    const quantityOf = (uid: string) => now().lines.find((line) => line.uid === uid)?.quantity;
    const changeLines = (next: (lines: readonly Line[]) => readonly Line[]) =>
      change(({ lines }) => ({ lines: next(lines) }) as Partial<Values>);
    const putLine = (uid: string, changes: Partial<Line> | ((line: Line) => Line)) =>
      changeLines((lines) =>
        lines.map((line) => {
          if (line.uid !== uid) return line;
          return settled(line, typeof changes === "function" ? changes(line) : { ...line, ...changes });
        }),
      );
    return {
      counts,
      putLine,
      changeLines,
      changeLine(uid: string, changes: Partial<Line> | ((line: Line) => Line)) {
        const before = quantityOf(uid);
        putLine(uid, changes);
        if (quantityOf(uid) !== before) counts.set(uid, (counts.get(uid) ?? 0) + 1);
      },
      removeLine: (uid: string) => changeLines((lines) => lines.filter((line) => line.uid !== uid)),
    };
  });
  const { counts, putLine, ...forScreen } = acts;
  function add(item: ItemWithCostResponse, added: Goods) {
    if (!takes(item)) return false;
    setLast(item);
    acts.changeLines((lines) => {
      const readied = lines.map((line) => ready(line, item, added));
      return withGoods(readied, item, added, () => lineOf(item, added));
    });
    return true;
  }
  const entry = useGoodsEntry({
    linesNow: () => now().lines,
    setQuantity: (uid, quantity) => putLine(uid, (line) => ({ ...line, quantity })),
    remember(uid) {
      const before = now().lines.find((line) => line.uid === uid);
      const count = counts.get(uid) ?? 0;
      return () => {
        counts.set(uid, count);
        acts.changeLines((lines) => lines.map((line) => (before && line.uid === uid ? before : line)));
      };
    },
    ...(typed && { noteTyped: (uid) => putLine(uid, typed) }),
    add,
    expect() {
      const atScan = new Map(counts);
      return (item, added) => {
        const known = now().lines.find(({ itemId }) => itemId === item.id);
        const isCounted = known && (counts.get(known.uid) ?? 0) > (atScan.get(known.uid) ?? 0);
        if (!isCounted || isScanning()) return add(item, added);
        // Counted in its line while the scan was on its way: it is among them.
        acts.changeLines((lines) => lines.map((line) => (line === known ? { ...line } : line)));
        return "counted";
      };
    },
    sizeOf: sizeOfPack,
    countsWhole,
  });
  /** `last` tells how much there is of what came last. */
  return { ...forScreen, entry: { ...entry, last } };
}

interface GoodsOptions<Answer> {
  entry: { lookups: Lookups };
  /** "GRN-12" */
  nameOf: (answer: Answer) => string;
}

/** `useEditing` for a document with goods: a save waits for those that are looked up, and names what came too late for it. */
export function useGoodsEditing<Values extends WithLines<GoodsLine>, Answer>(
  draft: Draft<Values>,
  { entry, nameOf }: GoodsOptions<Answer>,
  options: EditingOptions<Values, Answer, SaveWay>,
) {
  const tellLeftOut = useTellLeftOut();
  const editing = useEditing<Values, Answer, SaveWay>(draft, {
    ...options,
    done(answer, saved) {
      const tell = (from: Values, to: Values) => tellLeftOut(nameOf(answer), from.lines, to.lines);
      tell(saved.values, saved.now);
      const to = options.done(answer, saved);
      // The screen is left, and goods that are still looked up would go with it. Otherwise they come onto the next list.
      const isLeft = to !== undefined && typeof to !== "object";
      if (isLeft && isFilling(entry.lookups.getState()))
        void allThere(entry.lookups).then(() => tell(saved.now, draft.now()));
      return to;
    },
  });
  return { ...editing, save: useGoodsSave({ lookups: entry.lookups }, editing.save, editing.isBusy) };
}
