import { useState } from "react";
import type { CustomFieldDefResponse, CustomFieldEntity } from "#shared/rules/custom-fields.ts";
import {
  useCreateCustomField,
  useCustomFields,
  useDeleteCustomField,
  useUpdateCustomField,
} from "#ui/data/custom-fields.ts";
import { translate } from "#ui/i18n/translate.ts";
import {
  type CustomFieldRow,
  checkCustomFields,
  customFieldToEditorRow,
  diffCustomFields,
  hasCustomFieldChanges,
  newCustomFieldRow,
} from "./custom-field-rows.ts";

/** Nothing was sent: the message says which field is not complete. */
export class IncompleteFieldError extends Error {
  override readonly name = "IncompleteFieldError";
}

interface EditorState {
  /** The saved fields that the rows were made of; none before they are read. */
  saved: readonly CustomFieldDefResponse[] | null;
  rows: readonly CustomFieldRow[];
}

const isDirty = ({ saved, rows }: EditorState) =>
  saved !== null && hasCustomFieldChanges(diffCustomFields(saved, rows));

export type CustomFieldEditor = ReturnType<typeof useCustomFieldEditor>;

/** The shop's own fields of a kind of record, edited together and saved together. */
export function useCustomFieldEditor(entity: CustomFieldEntity) {
  const list = useCustomFields(entity, true);
  const create = useCreateCustomField(entity);
  const update = useUpdateCustomField(entity);
  const remove = useDeleteCustomField(entity);
  const [state, setState] = useState<EditorState>({ saved: null, rows: [] });
  const [problemRow, setProblemRow] = useState<string | null>(null);

  // What is being edited outlives a change made elsewhere.
  if (list.data && list.data !== state.saved) {
    setState({
      saved: list.data,
      rows: isDirty(state) ? state.rows : list.data.map(customFieldToEditorRow),
    });
  }

  const setRows = (change: (rows: readonly CustomFieldRow[]) => readonly CustomFieldRow[]) =>
    setState((now) => ({ ...now, rows: change(now.rows) }));
  const patchRow = (rowId: string, changes: Partial<CustomFieldRow>) =>
    setRows((rows) => rows.map((row) => (row.rowId === rowId ? { ...row, ...changes } : row)));

  async function save(): Promise<void> {
    const problem = checkCustomFields(state.rows, entity);
    setProblemRow(problem?.rowId ?? null);
    if (problem) {
      throw new IncompleteFieldError(translate(`settings.itemFields.problem_${problem.reason}`));
    }
    const changes = diffCustomFields(state.saved ?? [], state.rows);
    for (const id of changes.deletes) await remove.mutateAsync(id);
    for (const change of changes.updates) await update.mutateAsync(change);
    for (const { rowId, input } of changes.creates) {
      const { id, key } = await create.mutateAsync(input);
      // When a later write is refused, the next save must not make this field a second time.
      patchRow(rowId, { id, key });
    }
    const { data } = await list.refetch();
    if (data) setState({ saved: data, rows: data.map(customFieldToEditorRow) });
  }

  return {
    entity,
    rows: state.rows,
    problemRow,
    dirty: isDirty(state),
    pending: list.isPending,
    patchRow,
    addRow: () => setRows((rows) => [...rows, newCustomFieldRow(`new-${Date.now()}-${rows.length}`)]),
    removeRow: (rowId: string) => setRows((rows) => rows.filter((row) => row.rowId !== rowId)),
    save,
    discard() {
      setProblemRow(null);
      setRows(() => (state.saved ?? []).map(customFieldToEditorRow));
    },
  };
}
