import type { ReactNode } from "react";
import { useElementWidth } from "#ui/kit/theme/element-width.ts";
import { rem } from "#ui/kit/theme/rem.ts";

interface ChartBoxProps {
  height: number;
  /** What the picture shows, for those who cannot see it. */
  description: string;
  children: (width: number) => ReactNode;
}

/** The room of a drawing, as wide as its place. The drawing grows with the interface, its texts included. */
export function ChartBox({ height, description, children }: ChartBoxProps) {
  const { ref, width } = useElementWidth();
  return (
    <div ref={ref} className="relative" style={{ height: rem(height) }}>
      <p className="sr-only">{description}</p>
      {width ? children(width) : null}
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
