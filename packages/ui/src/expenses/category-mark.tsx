/*
 * Small marks that show a category by its colour, and the button that leads to the categories
 * screen. The tile appends two hex digits of opacity to the colour, so "#6366f1" becomes
 * "#6366f11f"; it needs the six-digit form, as a short hex or a named colour would give an invalid
 * background.
 */
import { useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";

/** A thin tint of the colour beside it. */
const TINT_ALPHA = "1f";

/** By the colour of its category an expense is found again. */
export const CategoryTile = ({ color, size = "row" }: { color: string; size?: "row" | "head" }) => (
  <span
    aria-hidden="true"
    className={classList(
      "inline-flex flex-none items-center justify-center rounded-(--radius)",
      size === "row" ? "size-8" : "size-10",
    )}
    style={{ color, backgroundColor: color + TINT_ALPHA }}
  >
    <Icon name="briefcase" />
  </span>
);

/**
 * Hidden from screen readers, so a name or other text has to stand beside it.
 */
export const CategoryDot = ({ color }: { color: string }) => (
  <span
    aria-hidden="true"
    className="inline-block size-2 flex-none rounded-full"
    style={{ backgroundColor: color }}
  />
);

/**
 * A long name is cut off to fit, and the title attribute keeps it readable in full.
 */
export const CategoryName = ({ color, name }: { color: string; name: string }) => (
  <span className="flex min-w-0 items-center gap-1.5">
    <CategoryDot color={color} />
    <span className="truncate" title={name}>
      {name}
    </span>
  </span>
);

export function CategoriesButton({ guide }: { guide: string }) {
  const navigate = useNavigate();
  return (
    <Button
      variant="subtle"
      icon="tag"
      onClick={() => void navigate(EXPENSE_ROUTES.categories)}
      guide={guide}
    >
      {translate("expenses.categories.title")}
    </Button>
  );
}
