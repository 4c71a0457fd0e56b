import { useQueryClient } from "@tanstack/react-query";
import { type FormEvent, useState } from "react";
import { CreateLocalMemberSchema } from "#shared/staff/team.ts";
import { errorText } from "#ui/api/errors.ts";
import type { FirstRunOwner, FirstRunStatus } from "#ui/api/groups/first-run.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { AuthShell } from "#ui/frame/auth-shell.tsx";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { PasswordField } from "#ui/kit/fields/password-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { firstRunStatusKey, useFirstRunOwner } from "#ui/session/modules.ts";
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
  const toast = useToast();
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
    if ("owner" in checked) owner.mutate(checked.owner, { onError: lookWhetherMade });
  }

  /** The account may be there though its answer was lost, and with it the code, which nobody can read any more. */
  async function lookWhetherMade() {
    await queryClient.invalidateQueries({ queryKey: firstRunStatusKey });
    const stage = queryClient.getQueryData<FirstRunStatus>(firstRunStatusKey)?.stage;
    if (stage === "done") toast({ tone: "error", message: translate("firstRun.codeLost") });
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

  const look = { required: true, inputSize: "lg" } as const;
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
          {...look}
          {...text("shopName")}
          label={translate("firstRun.shopNameLabel")}
          autoFocus
          guide="first-run.owner.shop-name-input"
        />
        <TextField
          {...look}
          {...text("ownerName")}
          label={translate("firstRun.ownerNameLabel")}
          autoComplete="name"
          guide="first-run.owner.name-input"
        />
        <TextField
          {...look}
          {...text("username")}
          label={translate("words.username")}
          hint={translate("firstRun.usernameHint")}
          autoCapitalize="none"
          autoComplete="username"
          guide="first-run.owner.username-input"
        />
        <PasswordField
          label={translate("words.password")}
          guide="first-run.owner.password-input"
          {...text("password")}
        />
        <PasswordField
          label={translate("firstRun.confirmLabel")}
          guide="first-run.owner.confirm-input"
          {...text("confirm")}
        />
        <ErrorLine error={error ?? (owner.error && errorText(owner.error))} />
        <SubmitButton loading={owner.isPending} guide="first-run.owner.create-btn">
          {translate("firstRun.createOwner")}
        </SubmitButton>
      </form>
    </AuthColumn>
  );
}

type OwnerForm = FirstRunOwner & { confirm: string };

const LocalUsernameSchema = CreateLocalMemberSchema.shape.username;

/** The owner's account as it is sent, or the text of the first thing that is wrong. */
function checkOwner(form: OwnerForm): { owner: FirstRunOwner } | { problem: TextKey } {
  const shopName = form.shopName.trim();
  const ownerName = form.ownerName.trim();
  if (!shopName || !ownerName || !form.password) return { problem: "common.required" };
  const username = LocalUsernameSchema.safeParse(form.username).data;
  if (!username) return { problem: "firstRun.usernameInvalid" };
  if (form.password !== form.confirm) return { problem: "firstRun.passwordMismatch" };
  return { owner: { shopName, ownerName, username, password: form.password } };
}
