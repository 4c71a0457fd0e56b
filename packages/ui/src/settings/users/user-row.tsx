/*
 * Draws one team member as a table row and reports back when somebody wants to look closer. The
 * row keeps no state: its buttons and the Enter key call onOpen with the same member object it was
 * given plus a mode, and the parent decides what opens. Viewing is offered on every row, while
 * editing needs canManage.
 */
import { shopTime } from "#shared/rules/business-date.ts";
import type { MemberStatus, TeamMember } from "#shared/staff/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatPhone } from "#ui/kit/fields/phone.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { RowIconButton } from "../kit/table-part.tsx";
import { lastActiveText } from "./team-list.ts";
import type { UserDrawerMode } from "./user-drawer.tsx";

/**
 * Keyed by the whole MemberStatus union, so a status added there fails type checking until it has
 * a colour here. It also needs its own settings.users.status_ text, because the row builds that
 * key from the status.
 */
export const STATUS_DOTS: Readonly<Record<MemberStatus, string>> = {
  active: "var(--success-ink)",
  inactive: "var(--danger-ink)",
  invited: "var(--warning-ink)",
};

/** In a narrow window, or a large one enlarged, the names need its room. */
export const LAST_ACTIVE_ROOM = "@max-[46rem]:hidden";

interface UserRowProps {
  member: TeamMember;
  canManage: boolean;
  onOpen: (member: TeamMember, mode: UserDrawerMode) => void;
}

/**
 * Gaps in the record are filled by rule: the email wins over the phone, and a missing branch reads
 * as all branches when the person has a role but as a dash when there is none.
 */
export function UserRow({ member, canManage, onOpen }: UserRowProps) {
  const { name, email, phone, username, roleName, branchName, status, lastActiveAt } = member;
  const statusText = translate(`settings.users.status_${status}`);
  return (
    <TableRow
      named={name}
      className="group"
      onKeyDown={(event) => {
        // Key events bubble up from the buttons inside the row. Without the target check, Enter on
        // the edit button would also open the same member for viewing.
        if (event.key === "Enter" && event.target === event.currentTarget) onOpen(member, "view");
      }}
    >
      <TableCell>
        <span className="flex items-center gap-3">
          <Avatar name={name} />
          <span className="min-w-0">
            <span className="block truncate font-medium">{name}</span>
            <span className="block truncate text-label text-ink-3">
              {email ?? formatPhone(phone, username ?? "-")}
            </span>
          </span>
        </span>
      </TableCell>
      <TableCell title={roleName ?? undefined}>
        {roleName ? <ToneBadge>{roleName}</ToneBadge> : "-"}
      </TableCell>
      <TableCell>{branchName ?? (roleName ? translate("settings.users.allBranches") : "-")}</TableCell>
      <TableCell className={LAST_ACTIVE_ROOM}>
        {lastActiveAt
          ? lastActiveText(lastActiveAt, shopTime().getTime())
          : translate("settings.users.lastActive.never")}
      </TableCell>
      <TableCell title={statusText}>
        <span className="flex items-center gap-1.5">
          <span className="size-1.5 flex-none rounded-full" style={{ background: STATUS_DOTS[status] }} />
          {statusText}
        </span>
      </TableCell>
      <TableCell>
        <span className="flex justify-end gap-1 opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 group-focus:opacity-100">
          <RowIconButton
            icon="eyeShow"
            label={translate("common.view")}
            onClick={() => onOpen(member, "view")}
          />
          {canManage && (
            <RowIconButton
              icon="edit"
              label={translate("common.edit")}
              onClick={() => onOpen(member, "edit")}
              guide="settings.users.edit-btn"
            />
          )}
        </span>
      </TableCell>
    </TableRow>
  );
}
