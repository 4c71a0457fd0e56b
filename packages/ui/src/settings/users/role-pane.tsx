/*
 * Shows the role in the editor's draft: its head with name and actions, then one section for each
 * permission module. No edit is kept here; names and switches go to editor.change and come back as
 * a new draft. Rights are settled at the top in RolePane and passed down as canEdit and disabled.
 * The only local state is whether the notice about a blocked deletion is open.
 */
import { useState } from "react";
import { type PermissionCatalogEntry, type RoleResponse, UpdateRoleSchema } from "#shared/staff/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { focusAnew } from "#ui/kit/fields/focus-first.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { SettingsError } from "../kit/notice.tsx";
import {
  explanationOf,
  memberCountText,
  type PermissionGroup,
  permissionGroups,
  roleDeleteBlockedText,
  withKeys,
} from "./roles.ts";
import type { RoleDraftEditor } from "./use-role-draft.ts";

interface RolePaneProps {
  editor: RoleDraftEditor;
  catalog: readonly PermissionCatalogEntry[];
  canManage: boolean;
}

/** One role and everything that it may do. */
export function RolePane({ editor, catalog, canManage }: RolePaneProps) {
  const { draft, selected } = editor;
  if (!draft) return null;
  // A built-in role is read-only even for those who manage roles. Without a selected role isSystem
  // is undefined, so canManage alone decides and a new draft can be edited.
  const canEdit = canManage && !selected?.isSystem;
  return (
    <div className="min-w-0 flex-1 overflow-y-auto px-4 pb-8">
      <div className="max-w-180">
        <RoleHead editor={editor} canManage={canManage} canEdit={canEdit} />
        {permissionGroups(catalog).map((group) => (
          <PermissionGroupSection
            key={group.module}
            group={group}
            granted={draft.permissionKeys}
            disabled={!canEdit}
            onSwitch={(keys, on) =>
              editor.change({ permissionKeys: withKeys(draft.permissionKeys, keys, on) })
            }
          />
        ))}
      </div>
    </div>
  );
}

interface RoleHeadProps {
  editor: RoleDraftEditor;
  canManage: boolean;
  /**
   * Narrower than canManage: it is false for a built-in role, which can still be duplicated.
   */
  canEdit: boolean;
}

/**
 * The name is an input or a heading depending on canEdit, and a new draft takes the focus there.
 * Duplicate and Delete need a selected role, so a draft without one shows neither. A name error
 * takes the place of the description.
 */
function RoleHead({ editor, canManage, canEdit }: RoleHeadProps) {
  const { draft, selected, nameError } = editor;
  // Set when Delete is pressed on a role that is still held or has open invitations; the notice
  // then appears in place of the question.
  const [isBlocked, setBlocked] = useState(false);
  const isBuiltIn = selected?.isSystem ?? false;
  // Reached only when roleDeleteBlockedText gives null, that is with no members and no pending
  // invitations. A role with 0 members and 2 invitations opens the notice and never gets here.
  const askDelete = () =>
    askDeed({
      title: translate("settings.users.roles.deleteTitle"),
      text: translate("settings.users.roles.deleteBody"),
      run: editor.remove,
      moves: "nothing",
      guide: "settings.users.confirm-delete-role-btn",
    });
  return (
    <header className="flex flex-col gap-1 py-4">
      <div className="flex items-center gap-2">
        {canEdit ? (
          <div className="w-70">
            <TextInput
              ref={draft?.id === null ? focusAnew : undefined}
              value={draft?.name ?? ""}
              maxLength={textLimit(UpdateRoleSchema, "name")}
              aria-label={translate("settings.users.roles.name")}
              invalid={nameError !== null}
              onChange={(event) => editor.change({ name: event.target.value })}
              guide="settings.users.role-name"
            />
          </div>
        ) : (
          <h2 className="text-title font-semibold">{selected?.name || "-"}</h2>
        )}
        <ToneBadge>
          {translate(isBuiltIn ? "settings.users.roles.builtIn" : "settings.users.roles.custom")}
        </ToneBadge>
        {selected && <span className="text-label text-ink-3">{memberCountText(selected.memberCount)}</span>}
        <span className="flex-1" />
        {canManage && selected && (
          <Button variant="ghost" onClick={editor.duplicate}>
            {translate("common.rowDuplicate")}
          </Button>
        )}
        {canManage && selected && !isBuiltIn && (
          <Button
            variant="danger"
            disabled={editor.saving}
            onClick={() => (roleDeleteBlockedText(selected) ? setBlocked(true) : void askDelete())}
            guide="settings.users.delete-role-btn"
          >
            {translate("common.delete")}
          </Button>
        )}
      </div>
      {nameError ? (
        <SettingsError>{nameError}</SettingsError>
      ) : (
        draft?.description && <p className="text-ink-2">{draft.description}</p>
      )}
      {isBuiltIn && <p className="text-label text-ink-3">{translate("settings.users.roles.lockNote")}</p>}
      {isBlocked && selected && <BlockedDeletion role={selected} onClose={() => setBlocked(false)} />}
    </header>
  );
}

const BlockedDeletion = ({ role, onClose }: { role: RoleResponse; onClose: () => void }) => (
  <Modal
    size="form"
    title={translate("settings.users.roles.deleteBlockedTitle")}
    onClose={onClose}
    footer={<Button onClick={onClose}>{translate("common.close")}</Button>}
  >
    <p className="text-read">{roleDeleteBlockedText(role)}</p>
  </Modal>
);

interface PermissionGroupSectionProps {
  group: PermissionGroup;
  /**
   * Every key of the draft, not just those of this group, so the count below has to start from the
   * group's own keys.
   */
  granted: readonly string[];
  disabled: boolean;
  /**
   * Takes one key from a row or all keys of the module from the header. RolePane runs them through
   * withKeys, so switching on can reach into other groups: "estimates.create" also brings
   * "estimates.view", "inventory.view", "customers.view" and "salespersons.view". Switching off
   * removes the named keys alone.
   */
  onSwitch: (keys: readonly string[], on: boolean) => void;
}

function PermissionGroupSection({ group, granted, disabled, onSwitch }: PermissionGroupSectionProps) {
  const keys = group.entries.map(({ key }) => key);
  // Sets the header switch: of 5 keys, 0 granted shows it off, 2 shows it in between and 5 shows
  // it on. permissionGroups makes a group only from modules found in the catalog, so keys is not
  // empty and 0 of 0 cannot pass for on.
  const count = keys.filter((key) => granted.includes(key)).length;
  return (
    <section className="border-t border-line pb-3">
      <header className="flex min-h-10 items-center justify-between">
        <h3 className="text-read font-semibold">{group.label}</h3>
        <ToggleSwitch
          ariaLabel={translate("settings.users.roles.toggleModule", { module: group.label })}
          checked={count === keys.length}
          indeterminate={count > 0 && count < keys.length}
          disabled={disabled}
          onChange={(on) => onSwitch(keys, on)}
        />
      </header>
      {group.entries.map(({ key, description }) => (
        <div key={key} className="flex items-center gap-4 border-t border-line-soft py-2">
          <span className="min-w-0 flex-1">
            <span className="block font-medium">{description}</span>
            <span className="block text-label text-ink-3">{explanationOf(key)}</span>
          </span>
          <ToggleSwitch
            ariaLabel={description}
            checked={granted.includes(key)}
            disabled={disabled}
            onChange={(on) => onSwitch([key], on)}
          />
        </div>
      ))}
    </section>
  );
}
