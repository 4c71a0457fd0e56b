/*
 * Shows expense categories as a list on the left and an editor for the chosen one on the right.
 * The screen owns the choice, the error text and the three writes; the editor only reports what
 * the user wants and gets the outcome back through props. The choice is kept as an id and looked
 * up in the loaded list on each render, so fresh data reaches the editor by itself. Moving to
 * another category or adding one first asks whether typed changes may be left.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { ExpenseCategoryResponse } from "#shared/accounting/expenses.ts";
import { errorText } from "#ui/api/errors.ts";
import {
  useCreateExpenseCategory,
  useDeleteExpenseCategory,
  useExpenseCategories,
  useUpdateExpenseCategory,
} from "#ui/data/expenses.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import { isHalfTyped, mayLeaveTyped } from "#ui/kit/record/departure.ts";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CategoryDot } from "../category-mark.tsx";
import { CategoryEditor } from "./category-editor.tsx";
import { EXPENSE_CATEGORY_COLORS } from "./colors.ts";

const GUIDE = "expenses.categories";

/** What expenses are filed under. */
export function ExpenseCategoriesScreen() {
  const navigate = useNavigate();
  const canManage = usePermission("expenses.category.manage");
  const [showsInactive, setShowsInactive] = useState(false);
  // Null only until a list with entries arrives, or after the last listed category was deleted;
  // the first entry is then chosen during render.
  const [chosenId, setChosenId] = useState<string | null>(null);
  // Marks the category that this screen made last, so that the editor focuses its name. It is set
  // only when the new category is also opened.
  const [createdId, setCreatedId] = useState<string | null>(null);
  // One text for creating, saving and deleting. It is emptied when the next write begins, or when
  // the editor reports that it has nothing left to save.
  const [error, setError] = useState<string | null>(null);
  // The list falls back to an empty array while loading and after a failed load, so the notice for
  // an empty list must also check isPending and isLoadingError.
  const {
    data: categories = [],
    isPending,
    isFetching,
    isLoadingError,
    error: loadError,
    refetch,
  } = useExpenseCategories(showsInactive);
  // Undefined when the loaded list lacks the id, for instance after inactive categories are
  // switched off while one of them is open. The right side then shows no editor, only an error if
  // there is one.
  const chosen = categories.find(({ id }) => id === chosenId);
  // By its id, which stays when a new name moves it in the list.
  if (chosenId === null && categories[0]) setChosenId(categories[0].id);
  const title = translate("expenses.categories.title");
  usePageHeader({ title, hideChrome: true });

  const create = useCreateExpenseCategory();
  const update = useUpdateExpenseCategory();
  const remove = useDeleteExpenseCategory();
  /** Begins a write, and tells what a failure of it shows. */
  const failing = (fallback: TextKey) => {
    // This runs while the options for mutate are being built, so the old error is gone before the
    // request starts. The returned function is what runs later, on failure.
    setError(null);
    return (failure: unknown) => setError(errorText(failure, fallback));
  };

  async function choose(id: string) {
    // Choosing the open category again skips the question, as nothing would be left behind.
    if (id === chosenId || (await mayLeaveTyped())) setChosenId(id);
  }
  const add = async () => {
    // The question comes before the request: a refusal must not leave a new category behind.
    if (!(await mayLeaveTyped())) return;
    // What was let go stands there until the new one opens.
    const isLetGo = isHalfTyped();
    // The colour goes round the palette by the length of the list: with 12 categories and 10
    // colours, 12 % 10 = 2 picks the third. The remainder is always a valid index, so the fallback
    // only satisfies the type checker.
    create.mutate(
      {
        name: newName(categories),
        color:
          EXPENSE_CATEGORY_COLORS[categories.length % EXPENSE_CATEGORY_COLORS.length] ??
          EXPENSE_CATEGORY_COLORS[0],
      },
      {
        // Typing may begin while the request runs. If nothing was half typed at the start but
        // something is now, the new category is made and the open one stays chosen. If the user
        // had already agreed to let the text go, the new one opens regardless.
        onSuccess: ({ id }) => {
          // A category that somebody is changing stays open.
          if (!isLetGo && isHalfTyped()) return;
          // Both ids are set together, so the editor mounts with isNew already true; its autofocus
          // takes effect only on mounting.
          setChosenId(id);
          setCreatedId(id);
        },
        onError: failing("expenses.categories.saveError"),
      },
    );
  };

  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <RecordLayout onBack={() => void navigate(EXPENSE_ROUTES.list)} backGuide={`${GUIDE}.back-btn`}>
        <RecordTitle title={translate("words.expenses")} subtitle={title} />
        <span className="flex-1" />
        <ToggleSwitch
          label={translate("expenses.categories.showInactive")}
          checked={showsInactive}
          onChange={setShowsInactive}
          guide={`${GUIDE}.show-inactive-toggle`}
        />
      </RecordLayout>
      <div className="flex min-h-0 flex-1">
        <section className="flex w-80 flex-none flex-col border-r border-line">
          <header className="flex h-11 flex-none items-center justify-between border-b border-line px-4">
            <h2 className="text-read font-semibold">{title}</h2>
            {canManage && (
              <Button
                variant="ghost"
                icon="plus"
                // The next name is counted from the list.
                loading={create.isPending || (create.isSuccess && isFetching)}
                onClick={() => void add()}
                guide={`${GUIDE}.new-btn`}
              >
                {translate("expenses.categories.newCategory")}
              </Button>
            )}
          </header>
          {/* biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside are what is worked. */}
          <div className="min-h-0 flex-1 overflow-y-auto" onKeyDown={moveFocusByArrows}>
            {isPending && <p className="p-4 text-ink-3">{translate("common.loading")}</p>}
            {isLoadingError && (
              <LoadFailed
                title={translate("expenses.categories.loadError")}
                error={loadError}
                refetch={refetch}
              />
            )}
            {!isPending && !isLoadingError && categories.length === 0 && (
              <ListNotice
                icon="tag"
                title={translate("expenses.categories.emptyTitle")}
                hint={translate("expenses.categories.emptyBody")}
              />
            )}
            {categories.map((category) => (
              <CategoryRow
                key={category.id}
                category={category}
                isChosen={category === chosen}
                onChoose={() => void choose(category.id)}
              />
            ))}
          </div>
        </section>
        {chosen ? (
          <CategoryEditor
            key={chosen.id}
            category={chosen}
            canManage={canManage}
            isNew={chosen.id === createdId}
            error={error}
            isSaving={update.isPending}
            isDeleting={remove.isPending}
            onSave={(input) =>
              update.mutate({ id: chosen.id, input }, { onError: failing("expenses.categories.saveError") })
            }
            onSettled={() => setError(null)}
            onDelete={() =>
              remove.mutate(chosen.id, {
                // The list still holds the one that is gone.
                onSuccess: () =>
                  setChosenId((now) =>
                    now === chosen.id ? (categories.find((other) => other !== chosen)?.id ?? null) : now,
                  ),
                onError: failing("expenses.categories.deleteBlocked"),
              })
            }
          />
        ) : (
          <div className="min-w-0 flex-1 p-4">
            {error && (
              <p role="alert" className="text-danger-ink">
                {error}
              </p>
            )}
          </div>
        )}
      </div>
    </div>
  );
}

