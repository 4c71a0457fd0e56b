import { type HTMLAttributes, type KeyboardEvent, useRef, useState } from "react";

export interface DragReorder {
  /** The row that is being dragged. */
  dragIndex: number | null;
  rowProps: (index: number, draggable?: boolean) => HTMLAttributes<HTMLElement>;
  /** For the handle of a row: the arrow keys bring it to the places above and below. */
  handleProps: (index: number, above?: number, below?: number) => HTMLAttributes<HTMLElement>;
}

/** Rows that are put in order by dragging them, or by the arrow keys on their handles. */
export function useDragReorder(move: (from: number, to: number) => void): DragReorder {
  const [dragIndex, setDragIndex] = useState<number | null>(null);
  // The pointer moves on before the rows are drawn again: the state alone would swap them back.
  const dragged = useRef(dragIndex);
  const drag = (index: number | null) => {
    dragged.current = index;
    setDragIndex(index);
  };
  return {
    dragIndex,
    rowProps: (index, draggable = true) => ({
      draggable,
      onDragStart: () => drag(index),
      onDragEnd: () => drag(null),
      onDragOver: (event) => {
        event.preventDefault();
        if (dragged.current === null || dragged.current === index) return;
        move(dragged.current, index);
        drag(index);
      },
    }),
    handleProps: (index, above = index - 1, below = index + 1) => ({
      onKeyDown: (event: KeyboardEvent) => {
        if (event.key !== "ArrowUp" && event.key !== "ArrowDown") return;
        event.preventDefault();
        move(index, event.key === "ArrowUp" ? above : below);
      },
    }),
  };
}
