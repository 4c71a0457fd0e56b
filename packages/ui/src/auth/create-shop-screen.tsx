import { useQuery } from "@tanstack/react-query";
import { type FormEvent, useState } from "react";
import { api } from "#ui/api/endpoints.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { focusFirstField } from "#ui/kit/fields/focus-first.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { AuthColumn } from "./auth-column.tsx";
import { AuthShell } from "./auth-shell.tsx";
import { createShop } from "./create-shop.ts";
import { ErrorLine } from "./error-text.tsx";
import { useGoHome } from "./go-home.ts";
import { JoinShopCard } from "./join-shop-card.tsx";
import { SubmitButton } from "./submit-button.tsx";
import { useRequest } from "./use-request.ts";

export const myInvitationsKey = ["my-invitations"] as const;

export const useMyInvitations = () =>
  useQuery({
    queryKey: myInvitationsKey,
    queryFn: api.users.myInvitations,
    staleTime: 30_000,
    retry: false,
  });

/** For an account that belongs to no shop yet. */
export function CreateShopScreen() {
  const invitation = useMyInvitations().data?.items[0];
  const goHome = useGoHome();
  return (
    <AuthShell variant="signup">
      {invitation ? <JoinShopCard invitation={invitation} onJoined={goHome} /> : <NameShop />}
    </AuthShell>
  );
}

function NameShop() {
  const [name, setName] = useState("");
  const [isMissing, setMissing] = useState(false);
  const { error, isBusy, run } = useRequest();
  const goHome = useGoHome();

  async function create(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    setMissing(!name.trim());
    if (!name.trim()) return focusFirstField(event.currentTarget);
    await run(async () => {
      await createShop(name);
      await goHome();
    });
  }

  return (
    <AuthColumn heading="auth.createShop.title" text={translate("auth.createShop.subtitle")}>
      <form noValidate className="flex flex-col gap-4" onSubmit={create}>
        <FormField
          label={translate("auth.createShop.shopNameLabel")}
          required
          error={isMissing ? translate("auth.createShop.shopNameRequired") : undefined}
        >
          {(a11y) => (
            <TextInput
              {...a11y}
              inputSize="lg"
              autoFocus
              placeholder={translate("auth.createShop.shopNamePlaceholder")}
              value={name}
              onChange={(event) => {
                setName(event.target.value);
                setMissing(false);
              }}
              {...guideId("auth.create-shop.shop-name-input")}
            />
          )}
        </FormField>
        <SubmitButton loading={isBusy} guide="auth.create-shop.create-btn">
          {translate("auth.createShop.create")}
        </SubmitButton>
        <ErrorLine error={error} />
      </form>
    </AuthColumn>
  );
}
