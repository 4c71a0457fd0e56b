/*
 * Shows a small name input that creates an expense category and hands its id to the parent, or a
 * warning if the user may not manage categories.
 */
import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { useCreateExpenseCategory } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { EXPENSE_CATEGORY_COLORS } from "../categories/colors.ts";

/** A shop without categories makes its first one here: what is typed of the expense stays. */
export function FirstCategory({ onMade }: { onMade: (id: string) => void }) {
  const canManage = usePermission("expenses.category.manage");
  const create = useCreateExpenseCategory();
  // Holds the raw text, so spaces can be typed between words; trimming happens on the derived
  // name.
  const [typed, setName] = useState("");
  if (!canManage) return <Note tone="warning">{translate("expenses.form.noCategories")}</Note>;

  const name = typed.trim();
  const label = translate("expenses.form.firstCategory");
  function add() {
    // The button is disabled for an empty name, but Enter calls this function directly.
    if (name === "") return;
    // The first palette colour is used, as no colour is asked for here. The parent is told after
    // success, when the id exists.
    create.mutate({ name, color: EXPENSE_CATEGORY_COLORS[0] }, { onSuccess: ({ id }) => onMade(id) });
  }
  return (
    <div className="flex flex-col gap-1">
      <p className="text-label text-ink-2">{label}</p>
      <div className="flex gap-2">
        <TextInput
          aria-label={label}
          maxLength={80}
          value={typed}
          placeholder={translate("expenses.form.firstCategoryPlaceholder")}
          onChange={(event) => setName(event.target.value)}
          onKeyDown={(event) => {
            if (event.key !== "Enter") return;
            // Keeps Enter from submitting a form around this input.
            event.preventDefault();
            add();
          }}
        />
        <Button variant="ghost" disabled={name === ""} loading={create.isPending} onClick={add}>
          {translate("expenses.form.addCategory")}
        </Button>
      </div>
      {create.error && <Note tone="danger">{errorText(create.error)}</Note>}
    </div>
  );
}
