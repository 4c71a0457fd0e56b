import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { useMe } from "#ui/session/me.ts";
import { useSignOut } from "#ui/session/sign-out.ts";

/** The way out of every screen that keeps somebody from the shop: the next one may be able to go on. */
export function SwitchUser() {
  const user = useMe().data?.user;
  const signOut = useSignOut();
  const who = user?.name || user?.phone || user?.username;
  if (!user) return null;
  return (
    <footer className="flex flex-col gap-1 border-t border-line pt-4 text-ink-2">
      {who && <p>{translate("devices.activate.signedInAs", { who })}</p>}
      <LinkButton
        disabled={signOut.isPending}
        onClick={() => signOut.mutate()}
        guide="devices.activate.switch-user-btn"
      >
        {translate("devices.activate.switchUser")}
      </LinkButton>
    </footer>
  );
}
