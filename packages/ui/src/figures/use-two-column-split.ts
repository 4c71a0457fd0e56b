import { useLayoutEffect, useRef, useState } from "react";
import { useUiScaleStore } from "#ui/kit/theme/ui-scale.ts";

const SPLIT_MIN_WIDTH = 1_180;
/** How much taller the side column may be before its cards stand in two columns. */
const SPLIT_OVERFLOW = 160;

/** Whether the cards of the side column stand in two columns, so that both columns end at about one height. */
export function useTwoColumnSplit(cardCount: number) {
  const gridRef = useRef<HTMLDivElement>(null);
  const mainRef = useRef<HTMLDivElement>(null);
  const sideRef = useRef<HTMLDivElement>(null);
  const [isSplit, setSplit] = useState(false);
  const scale = useUiScaleStore((state) => state.scale);

  useLayoutEffect(() => {
    const [grid, main, side] = [gridRef.current, mainRef.current, sideRef.current];
    if (!grid || !main || !side || cardCount < 2) {
      setSplit(false);
      return;
    }
    const cards = [...side.children];
    const heightOf = (element: Element) => element.getBoundingClientRect().height;
    const decide = () => {
      const excess = cards.reduce((sum, card) => sum + heightOf(card), 0) - heightOf(main);
      const isWide = grid.clientWidth >= SPLIT_MIN_WIDTH * scale;
      // Two columns leave the main one less width, and it grows: it must not lead back to one, and so on.
      setSplit((wasSplit) => isWide && excess > (wasSplit ? 0 : SPLIT_OVERFLOW * scale));
    };
    decide();
    const observer = new ResizeObserver(decide);
    for (const element of [grid, main, ...cards]) observer.observe(element);
    return () => observer.disconnect();
  }, [cardCount, scale]);

  return { gridRef, mainRef, sideRef, isSplit };
}
