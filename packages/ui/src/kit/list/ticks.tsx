import { type ComponentProps, useState } from "react";
import { createStore, type StoreApi, useStore } from "zustand";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { SEEN_ON_ROW } from "./row-actions-cell.tsx";
import { TableCell, TableHeadCell } from "./table.tsx";

/** The ids of a list's ticked rows. A tick draws its own row and what counts the ticks, never the whole list. */
export type Ticks = StoreApi<readonly string[]>;

export function useTicks(): Ticks {
  const [ticks] = useState(() => createStore<readonly string[]>(() => []));
  return ticks;
}

export const useIsTicked = (ticks: Ticks, id: string) => useStore(ticks, (ids) => ids.includes(id));

export const untick = (ticks: Ticks, id: string) =>
  ticks.setState((ids) => ids.filter((other) => other !== id), true);

export const turnTick = (ticks: Ticks, id: string) =>
  ticks.getState().includes(id) ? untick(ticks, id) : ticks.setState((ids) => [...ids, id], true);

interface TickAllHeadProps extends ComponentProps<typeof TableHeadCell> {
  ticks: Ticks;
  rows: readonly { id: string }[];
  label: string;
  guide?: string | undefined;
}

/** Above the ticks: all the rows that are loaded, or none. */
export function TickAllHead({ ticks, rows, label, guide, ...head }: TickAllHeadProps) {
  const ticked = useStore(ticks);
  const known = new Set(ticked);
  const areAllTicked = rows.length > 0 && rows.every(({ id }) => known.has(id));
  return (
    <TableHeadCell className="w-11" {...head}>
      <CheckboxInput
        aria-label={label}
        className="align-middle"
        disabled={rows.length === 0}
        checked={areAllTicked}
        onChange={() => ticks.setState(areAllTicked ? [] : rows.map(({ id }) => id), true)}
        guide={guide}
      />
    </TableHeadCell>
  );
}

interface TickCellProps {
  ticks: Ticks;
  id: string;
  name: string;
  /** Seen with the pointer or the focus, or once it is ticked. */
  isQuiet?: boolean | undefined;
  guide?: string | undefined;
}

/** The first cell of a row that a click opens: there it ticks. */
export function TickCell({ ticks, id, name, isQuiet = false, guide }: TickCellProps) {
  const isTicked = useIsTicked(ticks, id);
  return (
    <TableCell onClick={(event) => event.stopPropagation()}>
      <CheckboxInput
        aria-label={name}
        className={classList("align-middle", isQuiet && !isTicked && SEEN_ON_ROW)}
        checked={isTicked}
        onChange={() => turnTick(ticks, id)}
        guide={guide}
      />
    </TableCell>
  );
}
