/*
 * Draws one person as a button with avatar, name, role and, where needed, a note at the end.
 * Whether the row is open follows from the PIN or from byPassword, and that one flag settles the
 * disabled state, the colours, the dimmed avatar and the note that explains a closed row. A lock
 * is only shown: a locked row can still be pressed and calls onSelect.
 */
import { shopTime } from "#shared/rules/business-date.ts";
import type { CounterUser } from "#shared/staff/local-session.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { staffInitials } from "#ui/lib/avatar.ts";
import { lockRemainingText } from "#ui/lib/lock-time.ts";

/**
 * Kept outside the component so that the ref stays the same function between renders. React would
 * call an inline one again on each render and pull the focus back to this row. It gets null when
 * the row goes away.
 */
const takeFocus = (row: HTMLButtonElement | null) => row?.focus();

interface StaffRowProps {
  user: CounterUser;
  /** Also without a PIN. */
  byPassword?: boolean;
  /** When the list opens. */
  takesFocus: boolean;
  onSelect: () => void;
}

export function StaffRow({ user, byPassword = false, takesFocus, onSelect }: StaffRowProps) {
  const { name, roleName, hasPin, isPinOff, lockedUntil } = user;
  // Without a PIN the row is closed and says why, by isPinOff; with byPassword the same person's
  // row is open and has no such note.
  const isOpen = hasPin || byPassword;
  // The lock is looked at only for somebody with a PIN, so a row opened by password alone never
  // shows one.
  const lockedFor = hasPin ? lockRemainingText(lockedUntil, shopTime()) : null;
  return (
    <PlainButton
      ref={takesFocus ? takeFocus : undefined}
      disabled={!isOpen}
      className={classList(
        // The list would cut off a focus ring around the row.
        "flex w-full items-center gap-3 rounded-(--radius) px-3 py-2 text-left -outline-offset-2",
        isOpen ? "hover:bg-hover" : "cursor-not-allowed text-ink-off",
      )}
      onClick={onSelect}
      guide="auth.counter-sign-in.staff-row"
    >
      <StaffAvatar name={name} dimmed={!isOpen} />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{name}</span>
        {roleName && (
          <span className={classList("block truncate text-label", isOpen && "text-ink-3")}>{roleName}</span>
        )}
      </span>
      {!isOpen && (
        <span className="text-label">
          {translate(isPinOff ? "auth.counterSignIn.pinOff" : "auth.counterSignIn.noPin")}
        </span>
      )}
      {lockedFor && (
        <span className="text-label text-danger-ink">
          {`${translate("auth.counterSignIn.locked")} · ${lockedFor}`}
        </span>
      )}
    </PlainButton>
  );
}

/**
 * Hidden from screen readers, as the initials would only repeat the name that StaffRow prints
 * beside them.
 */
export function StaffAvatar({ name, dimmed = false }: { name: string; dimmed?: boolean }) {
  return (
    <span
      aria-hidden="true"
      className={classList(
        "flex size-8 flex-none items-center justify-center rounded-(--radius) text-label font-semibold",
        dimmed ? "bg-press text-ink-off" : "bg-accent text-on-accent",
      )}
    >
      {staffInitials(name)}
    </span>
  );
}
