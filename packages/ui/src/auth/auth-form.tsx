import type { ComponentProps, FormEvent, ReactNode, Ref } from "react";
import type { useRequest } from "#ui/data/use-request.ts";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { sendForm } from "#ui/kit/fields/focus-first.ts";

/** What a form asks of the server: whether it is under way, and why it was refused. */
export type AuthRequest = Pick<ReturnType<typeof useRequest>, "error" | "isBusy" | "setError">;

interface AuthFormProps {
  ref?: Ref<HTMLFormElement>;
  request: Omit<AuthRequest, "setError">;
  /** The button that sends it. */
  submit: Omit<ComponentProps<typeof SubmitButton>, "loading">;
  /** In the place of the button. */
  instead?: ReactNode;
  /** Below the button. */
  below?: ReactNode;
  onSubmit: () => unknown;
  children: ReactNode;
}

/** A form of the sign-in frame: what was refused, above the button, and the cursor where the person types next. */
export function AuthForm(props: AuthFormProps) {
  const { ref, request, submit, instead, below, onSubmit, children } = props;
  function send(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    void sendForm(event.currentTarget, onSubmit);
  }
  return (
    <form ref={ref} noValidate className="flex flex-col gap-4" onSubmit={send}>
      {children}
      <ErrorLine error={request.error} />
      {instead ?? <SubmitButton {...submit} loading={request.isBusy} />}
      {below}
    </form>
  );
}
