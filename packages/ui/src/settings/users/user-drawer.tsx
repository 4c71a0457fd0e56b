/*
 * Holds what is typed about one person and sends it as an invitation or as a member update. Only
 * changed fields are state; the form is rebuilt on each render by laying them over what the
 * person, roles and branches give. Saving and the status button share run, which locks the buttons
 * during the write and closes the drawer after a success. Removing somebody takes another path,
 * through a confirmation that does its own write.
 */
import { useRef, useState } from "react";
import type { Branch } from "#shared/commerce/branches.ts";
import type { RoleResponse, TeamMember } from "#shared/staff/team.ts";
import { api } from "#ui/api/endpoints.ts";
import { useInviteUser, useUpdateTeamMember } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { formatPhone } from "#ui/kit/fields/phone.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { DrawerFrame } from "#ui/kit/overlay/drawer-frame.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { turned } from "#ui/kit/record/changes.ts";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useAttempt } from "../kit/attempt.ts";
import { SetPasswordModal } from "./set-password-modal.tsx";
import {
  type InviteErrors,
  invitationFrom,
  memberUpdateFrom,
  type StaffForm,
  userFormFrom,
  validateInvite,
} from "./staff-form.ts";
import { UserDrawerFields } from "./user-drawer-fields.tsx";

/** Whoever invites passes it on. */
const INVITED_READ_MS = 12_000;

/**
 * Each value is also part of the text key for the drawer's title.
 */
export type UserDrawerMode = "view" | "edit" | "invite";

/**
 * The mode decides on validation and the member decides which write is made, so "invite" has to
 * come with a null member and the other modes with a person.
 */
interface UserDrawerProps {
  mode: UserDrawerMode;
  /** None while inviting. */
  member: TeamMember | null;
  roles: readonly RoleResponse[];
  branches: readonly Branch[];
  onClose: () => void;
}

/** One person: to look at, to change or to invite. */
export function UserDrawer({ mode, member, roles, branches, onClose }: UserDrawerProps) {
  // Roles and branches may arrive after the first letters are typed.
  const [changes, setChanges] = useState<Partial<StaffForm>>({});
  // Changes are spread last, so a field the user has touched keeps its value when roles or
  // branches arrive later, even if that value is empty or null.
  const form = { ...userFormFrom(member, roles, branches), ...changes };
  // Filled by save and cleared field by field as the user goes on typing.
  const [errors, setErrors] = useState<InviteErrors>({});
  const invite = useInviteUser();
  const update = useUpdateTeamMember();
  const { failure, attempt } = useAttempt();
  // Covers writes from MemberActions too. These use an update hook of their own, whose pending
  // state is not visible here.
  const [isBusy, setIsBusy] = useState(false);
  const fieldsRef = useRef<HTMLDivElement>(null);
  const toast = useToast();

  /** One change at a time; the drawer closes when it is made. */
  async function run(write: () => Promise<unknown>) {
    setIsBusy(true);
    // Without a success the drawer stays open with all that was typed, and the failure is shown
    // below the fields.
    const isDone = await attempt(write);
    setIsBusy(false);
    if (isDone) onClose();
  }

  async function sendInvite() {
    const invitation = invitationFrom(form);
    // A rejected invitation leaves here, so the toast is raised only for one that went through.
    await invite.mutateAsync(invitation);
    // Taken from the invitation, not from the form, so the message names what was really sent.
    const { name, phone } = invitation;
    const message = translate("settings.users.drawer.invited", { name, phone: formatPhone(phone) });
    toast({ tone: "success", message, duration: INVITED_READ_MS });
  }

  async function save() {
    // Only an invitation is checked, as name, phone and email are read-only for an existing
    // person. The empty result also clears earlier errors.
    const found = mode === "invite" ? validateInvite(form) : {};
    setErrors(found);
    if (Object.keys(found).length > 0) return;
    // The update is made from changes and not from the whole form, so values the form merely
    // filled in are not passed on as edits.
    await run(() =>
      member ? update.mutateAsync({ id: member.id, input: memberUpdateFrom(changes, member) }) : sendInvite(),
    );
  }
  // Off while a write runs, as the disabled button does not stop the keyboard from starting a
  // second one.
  useShortcut("save", save, { enabled: mode !== "view" && !isBusy, ownerRef: fieldsRef });

  return (
    <DrawerFrame title={translate(`settings.users.drawer.${mode}Title`)} onClose={onClose}>
      <div ref={fieldsRef} className="flex min-h-0 flex-1 flex-col gap-3 overflow-y-auto p-4">
        <UserDrawerFields
          mode={mode}
          member={member}
          form={form}
          errors={errors}
          roles={roles}
          branches={branches}
          onChange={(changed) => {
            setChanges({ ...changes, ...changed });
            // Touching a field clears its error and leaves the others. Typing a name gives
            // [["name", undefined]], which overwrites errors.name. The key stays behind, but save
            // counts the keys of its fresh result only.
            const settled = Object.keys(changed).map((field) => [field, undefined]);
            setErrors({ ...errors, ...Object.fromEntries(settled) });
          }}
        />
        <ErrorLine error={failure} />
      </div>
      {mode !== "view" && (
        <footer className="flex min-h-13 flex-none items-center gap-2 border-t border-line px-4">
          {member && (
            <MemberActions
              member={member}
              typed={memberUpdateFrom(changes, member)}
              isBusy={isBusy}
              run={run}
              onClose={onClose}
            />
          )}
          <span className="flex-1" />
          <Button variant="ghost" onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            data-enter-submit=""
            title={shortcutLabel("save")}
            loading={invite.isPending || update.isPending}
            disabled={isBusy}
            onClick={save}
            guide="settings.users.drawer-save"
          >
            {translate(member ? "common.save" : "settings.users.drawer.sendInvite")}
          </Button>
        </footer>
      )}
    </DrawerFrame>
  );
}

