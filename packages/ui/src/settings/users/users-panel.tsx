/*
 * Builds the users page from three tabs: the team, the roles and the sign-in rules. The panel
 * reads the roles and holds the role draft and the latest failure itself, then hands them down,
 * because tab contents are unmounted when the tab changes. Without the right to view users, a
 * notice takes the place of all three. The people tab keeps its own state for whichever drawer or
 * dialog is open.
 */
import { useState } from "react";
import type { RoleResponse, TeamMember } from "#shared/staff/team.ts";
import { useBranches } from "#ui/data/branches.ts";
import { useTeamRoles } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useAttempt } from "../kit/attempt.ts";
import { SettingsError, SettingsNotice } from "../kit/notice.tsx";
import { SettingsTabs, TitledPanelFrame } from "../kit/panel.tsx";
import { SavedMark } from "../kit/saved.tsx";
import { textOptions } from "../kit/texts.ts";
import { AddLocalStaffModal } from "./add-local-staff-modal.tsx";
import { LoginSettings } from "./login-settings.tsx";
import { RoleEditor } from "./role-editor.tsx";
import { compareRoles } from "./roles.ts";
import { useRoleDraft } from "./use-role-draft.ts";
import { UserDrawer, type UserDrawerMode } from "./user-drawer.tsx";
import { UserList } from "./user-list.tsx";

/**
 * The order here is the order handed to the tab strip. Each entry also completes a text key, so
 * "people" needs settings.users.tab_people.
 */
const USERS_PANEL_TABS = ["people", "roles", "login"] as const;
type UsersPanelTab = (typeof USERS_PANEL_TABS)[number];

/** Who works in the shop, what each role may do, and how people sign in. */
export function UsersPanel() {
  const [tab, setTab] = useState<UsersPanelTab>("people");
  const canView = usePermission("users.view");
  const canManageRoles = usePermission("roles.manage");
  const roles = useTeamRoles(canView);
  // toSorted returns a copy, so the array held by the query stays untouched. Until the roles
  // arrive, the list is empty.
  const sorted = (roles.data ?? []).toSorted(compareRoles);
  // One failure slot serves the role draft and the sign-in settings, and is shown below either
  // tab.
  const problem = useAttempt();
  // Called here rather than in RoleEditor so that the draft's state outlives a visit to another
  // tab.
  const editor = useRoleDraft(sorted, problem);
  const title = translate("settings.nav.users");

  return (
    <TitledPanelFrame title={title} actions={tab === "roles" && editor.justSaved && <SavedMark />}>
      <SettingsTabs
        tabs={textOptions(USERS_PANEL_TABS, "settings.users.tab_")}
        active={tab}
        onChange={(next) => {
          // Forgetting comes with the switch because the slot is shared: a failed role save would
          // otherwise appear under the sign-in settings.
          problem.forget();
          setTab(next);
        }}
        guide="settings.users"
      />
      {!canView && <SettingsNotice title={title} note={translate("settings.users.denied")} />}
      {canView && tab === "people" && <People roles={sorted} />}
      {canView && tab === "roles" && (
        <RoleEditor editor={editor} roles={sorted} read={roles} canManage={canManageRoles} />
      )}
      {canView && tab === "login" && <LoginSettings attempt={problem.attempt} />}
      {tab !== "people" && problem.failure && (
        <div className="flex-none border-t border-line px-4 py-2">
          <SettingsError>{problem.failure}</SettingsError>
        </div>
      )}
    </TitledPanelFrame>
  );
}

/**
 * Lists the team and opens what is asked for. Editions with phone sign-in invite through the
 * drawer; the others add staff in a separate dialog.
 */
function People({ roles }: { roles: readonly RoleResponse[] }) {
  const hasPhoneSignIn = useEditionCapability("phoneAuth");
  // Null means closed. An open drawer with a null member is an invitation, since nobody exists yet
  // to show.
  const [drawer, setDrawer] = useState<{ mode: UserDrawerMode; member: TeamMember | null } | null>(null);
  // Without its own closed branch a person would seem to have all of them.
  const branches = (useBranches().data?.branches ?? []).filter(
    ({ id, isActive }) => isActive || id === drawer?.member?.branchId,
  );
  const [isAdding, setIsAdding] = useState(false);

  return (
    <>
      <UserList
        roles={roles}
        inviteLabel={translate(hasPhoneSignIn ? "settings.users.invite" : "settings.users.local.add")}
        onInvite={() => (hasPhoneSignIn ? setDrawer({ mode: "invite", member: null }) : setIsAdding(true))}
        onOpen={(member, mode) => setDrawer({ member, mode })}
      />
      {drawer && <UserDrawer {...drawer} roles={roles} branches={branches} onClose={() => setDrawer(null)} />}
      {isAdding && <AddLocalStaffModal roles={roles} onClose={() => setIsAdding(false)} />}
    </>
  );
}
