import { useEffect, useRef, useState } from "react";

const BASE_FONT_SIZE = 16;

/** The inner width of an element in px at 100 % interface scale; null until it was measured. */
export function useCardWidth<Card extends Element>() {
  const ref = useRef<Card>(null);
  const [width, setWidth] = useState<number | null>(null);
  useEffect(() => {
    if (!ref.current) return;
    const observer = new ResizeObserver(([entry]) => {
      const rem = Number.parseFloat(getComputedStyle(document.documentElement).fontSize);
      if (entry) setWidth((entry.contentRect.width * BASE_FONT_SIZE) / rem);
    });
    observer.observe(ref.current);
    return () => observer.disconnect();
  }, []);
  return { ref, width };
}
