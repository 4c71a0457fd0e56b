import { type ReactNode, useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { type Changes, changedFields } from "#ui/kit/record/changes.ts";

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
  /** What is saved; null while something is missing. As long as nothing was typed, that is what the entry holds. */
  read: () => Input | null | "";
  /** Of what is saved, what only means something together. */
  groups?: readonly (readonly (keyof NoInfer<Input>)[])[];
  create: Write<NoInfer<Input>, Entry>;
  update: Write<{ id: string; input: Changes<NoInfer<Input>> }, Entry>;
  /** Said once it is saved. */
  done: string;
  onSaved?: (entry: Entry) => void;
  onClose: () => void;
  saveGuide: string;
  children: ReactNode;
}

/** Adds or edits one entry. Draw it while it is open. */
export function PropertyDialog<Input extends object, Entry>(props: PropertyDialogProps<Input, Entry>) {
  const { entry, read, groups, create, update, done, onSaved, ...dialog } = props;
  const [before] = useState(() => (entry ? read() : null));
  const toast = useToast();
  const save = () => {
    const input = read();
    if (!input) return;
    const then = {
      onSuccess(answer: Entry) {
        toast({ tone: "success", message: done });
        onSaved?.(answer);
        dialog.onClose();
      },
      onError: (error: Error) => toast({ tone: "error", message: errorText(error) }),
    };
    if (!entry || !before) return create.mutate(input, then);
    const changes = changedFields(before, input, groups);
    if (Object.keys(changes).length === 0) return dialog.onClose();
    update.mutate({ id: entry.id, input: changes }, then);
  };
  return <FormDialog {...dialog} onSave={save} saving={create.isPending || update.isPending} />;
}
