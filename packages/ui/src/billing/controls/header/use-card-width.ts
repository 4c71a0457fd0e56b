import { useLayoutEffect, useRef, useState } from "react";

const BASE_FONT_SIZE = 16;

/** The inner width of an element without padding, in px at 100 % interface scale; null until it was measured. */
export function useCardWidth<Card extends Element>() {
  const ref = useRef<Card>(null);
  const [width, setWidth] = useState<number | null>(null);
  useLayoutEffect(() => {
    if (!ref.current) return;
    const measure = (px: number) => {
      const rem = Number.parseFloat(getComputedStyle(document.documentElement).fontSize);
      setWidth((px * BASE_FONT_SIZE) / rem);
    };
    // At once: what stands inside must not be seen at its first place.
    measure(ref.current.clientWidth);
    const observer = new ResizeObserver(([entry]) => entry && measure(entry.contentRect.width));
    observer.observe(ref.current);
    return () => observer.disconnect();
  }, []);
  return { ref, width };
}
