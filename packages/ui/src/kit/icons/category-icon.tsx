import { CATEGORY_ICONS } from "#shared/commerce/category-icons.ts";
import { categoryIcons } from "./category-icons.ts";
import type { IconDrawing } from "./drawing.ts";
import { Drawing } from "./icon.tsx";

/** The name of each category picture, by its key. */
export const CATEGORY_ICON_LABELS: Readonly<Record<string, string>> = Object.fromEntries(
  CATEGORY_ICONS.map(({ key, label }) => [key, label]),
);

const drawings: Readonly<Record<string, IconDrawing>> = categoryIcons;

interface CategoryIconProps {
  /** A key of the category icon catalog. */
  name: string;
  size?: number;
  className?: string;
}

export function CategoryIcon({ name, size = 16, className }: CategoryIconProps) {
  return <Drawing drawing={drawings[name]} width={size} height={size} className={className} />;
}
