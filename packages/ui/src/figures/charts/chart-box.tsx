import { type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from "react";
import { rem } from "#ui/kit/theme/rem.ts";
import { scaleInForce } from "#ui/kit/theme/ui-scale.ts";

/** How wide an element is, in the pixels of the 100 % interface scale; 0 until it is measured. */
export function useElementWidth(): [ref: RefObject<HTMLDivElement | null>, width: number] {
  const ref = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(0);
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return;
    const measure = () => setWidth(element.clientWidth / scaleInForce());
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, []);
  return [ref, width];
}

interface ChartBoxProps {
  height: number;
  /** What the picture shows, for those who cannot see it. */
  description: string;
  children: (width: number) => ReactNode;
}

/** The room of a drawing, as wide as its place. The drawing grows with the interface, its texts included. */
export function ChartBox({ height, description, children }: ChartBoxProps) {
  const [ref, width] = useElementWidth();
  return (
    <div ref={ref} className="relative" style={{ height: rem(height) }}>
      <p className="sr-only">{description}</p>
      {width > 0 && children(width)}
    </div>
  );
}

interface DrawingProps {
  width: number;
  height: number;
  children: ReactNode;
}

export const Drawing = ({ width, height, children }: DrawingProps) => (
  <svg
    aria-hidden="true"
    viewBox={`0 0 ${width} ${height}`}
    className="block w-full fill-ink-2 select-none"
    fontSize={12}
  >
    {children}
  </svg>
);
