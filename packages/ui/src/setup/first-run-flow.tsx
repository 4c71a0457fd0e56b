import { useQueryClient } from "@tanstack/react-query";
import { type FormEvent, useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import type { FirstRunStatus } from "#ui/api/groups/first-run.ts";
import { AuthColumn } from "#ui/auth/auth-column.tsx";
import { AuthShell } from "#ui/auth/auth-shell.tsx";
import { ErrorLine } from "#ui/auth/error-text.tsx";
import { PasswordInput } from "#ui/auth/password-input.tsx";
import { SubmitButton } from "#ui/auth/submit-button.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { firstRunStatusKey, useFirstRunOwner } from "#ui/session/modules.ts";
import { checkOwner, type OwnerForm } from "./owner-form.ts";
import { RecoveryCodeStep } from "./recovery-code-step.tsx";

/** The first start of a shop's own server: its owner gets an account and a recovery code. */
export function FirstRunFlow({ status }: { status: FirstRunStatus }) {
  return (
    <AuthShell variant="setup">
      <OwnerAccountStep status={status} />
    </AuthShell>
  );
}

export function OwnerAccountStep({ status: { profile } }: { status: FirstRunStatus }) {
  const queryClient = useQueryClient();
  const owner = useFirstRunOwner();
  const [error, setError] = useState<string | null>(null);
  const [form, setForm] = useState<OwnerForm>({
    shopName: profile?.shopName ?? "",
    ownerName: profile?.ownerName ?? "",
    username: "",
    password: "",
    confirm: "",
  });

  function submit(event: FormEvent) {
    event.preventDefault();
    const checked = checkOwner(form);
    setError("problem" in checked ? translate(checked.problem) : null);
    if ("owner" in checked) owner.mutate(checked.owner);
  }

  if (owner.data) {
    return (
      <RecoveryCodeStep
        code={owner.data.recoveryCode}
        username={owner.data.username}
        onDone={() => queryClient.invalidateQueries({ queryKey: firstRunStatusKey })}
      />
    );
  }

  /** What every field of the form has in common. */
  const text = (name: keyof OwnerForm) => ({
    value: form[name],
    onChange: (value: string) => setForm({ ...form, [name]: value }),
  });
  return (
    <AuthColumn
      heading="firstRun.ownerHeading"
      guide="first-run.owner.panel"
      text={translate("firstRun.ownerSub")}
    >
      <form noValidate className="flex flex-col gap-3" onSubmit={submit}>
        <TextField
          label="firstRun.shopNameLabel"
          guide="first-run.owner.shop-name-input"
          autoFocus
          {...text("shopName")}
        />
        <TextField
          label="firstRun.ownerNameLabel"
          guide="first-run.owner.name-input"
          autoComplete="name"
          {...text("ownerName")}
        />
        <TextField
          label="firstRun.usernameLabel"
          hint="firstRun.usernameHint"
          guide="first-run.owner.username-input"
          autoComplete="username"
          {...text("username")}
        />
        <FormField label={translate("firstRun.passwordLabel")} required>
          {(a11y) => (
            <PasswordInput a11y={a11y} guide="first-run.owner.password-input" {...text("password")} />
          )}
        </FormField>
        <FormField label={translate("firstRun.confirmLabel")} required>
          {(a11y) => <PasswordInput a11y={a11y} guide="first-run.owner.confirm-input" {...text("confirm")} />}
        </FormField>
        <ErrorLine error={error ?? (owner.error && errorText(owner.error))} />
        <SubmitButton loading={owner.isPending} guide="first-run.owner.create-btn">
          {translate("firstRun.createOwner")}
        </SubmitButton>
      </form>
    </AuthColumn>
  );
}

interface TextFieldProps {
  label: "firstRun.shopNameLabel" | "firstRun.ownerNameLabel" | "firstRun.usernameLabel";
  hint?: "firstRun.usernameHint";
  guide: string;
  value: string;
  onChange: (text: string) => void;
  autoComplete?: string;
  autoFocus?: boolean;
}

function TextField({ label, hint, guide, onChange, ...rest }: TextFieldProps) {
  return (
    <FormField label={translate(label)} hint={hint && translate(hint)} required>
      {(a11y) => (
        <TextInput
          {...a11y}
          {...rest}
          inputSize="lg"
          autoCapitalize={hint && "none"}
          onChange={(event) => onChange(event.target.value)}
          {...guideId(guide)}
        />
      )}
    </FormField>
  );
}
