/*
 * Shows a danger note naming the fields that kept a form from being saved, each as a button that
 * hands its name to the caller, which does the moving. With no fields it draws nothing.
 */
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Note } from "#ui/kit/overlay/note.tsx";

interface WrongFieldsNoteProps {
  fields: readonly { name: string; label: string }[];
  onGoTo: (name: string) => void;
}

/** After a refused save: which fields to correct, each a way to it. */
export function WrongFieldsNote({ fields, onGoTo }: WrongFieldsNoteProps) {
  if (fields.length === 0) return null;
  // A single field has its own wording; the count is offered to either text.
  const text = translate(fields.length === 1 ? "inventory.form.notSavedOne" : "inventory.form.notSaved");
  return (
    <Note tone="danger" className="mt-3 max-w-[58rem] flex-none">
      {fillPlaceholders(text, { count: fields.length })}{" "}
      {fields.map(({ name, label }, index) => (
        <span key={name}>
          {index > 0 && ", "}
          <button type="button" className="underline underline-offset-2" onClick={() => onGoTo(name)}>
            {label}
          </button>
        </span>
      ))}
    </Note>
  );
}
