import type { FormEvent, ReactNode, Ref } from "react";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { sendForm } from "#ui/kit/fields/focus-first.ts";

interface AuthFormProps {
  ref?: Ref<HTMLFormElement>;
  error: string | null;
  /** The button that sends it, and what stands around it. */
  submit: ReactNode;
  onSubmit: () => unknown;
  children: ReactNode;
}

/** A form of the sign-in frame: what was refused, above the button, and the cursor where the person types next. */
export function AuthForm({ ref, error, submit, onSubmit, children }: AuthFormProps) {
  function send(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    void sendForm(event.currentTarget, onSubmit);
  }
  return (
    <form ref={ref} noValidate className="flex flex-col gap-4" onSubmit={send}>
      {children}
      <ErrorLine error={error} />
      {submit}
    </form>
  );
}
