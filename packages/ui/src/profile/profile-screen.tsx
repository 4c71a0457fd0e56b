import { useSettings } from "#ui/data/settings.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatPhone } from "#ui/kit/fields/phone.ts";
import { nameInitials } from "#ui/lib/avatar.ts";
import { useMe } from "#ui/session/me.ts";
import { useSignOut } from "#ui/session/sign-out.ts";
import { ProfileRow, ProfileSection } from "./profile-section.tsx";
import { SecuritySection } from "./security-section.tsx";

/** The signed-in person's own page. */
export function ProfileScreen() {
  usePageHeader({ title: translate("profile.title") });
  const me = useMe().data;
  const shopName = useSettings().company.businessName;
  const signOut = useSignOut();
  if (!me) return null;
  const { name, phone, username } = me.user;
  const notSet = translate("profile.notSet");
  // Every account has one of them; the counter's own copy, against which a PIN is checked, has none.
  const isByPin = !phone && !username && !me.user.email;
  return (
    <div className="h-full overflow-y-auto">
      <div className="mx-auto flex max-w-160 flex-col gap-6 p-4">
        <header className="flex items-center gap-3">
          <span
            aria-hidden="true"
            className="flex size-14 flex-none items-center justify-center rounded-full bg-accent text-figure font-semibold text-on-accent"
          >
            {nameInitials(name)}
          </span>
          <div className="flex min-w-0 flex-col gap-1">
            <strong className="truncate text-figure font-semibold">{name || notSet}</strong>
            <p className="flex items-center gap-2 text-ink-2">
              {me.roleName && <ToneBadge tone="accent">{me.roleName}</ToneBadge>}
              <span className="truncate">{shopName}</span>
            </p>
          </div>
        </header>
        <ProfileSection title={translate("profile.account")}>
          <ProfileRow label={translate("profile.name")} value={name || notSet} />
          {!isByPin && (
            <>
              <ProfileRow label={translate("profile.phone")} value={formatPhone(phone, notSet)} />
              <ProfileRow
                label={translate("profile.username")}
                value={username || notSet}
                muted={!username}
              />
            </>
          )}
        </ProfileSection>
        {isByPin ? (
          <p className="text-ink-2">{translate("profile.signedInByPin")}</p>
        ) : (
          <SecuritySection me={me} />
        )}
        <footer>
          <Button
            variant="danger"
            size="lg"
            loading={signOut.isPending}
            icon="signOut"
            onClick={() => signOut.mutate()}
            guide="profile.my-profile.sign-out-btn"
          >
            {translate("profile.signOut")}
          </Button>
        </footer>
      </div>
    </div>
  );
}
