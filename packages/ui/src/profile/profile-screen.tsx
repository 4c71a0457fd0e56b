/*
 * Draws the profile of the signed-in person: avatar and role, account details, sign-in settings
 * and the button that signs out. The session answer decides the whole page, which stays empty
 * until that answer is there. An account without phone, username and email gets a short PIN notice
 * where others get the password and email settings. Those settings keep in one state which dialog
 * is open, and the rows and sections below are plain layout that take finished strings.
 */
import { type ReactNode, useState } from "react";
import type { MeResponse } from "#shared/session/session.ts";
import { useSettings } from "#ui/data/settings.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatPhone } from "#ui/kit/fields/phone.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { nameInitials } from "#ui/lib/avatar.ts";
import { useMe } from "#ui/session/me.ts";
import { useSignOut } from "#ui/session/sign-out.ts";
import { EmailDialog } from "./email-dialog.tsx";
import { PasswordDialog } from "./password-dialog.tsx";

/** The signed-in person's own page. */
export function ProfileScreen() {
  usePageHeader({ title: translate("nav.myProfile") });
  const me = useMe().data;
  const shopName = useSettings().company.businessName;
  const signOut = useSignOut();
  // Stands below the hooks because React needs the same hooks in the same order at every render;
  // returning before useSignOut would change their number once the session arrives.
  if (!me) return null;
  const { name, phone, username } = me.user;
  // Used with || rather than ??, so an empty string shows this text just as null does.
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
          <ProfileRow label={translate("words.name")} value={name || notSet} />
          {!isByPin && (
            <>
              <ProfileRow label={translate("words.phone")} value={formatPhone(phone, notSet)} />
              <ProfileRow label={translate("words.username")} value={username || notSet} muted={!username} />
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
            {translate("common.signOut")}
          </Button>
        </footer>
      </div>
    </div>
  );
}

/** How this person signs in. */
function SecuritySection({ me: { user } }: { me: MeResponse }) {
  // One value for both dialogs, so opening one closes the other. With "email" here, a late
  // close("password") leaves "email" as it is, whereas close("email") sets null.
  const [opened, setOpened] = useState<"password" | "email" | null>(null);
  // The answer to one may come when the other is open.
  const close = (dialog: typeof opened) => () => setOpened((now) => (now === dialog ? null : now));
  const { hasPassword, phone, email } = user;
  // The password dialog is mounted anew at each opening, so state it holds does not survive
  // closing; the email dialog stays mounted and is told through open whether to show.
  return (
    <ProfileSection title={translate("account.security")}>
      <SecurityRow
        label={translate("words.password")}
        value={translate(hasPassword ? "account.passwordSet" : "account.passwordNotSet")}
        muted
        action={translate(hasPassword ? "account.changePassword" : "account.setPassword")}
        guide="account.security.password-btn"
        onAction={() => setOpened("password")}
      />
      <SecurityRow
        label={translate("words.email")}
        value={email || translate("profile.notSet")}
        muted={!email}
        action={translate(email ? "account.changeEmail" : "account.setEmail")}
        guide="account.security.email-btn"
        onAction={() => setOpened("email")}
      />
      {opened === "password" && (
        <PasswordDialog onClose={close("password")} hasPassword={hasPassword} phone={phone} />
      )}
      <EmailDialog open={opened === "email"} onClose={close("email")} currentEmail={email} />
    </ProfileSection>
  );
}

/**
 * The border lines fall between direct children, so a row has to be one; the fragment around the
 * phone and username rows adds no element and does not disturb this.
 */
function ProfileSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section>
      <h2 className="pb-2 text-read font-semibold">{title}</h2>
      <div className="divide-y divide-line-soft border-y border-line">{children}</div>
    </section>
  );
}

interface ProfileRowProps {
  label: string;
  value: string;
  muted?: boolean;
}

function ProfileRow({ label, value, muted = false }: ProfileRowProps) {
  // min-w-0 lets the value shrink below its text width inside the flex row; without it a long name
  // would push past the edge instead of being cut by truncate.
  return (
    <p className="flex items-baseline justify-between gap-4 py-2">
      <span className="text-ink-2">{label}</span>
      <span className={classList("min-w-0 truncate", muted && "text-ink-3")}>{value}</span>
    </p>
  );
}

interface SecurityRowProps extends ProfileRowProps {
  action: string;
  onAction: () => void;
  guide: string;
}

/** Something that can be changed here, and the button that does it. */
function SecurityRow({ label, value, muted = false, action, onAction, guide }: SecurityRowProps) {
  // Here min-w-0 sits on the paragraph, since that is the flex item; the value inside it is a
  // block so that truncate can work on it.
  return (
    <div className="flex items-center justify-between gap-4 py-2">
      <p className="min-w-0">
        <span className="block text-label font-medium text-ink-2">{label}</span>
        <span className={classList("block truncate", muted && "text-ink-3")}>{value}</span>
      </p>
      <Button variant="ghost" onClick={onAction} guide={guide}>
        {action}
      </Button>
    </div>
  );
}
