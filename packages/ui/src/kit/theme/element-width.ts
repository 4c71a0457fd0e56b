import { useLayoutEffect, useRef, useState } from "react";
import { scaleInForce } from "./ui-scale.ts";

/** How wide an element without padding is, in px at 100 % interface scale; null until it is measured. */
export function useElementWidth() {
  const ref = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState<number | null>(null);
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return;
    const measure = () => setWidth(element.clientWidth / scaleInForce());
    // At once: what stands inside must not be seen at its first place.
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, []);
  return { ref, width };
}
