/*
 * Lists the people who can sign in at this counter and hands the chosen one to onSelect. People
 * without a PIN are listed too, but are passed over when the row that takes the focus is picked.
 * The spinner, the note about an empty list and the rows depend on the query, while the notice
 * about being offline depends only on the days passed in. The link for finding a server sits in
 * the empty note or at the foot of the list, never in both.
 */
import { Link } from "react-router";
import type { CounterUser } from "#shared/staff/local-session.ts";
import { FindServerLink } from "#ui/app/gates/find-server.tsx";
import { StrangerNote } from "#ui/app/gates/stranger-note.tsx";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { AUTH_PATHS } from "#ui/paths/session.ts";
import { useCounterUsers } from "#ui/session/counter-queries.ts";
import { leftScreen } from "#ui/session/left-screen.ts";
import { StaffRow } from "./staff-row.tsx";

interface StaffListProps {
  /**
   * Null shows no notice, 0 says that the list is out of date, and any other number is shown as
   * the days left to connect.
   */
  daysUntilCutoff: number | null;
  onSelect: (user: CounterUser) => void;
}

export function StaffList({ daysUntilCutoff, onSelect }: StaffListProps) {
  // The empty default also stands in while the data loads, so isLoading has to tell "not yet" from
  // "nobody".
  const { data: users = [], isLoading } = useCounterUsers();
  // StaffRow disables a row without a PIN here, and a disabled button cannot take the focus. With
  // Asha (no PIN), Ravi and Meena, the focus goes to Meena if she left last, but to Ravi if Asha
  // did. If nobody has a PIN, no row takes it. The filter keeps the same objects, which lets the
  // rows be compared with ===.
  const withPin = users.filter(({ hasPin }) => hasPin);
  // Whoever left last is most likely back.
  const expected = withPin.find(({ id }) => id === leftScreen()?.userId) ?? withPin[0];
  return (
    <AuthColumn heading="auth.counterSignIn.staffTitle" text={translate("auth.counterSignIn.staffSubtitle")}>
      <StrangerNote />
      <OfflineCutoffNotice days={daysUntilCutoff} />
      {isLoading && <Spinner className="self-center" />}
      {!isLoading && users.length === 0 && (
        <div className="rounded-(--radius) border border-line p-3">
          <p className="font-medium">{translate("auth.counterSignIn.emptyTitle")}</p>
          <p className="text-ink-2">{translate("auth.counterSignIn.emptyBody")}</p>
          <FindServerLink />
        </div>
      )}
      {users.length > 0 && (
        <ul className="flex max-h-67 flex-col overflow-y-auto rounded-(--radius) border border-line">
          {users.map((user) => (
            <li key={user.id} className="border-line border-t first:border-t-0">
              <StaffRow user={user} takesFocus={user === expected} onSelect={() => onSelect(user)} />
            </li>
          ))}
        </ul>
      )}
      <p className="text-label text-ink-3">
        {translate("auth.counterSignIn.forgotten")} {translate("auth.counterSignIn.notListed")}
      </p>
      <Link to={AUTH_PATHS.login} className="self-start text-accent-ink underline-offset-2 hover:underline">
        {translate("auth.login.withPassword")}
      </Link>
      {users.length > 0 && <FindServerLink />}
    </AuthColumn>
  );
}

/** A staff list of more than a week is trusted no longer. */
export function OfflineCutoffNotice({ days }: { days: number | null }) {
  // Compared with null and not just tested for being falsy, because 0 has a message of its own.
  if (days === null) return null;
  // A count of 1 reads "1 day" and 3 reads "3 days"; as a status, the notice is announced without
  // taking the focus.
  return (
    <p role="status" className="flex gap-2 rounded-(--radius) bg-warning-soft px-3 py-2 text-warning-ink">
      <Icon name="wifiOff" className="mt-0.5" />
      {days === 0 ? (
        translate("auth.counterSignIn.staleBody")
      ) : (
        <span>
          <strong className="font-semibold">{translate("auth.counterSignIn.offlineBadge")}</strong>{" "}
          {translate("auth.counterSignIn.offlineBilling")}{" "}
          {translate("auth.counterSignIn.offlineConnectBefore")}{" "}
          <strong className="font-semibold">{`${days} ${days === 1 ? "day" : "days"}`}</strong>{" "}
          {translate("auth.counterSignIn.offlineConnectAfter")}
        </span>
      )}
    </p>
  );
}
