import type { ReactNode } from "react";

interface DialogFormProps {
  /** The button in the footer names it, to belong to this form. */
  id: string;
  onSubmit: () => void;
  children: ReactNode;
}

/** The fields of a dialog: Enter leads from one to the next, and from the last does what the main button does. */
export const DialogForm = ({ id, onSubmit, children }: DialogFormProps) => (
  <form
    id={id}
    noValidate
    className="grid gap-3"
    onSubmit={(event) => {
      event.preventDefault();
      onSubmit();
    }}
  >
    {children}
  </form>
);
