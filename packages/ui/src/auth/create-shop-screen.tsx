/*
 * Finds the right next step for an account without a shop: join the one that invited it, name a
 * new one, or learn that this device allows neither. Joining and creating both end in goHome,
 * which reads the session again and opens the start page.
 */
import { useState } from "react";
import { SignupRequestSchema } from "#shared/session/one-time-codes.ts";
import { useDeviceState } from "#ui/data/device-state.ts";
import { useMyInvitations } from "#ui/data/team.ts";
import { useRequest } from "#ui/data/use-request.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { AuthShell } from "#ui/frame/auth-shell.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { useMayOpenShop } from "#ui/session/own-shop.ts";
import { SwitchUser } from "#ui/session/switch-user.tsx";
import { AuthForm } from "./auth-form.tsx";
import { useCreateShop } from "./create-shop.ts";
import { useGoHome } from "./go-home.ts";
import { JoinShopCard } from "./join-shop-card.tsx";

/** For an account that belongs to no shop yet. */
export function CreateShopScreen() {
  const invitations = useMyInvitations();
  const { isPending } = useDeviceState();
  const mayOpenShop = useMayOpenShop();
  const goHome = useGoHome();
  // Only the first invitation is offered. A failed request leaves this undefined, just like an
  // empty list, and the screen goes on to the next choice.
  const invitation = invitations.data?.items[0];
  // Waits for both answers, so that nobody begins to name a shop and then sees the form give way
  // to an invitation.
  return (
    <AuthShell variant="signup">
      {invitations.isPending || isPending ? (
        <Spinner size="lg" />
      ) : invitation ? (
        <JoinShopCard invitation={invitation} onJoined={goHome} />
      ) : mayOpenShop ? (
        <NameShop />
      ) : (
        <NotInThisShop />
      )}
    </AuthShell>
  );
}

/** The counter has its shop: another one would get the bills and customers that wait here. */
export const NotInThisShop = () => (
  <AuthColumn heading="auth.createShop.notHereTitle" text={translate("auth.createShop.notHereBody")}>
    <SwitchUser />
  </AuthColumn>
);

function NameShop() {
  const [name, setName] = useState("");
  const [isMissing, setMissing] = useState(false);
  const request = useRequest();
  // Holds one slug for as long as this form is mounted. After a failed try as "Tea", a second as
  // "Coffee" still uses the slug that begins with "tea-", by which a shop opened earlier is found.
  const createShop = useCreateShop();
  const goHome = useGoHome();

  async function create() {
    // Blanks alone count as no name, and nothing is sent. The name goes on untrimmed, since
    // createShop trims it.
    setMissing(!name.trim());
    if (!name.trim()) return;
    // Both steps share one run, so the form stays busy until the new page opens. The order
    // matters: goHome picks the page from a session that must already have the shop.
    await request.run(async () => {
      await createShop(name);
      await goHome();
    });
  }

  return (
    <AuthColumn heading="auth.createShop.title" text={translate("auth.createShop.subtitle")}>
      <AuthForm
        request={request}
        onSubmit={create}
        submit={{ guide: "auth.create-shop.create-btn", children: translate("auth.createShop.create") }}
      >
        <TextField
          label={translate("auth.signup.shopNameLabel")}
          required
          error={isMissing ? translate("auth.createShop.shopNameRequired") : undefined}
          inputSize="lg"
          autoFocus
          placeholder={translate("auth.signup.shopNamePlaceholder")}
          value={name}
          maxLength={textLimit(SignupRequestSchema, "shopName")}
          onChange={(text) => {
            setName(text);
            // The message goes with the first change and returns only on the next submit.
            setMissing(false);
          }}
          guide="auth.create-shop.shop-name-input"
        />
      </AuthForm>
      <SwitchUser />
    </AuthColumn>
  );
}
