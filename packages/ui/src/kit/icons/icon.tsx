import { memo } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { appIcons } from "./app-icons.ts";
import { baseIcons } from "./base-icons.ts";
import type { IconDrawing } from "./drawing.ts";

export type IconName = keyof typeof baseIcons | keyof typeof appIcons;

/** Drawings that stand in for those of the two tables, for a build with pictures of its own. */
export const overrideIcons: Partial<Record<IconName, IconDrawing>> = {};

const drawings: Record<string, IconDrawing> = { ...baseIcons, ...appIcons, ...overrideIcons };

interface IconProps {
  name: IconName;
  size?: number;
  width?: number;
  height?: number;
  className?: string;
}

/** Not drawn again with what it stands in: a screen has dozens of them. */
export const Icon = memo(function Icon(props: IconProps) {
  const { name, size = 16, width = size, height = size, className } = props;
  return <Drawing drawing={drawings[name]} width={width} height={height} className={className} />;
});

interface DrawingProps {
  drawing: IconDrawing | undefined;
  width: number;
  height: number;
  className?: string;
}

/** An unknown picture keeps its room, so that nothing beside it moves. */
export function Drawing({ drawing, width, height, className }: DrawingProps) {
  const filled = typeof drawing === "object";
  return (
    <svg
      aria-hidden="true"
      viewBox="0 0 16 16"
      preserveAspectRatio="none"
      className={classList("inline-block shrink-0", className)}
      style={{ width: rem(width), height: rem(height) }}
      fill={filled ? "currentColor" : "none"}
      stroke="currentColor"
      strokeWidth={1.5}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      {drawing && <path d={filled ? drawing.filled : drawing} />}
    </svg>
  );
}
