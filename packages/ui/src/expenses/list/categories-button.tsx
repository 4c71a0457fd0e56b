/*
 * Draws the subtle button that leads to the expense categories; the caller gives the guide name,
 * so that the button can stand on more than one screen.
 */
import { useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";

export function CategoriesButton({ guide }: { guide: string }) {
  const navigate = useNavigate();
  return (
    <Button
      variant="subtle"
      leftIcon={<Icon name="tag" />}
      onClick={() => void navigate(EXPENSE_ROUTES.categories)}
      guide={guide}
    >
      {translate("expenses.list.categories")}
    </Button>
  );
}
