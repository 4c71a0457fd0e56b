import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { noteServerAnswers } from "#ui/lib/online.ts";
import { AUTH_PATHS } from "#ui/paths/session.ts";
import { useHasPins } from "./counter-queries.ts";
import { FullScreenSpinner } from "./full-screen-spinner.tsx";
import { meQueryKey } from "./keys.ts";

/** While the shop's server is asked who is signed in. When that takes long, a PIN opens the counter without it. */
export function SessionSpinner() {
  const hasPins = useHasPins();
  const queryClient = useQueryClient();
  const navigate = useNavigate();

  async function goOnByPin() {
    // Or every guard would lead to the passwords, which need the server.
    noteServerAnswers(false);
    await queryClient.cancelQueries({ queryKey: meQueryKey });
    queryClient.setQueryData(meQueryKey, null);
    await navigate(AUTH_PATHS.counterSignIn, { replace: true });
  }

  return (
    <FullScreenSpinner>
      {hasPins && (
        <LinkButton
          className="appear [animation-delay:2s] [animation-fill-mode:backwards]"
          onClick={goOnByPin}
        >
          {translate("auth.counterSignIn.goOnByPin")}
        </LinkButton>
      )}
    </FullScreenSpinner>
  );
}
