/*
 * Edits one category as a form laid over the stored record. Typed values sit on top of the record,
 * and the set of changes alone decides whether saving is possible, whether leaving asks first and
 * what is sent. Saving, deleting and the error text belong to the parent. The parent keys this
 * component by the category's id, so another category starts with a fresh form. Without the right
 * to manage, the fields are disabled and the buttons for saving and deleting are absent.
 */
import { type FormEvent, useEffect, useEffectEvent } from "react";
import type { ExpenseCategoryResponse, UpdateExpenseCategory } from "#shared/accounting/expenses.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { missingFault, useFaults } from "#ui/kit/fields/faults.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import type { Changes } from "#ui/kit/record/changes.ts";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { useTypedOver } from "#ui/kit/record/form-over-record.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { CategoryDot } from "../category-mark.tsx";
import { EXPENSE_CATEGORY_COLORS } from "./colors.ts";

/**
 * Prefix of the guide ids in this form; the categories screen uses the same one for its own.
 */
const GUIDE = "expenses.categories";
/** In px at 100 % scale. */
const DESCRIPTION_MIN_HEIGHT = 64;

interface CategoryEditorProps {
  category: ExpenseCategoryResponse;
  canManage: boolean;
  /** Just made: its name is still to be given. */
  isNew: boolean;
  /**
   * Comes from the parent and can also tell of a failed creation or deletion, not only of a failed
   * save.
   */
  error: string | null;
  isSaving: boolean;
  isDeleting: boolean;
  /**
   * Gets the changed fields only, with texts trimmed and an emptied description as null.
   */
  onSave: (changes: Changes<UpdateExpenseCategory>) => void;
  /** Nothing is left to save, perhaps since a save got through whose answer was lost. */
  onSettled: () => void;
  onDelete: () => void;
}

export function CategoryEditor(props: CategoryEditorProps) {
  const { category, canManage, isNew, error, isSaving, isDeleting, onSave, onDelete } = props;
  // A stored description of null becomes an empty string, since the text area works with text;
  // save() turns an empty one back into null.
  const { values, changes, change } = useTypedOver({
    name: category.name,
    color: category.color,
    description: category.description ?? "",
    isActive: category.isActive,
  });
  const { name, color, description, isActive } = values;
  // A category with expenses gets no delete button; a line at the end of the form gives the reason
  // instead.
  const isUsed = category.expenseCount > 0;
  const hasChanges = Object.keys(changes).length > 0;
  // While a save is running the question is switched off, although the changes are still there
  // until the record catches up.
  useAskedDeparture(hasChanges && !isSaving);
  // The parent passes a new function on each render. As an effect event it can be called in its
  // latest form without being a dependency, which would make the effect run on every render.
  const settle = useEffectEvent(props.onSettled);
  // Runs on mounting and whenever hasChanges flips. Opening another category therefore clears an
  // error left from the one before, and undoing the last change by hand clears it too.
  useEffect(() => {
    if (!hasChanges) settle();
  }, [hasChanges]);
  const saveButton = useKeptFocus({ disabled: !hasChanges, loading: isSaving });

  const faults = useFaults({ name: missingFault(name) });
  // Shared by the form's submit and the keyboard shortcut, so the check for a missing name stands
  // here and not with either of them.
  function save() {
    if (!faults.canSave()) return;
    // As the server keeps them: what it then says is no change any more.
    const texts = { name: name.trim(), description: description.trim() };
    change(texts);
    // The changes at hand are from the last render and still hold the untrimmed texts, so the
    // trimmed ones must be spread after them: " Rent " goes out as "Rent". The "in" checks keep an
    // untouched name or description out of the request. A description of blanks alone becomes ""
    // and is sent as null.
    onSave({
      ...changes,
      ...("name" in changes && { name: texts.name }),
      ...("description" in changes && { description: texts.description || null }),
    });
  }
  // Has to repeat the conditions of the save button, since a shortcut does not pass through the
  // button and its disabled state.
  useShortcut("save", save, { enabled: canManage && hasChanges && !isSaving });
  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    save();
  };

  return (
    <form noValidate className="flex min-w-0 flex-1 flex-col" onSubmit={submit}>
      <header className="flex h-11 flex-none items-center gap-2 border-b border-line px-4">
        <CategoryDot color={color} />
        <h2 className="min-w-0 flex-1 truncate text-read font-semibold">{name}</h2>
        {canManage && !isUsed && (
          <Button
            variant="ghost"
            icon="trash"
            loading={isDeleting}
            // The second click of two would meet the category that comes next.
            onClick={({ detail }) => detail > 1 || onDelete()}
            guide={`${GUIDE}.delete-btn`}
          >
            {translate("common.delete")}
          </Button>
        )}
        {canManage && (
          <Button {...saveButton} icon="check" guide={`${GUIDE}.save-btn`}>
            {translate(isSaving ? "common.saving" : "common.saveChanges")}
          </Button>
        )}
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto p-4">
        <div ref={faults.fieldsRef} className="grid max-w-120 gap-4">
          {error && <Note tone="danger">{error}</Note>}
          <TextField
            required
            label={translate("words.name")}
            error={faults.shown.name}
            disabled={!canManage}
            autoFocus={isNew}
            maxLength={80}
            value={name}
            onFocus={(event) => isNew && event.target.select()}
            onChange={(name) => change({ name })}
          />
          <fieldset disabled={!canManage} className="min-w-0">
            <legend className="mb-1 text-label font-medium text-ink-2">
              {translate("expenses.categories.color")}
            </legend>
            <div className="flex gap-2" {...guideId(`${GUIDE}.color-swatches`)}>
              {EXPENSE_CATEGORY_COLORS.map((swatch) => (
                <PlainButton
                  key={swatch}
                  title={swatch}
                  aria-label={swatch}
                  aria-pressed={swatch === color}
                  className={classList(
                    "flex size-6 items-center justify-center rounded-full text-on-accent",
                    swatch === color && "scale-115",
                  )}
                  style={{ backgroundColor: swatch }}
                  onClick={() => change({ color: swatch })}
                >
                  {swatch === color && <Icon name="check" size={14} />}
                </PlainButton>
              ))}
            </div>
          </fieldset>
          <FormField label={translate("expenses.form.description")}>
            {(field) => (
              <TextArea
                {...field}
                disabled={!canManage}
                minHeight={DESCRIPTION_MIN_HEIGHT}
                maxLength={300}
                value={description}
                onChange={(event) => change({ description: event.target.value })}
              />
            )}
          </FormField>
          <TextField
            label={translate("expenses.categories.account")}
            readOnly
            value={
              category.accountName === null
                ? translate("expenses.categories.accountDefault")
                : [category.accountCode, category.accountName].filter(Boolean).join(" · ")
            }
          />
          <ToggleSwitch
            label={translate("words.active")}
            disabled={!canManage}
            checked={isActive}
            onChange={(isActive) => change({ isActive })}
            guide={`${GUIDE}.active-toggle`}
          />
          {isUsed && (
            <p className="text-label text-ink-3">{translate("expenses.categories.deleteBlocked")}</p>
          )}
        </div>
      </div>
    </form>
  );
}
