import type { ReactNode } from "react";
import { FormDialog } from "#ui/settings/kit/form-dialog.tsx";
import { useWriteEnd } from "./use-write-end.ts";

interface Write<Input, Entry> {
  mutate: (
    input: Input,
    then: { onSuccess: (answer: Entry) => void; onError: (error: Error) => void },
  ) => void;
  isPending: boolean;
}

interface PropertyDialogProps<Input, Entry> {
  title: string;
  /** What is edited; null adds one. */
  entry: { id: string } | null;
  /** What is saved; null while something is missing. */
  read: () => Input | null | "";
  create: Write<NoInfer<Input>, Entry>;
  update: Write<{ id: string; input: NoInfer<Input> }, Entry>;
  /** Said once it is saved. */
  done: string;
  onSaved?: (entry: Entry) => void;
  onClose: () => void;
  saveGuide: string;
  children: ReactNode;
}

/** Adds or edits one entry. Draw it while it is open. */
export function PropertyDialog<Input, Entry>(props: PropertyDialogProps<Input, Entry>) {
  const { entry, read, create, update, done, onSaved, ...dialog } = props;
  const end = useWriteEnd();
  const save = () => {
    const input = read();
    if (!input) return;
    const then = end(done, (answer: Entry) => {
      onSaved?.(answer);
      dialog.onClose();
    });
    if (entry) update.mutate({ id: entry.id, input }, then);
    else create.mutate(input, then);
  };
  return <FormDialog {...dialog} onSave={save} saving={create.isPending || update.isPending} />;
}
