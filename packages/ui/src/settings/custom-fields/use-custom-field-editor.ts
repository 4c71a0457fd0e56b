import { useState } from "react";
import type { CustomFieldDefResponse, CustomFieldEntity } from "#shared/rules/custom-fields.ts";
import {
  useCreateCustomField,
  useCustomFields,
  useDeleteCustomField,
  useUpdateCustomField,
} from "#ui/data/custom-fields.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import {
  type CustomFieldChanges,
  type CustomFieldRow,
  checkCustomFields,
  customFieldToEditorRow,
  diffCustomFields,
  hasCustomFieldChanges,
  newCustomFieldRow,
  withGainedFields,
} from "./custom-field-rows.ts";

/** Nothing was sent: the message says which field is not complete. */
export class IncompleteFieldError extends Error {
  override readonly name = "IncompleteFieldError";
}

interface EditorState {
  /** The saved fields that the rows were made of; none before they are read. */
  saved: readonly CustomFieldDefResponse[] | null;
  rows: readonly CustomFieldRow[];
  /** How often the rows were changed by hand. */
  edits: number;
}

/** A row stays the one that it was, and with it the cursor, also once its field is saved. */
const editorStateOf = (saved: readonly CustomFieldDefResponse[], before: readonly CustomFieldRow[]) => ({
  saved,
  rows: saved.map((field) => ({
    ...customFieldToEditorRow(field),
    rowId: before.find(({ id }) => id === field.id)?.rowId ?? field.id,
  })),
});

const patched = (rows: readonly CustomFieldRow[], rowId: string, changes: Partial<CustomFieldRow>) =>
  rows.map((row) => (row.rowId === rowId ? { ...row, ...changes } : row));

const isDirty = ({ saved, rows }: EditorState) =>
  saved !== null && hasCustomFieldChanges(diffCustomFields(saved, rows));

export type CustomFieldEditor = ReturnType<typeof useCustomFieldEditor>;

/** The shop's own fields of a kind of record, edited together and saved together. */
export function useCustomFieldEditor(entity: CustomFieldEntity) {
  const list = useCustomFields(entity, true);
  const create = useCreateCustomField(entity);
  const update = useUpdateCustomField(entity);
  const remove = useDeleteCustomField(entity);
  const [state, setState] = useState<EditorState>({ saved: null, rows: [], edits: 0 });
  const [problemRow, setProblemRow] = useState<string | null>(null);

  // What is being edited outlives a change made elsewhere, and the other way round.
  if (list.data && list.data !== state.saved) {
    setState({
      ...state,
      ...editorStateOf(list.data, state.rows),
      ...(isDirty(state) && { rows: withGainedFields(state.rows, state.saved ?? [], list.data) }),
    });
  }

  const edit = (change: (rows: readonly CustomFieldRow[]) => readonly CustomFieldRow[]) =>
    setState((now) => ({ ...now, rows: change(now.rows), edits: now.edits + 1 }));

  async function write({ deletes, updates, creates }: CustomFieldChanges): Promise<void> {
    for (const id of deletes) await remove.mutateAsync(id);
    for (const change of updates) await update.mutateAsync(change);
    for (const { rowId, input } of creates) {
      const { id, key } = await create.mutateAsync(input);
      // When a later write is refused, the next save must not make this field a second time.
      setState((now) => ({ ...now, rows: patched(now.rows, rowId, { id, key }) }));
    }
  }

  function check(): void {
    const problem = checkCustomFields(state.rows, entity);
    setProblemRow(problem?.rowId ?? null);
    if (problem) {
      throw new IncompleteFieldError(translate(`settings.itemFields.problem_${problem.reason}`));
    }
  }

  async function save(): Promise<void> {
    const { saved, rows, edits } = state;
    try {
      await write(diffCustomFields(saved ?? [], rows));
    } catch (error) {
      // The work may be done although its answer was lost.
      void list.refetch();
      throw error;
    }
    const { data } = await list.refetch();
    // What was typed while it was saved is still to be saved.
    setState((now) => (data && now.edits === edits ? { ...now, ...editorStateOf(data, now.rows) } : now));
  }

  return {
    entity,
    rows: state.rows,
    problemRow,
    dirty: isDirty(state),
    read: list,
    patchRow: (rowId: string, changes: Partial<CustomFieldRow>) =>
      edit((rows) => patched(rows, rowId, changes)),
    addRow: () => edit((rows) => [...rows, newCustomFieldRow(`new-${Date.now()}-${rows.length}`)]),
    async removeRow({ id, rowId, label }: CustomFieldRow) {
      const question = {
        title: `${translate("common.delete")} ${label}`,
        text: translate("settings.itemFields.deleteText"),
        choices: [
          { id: "keep", label: translate("common.cancel") },
          { id: "delete", label: translate("common.delete") },
        ],
      } as const;
      // Nobody has written anything into a field that was never saved.
      if (id === null || (await ask(question)) === "delete") {
        edit((rows) => rows.filter((row) => row.rowId !== rowId));
      }
    },
    check,
    save,
    discard() {
      setProblemRow(null);
      edit(() => (state.saved ?? []).map(customFieldToEditorRow));
    },
  };
}