interface MemberActionsProps {
  member: TeamMember;
  /** What else was changed in the drawer, which closes with the action. */
  typed: ReturnType<typeof memberUpdateFrom>;
  isBusy: boolean;
  /**
   * The drawer's own run, so an action here locks the save button too and closes the drawer when
   * it succeeds.
   */
  run: (write: () => Promise<unknown>) => Promise<void>;
  /**
   * For removal, which does not go through run and has to close the drawer itself.
   */
  onClose: () => void;
}

/** What is done to a person as a whole. */
function MemberActions({ member, typed, isBusy, run, onClose }: MemberActionsProps) {
  const isInvitation = member.kind === "invitation";
  const hasPhoneSignIn = useEditionCapability("phoneAuth");
  const canManage = usePermission("users.manage");
  // Taking back an invitation needs the right to invite, not the right to remove members.
  const canRemove = usePermission(isInvitation ? "users.invite" : "users.remove");
  const update = useUpdateTeamMember();
  const [setsPassword, setSetsPassword] = useState(false);
  const isInactive = member.status === "inactive";
  // Picks the title and body texts of the confirmation.
  const action = isInvitation ? "revoke" : "remove";
  const removeLabel = translate(isInvitation ? "settings.users.drawer.revokeInvite" : "common.remove");
  // Whatever else was typed is not sent along. If the deed is not done, the drawer stays open.
  const askRemove = async () => {
    const isDone = await askDeed({
      title: translate(`settings.users.drawer.${action}Title`),
      text: translate(`settings.users.drawer.${action}Body`, { name: member.name }),
      confirmLabel: removeLabel,
      run: () => (isInvitation ? api.users.revokeInvite : api.users.remove)(member.id),
      moves: "settings",
      guide: "settings.users.confirm-remove-btn",
    });
    if (isDone) onClose();
  };

  // The status button sends the typed changes as well, since they would be lost when the drawer
  // closes. What turned gives is spread last and so wins over a status picked in the form. Setting
  // a password is offered only without phone sign-in, to those who may manage users, and not for
  // an invitation.
  return (
    <>
      {!hasPhoneSignIn && canManage && !isInvitation && (
        <Button
          variant="ghost"
          disabled={isBusy}
          onClick={() => setSetsPassword(true)}
          guide="settings.users.set-password-btn"
        >
          {translate("settings.users.local.setPassword")}
        </Button>
      )}
      {!isInvitation && (
        <Button
          variant="ghost"
          disabled={isBusy}
          onClick={() =>
            run(() =>
              update.mutateAsync({
                id: member.id,
                input: { ...typed, ...turned(member, { status: isInactive ? "active" : "inactive" }) },
              }),
            )
          }
          guide="settings.users.deactivate-btn"
        >
          {translate(isInactive ? "settings.users.drawer.activate" : "settings.users.drawer.deactivate")}
        </Button>
      )}
      {canRemove && (
        <Button
          variant="danger"
          disabled={isBusy}
          onClick={() => void askRemove()}
          guide="settings.users.remove-btn"
        >
          {removeLabel}
        </Button>
      )}
      {setsPassword && <SetPasswordModal member={member} onClose={() => setSetsPassword(false)} />}
    </>
  );
}