/**
 * Finds a free name by counting up from the length of the list. With entries numbered 1, 3 and 4
 * the count starts at 4, finds it taken and returns the name with 5. Only the categories passed in
 * are compared, and by their exact text.
 */
function newName(categories: readonly ExpenseCategoryResponse[]): string {
  const names = new Set(categories.map(({ name }) => name));
  let number = categories.length + 1;
  // A function rather than a constant, because it must read the number anew after each step of the
  // loop.
  const name = () => `${translate("expenses.categories.newCategory")} ${number}`;
  // After a deletion the next number may be in use.
  while (names.has(name())) number++;
  return name();
}

interface CategoryRowProps {
  category: ExpenseCategoryResponse;
  isChosen: boolean;
  /**
   * Only asks for the choice; the screen may still refuse it when typed changes are to be kept.
   */
  onChoose: () => void;
}

/**
 * One entry of the list, with no state of its own. The aria-current attribute is left out rather
 * than set to false when the row is not chosen. The singular text is used for exactly one expense,
 * so 0 takes the plural, and the amount is then hidden.
 */
const CategoryRow = ({ category, isChosen, onChoose }: CategoryRowProps) => (
  <PlainButton
    aria-current={isChosen || undefined}
    className={classList(
      "flex w-full items-start gap-2 border-b border-line-soft px-4 py-2 text-left -outline-offset-2 hover:bg-hover",
      isChosen && "bg-accent-soft shadow-[inset_3px_0_0_var(--accent)]",
      !category.isActive && "opacity-65",
    )}
    onClick={onChoose}
    guide={`${GUIDE}.list-row`}
  >
    <span className="flex h-5 items-center">
      <CategoryDot color={category.color} />
    </span>
    <span className="min-w-0 flex-1">
      <span className="block truncate font-medium">{category.name}</span>
      <span className="block text-label text-ink-3">
        {translate(`expenses.categories.${category.expenseCount === 1 ? "usageOne" : "usageCount"}`, {
          count: category.expenseCount,
        })}
        {category.expenseCount > 0 && ` · ${formatRupeesRounded(category.totalAmount)}`}
      </span>
    </span>
    {!category.isActive && <ToneBadge>{translate("words.inactive")}</ToneBadge>}
  </PlainButton>
);
