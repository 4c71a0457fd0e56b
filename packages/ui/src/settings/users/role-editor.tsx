/*
 * Lays out the roles as a list beside the pane of the one being edited, with the actions above
 * both. Nothing is drawn but the pending rows until both the roles and the permission catalog can
 * be shown. All parts work on the same RoleDraftEditor: the list selects through it, the pane
 * changes its draft, and the actions create, save or discard. The components here hold no state of
 * their own.
 */
import type { MouseEvent } from "react";
import type { RoleResponse } from "#shared/staff/team.ts";
import { missingOf } from "#ui/data/reads.ts";
import { usePermissionCatalog, type useTeamRoles } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { RolePane } from "./role-pane.tsx";
import { memberCountText } from "./roles.ts";
import type { RoleDraftEditor } from "./use-role-draft.ts";

interface RoleEditorProps {
  editor: RoleDraftEditor;
  roles: readonly RoleResponse[];
  /**
   * The query behind roles, needed here only to tell whether it is still missing.
   */
  read: ReturnType<typeof useTeamRoles>;
  canManage: boolean;
}

/** Every role of the shop, and what it may do. */
export function RoleEditor({ editor, roles, read, canManage }: RoleEditorProps) {
  const catalog = usePermissionCatalog(true);
  const missing = missingOf([read, catalog]);
  // Past this point both reads have answered as far as missingOf can tell, so neither the list nor
  // the pane needs a waiting state.
  if (missing) return <RowsPending {...missing} />;
  return (
    <>
      <div className="flex h-10.5 flex-none items-center gap-2 border-b border-line px-4">
        <p className="flex-1 text-ink-2">{translate("settings.users.roles.intro")}</p>
        {canManage && <RoleActions editor={editor} />}
      </div>
      <div className="flex min-h-0 flex-1">
        <RoleList editor={editor} roles={roles} />
        <RolePane editor={editor} catalog={catalog.data ?? []} canManage={canManage} />
      </div>
    </>
  );
}

/**
 * Offers Create while nothing is changed, and Discard and Save once the draft is dirty. Create
 * goes by the click count of the event: a key press gives 0 and a first click 1, which pass, while
 * the second click of a pair gives 2 and is ignored.
 */
function RoleActions({ editor }: { editor: RoleDraftEditor }) {
  // Stays above the early return, since a hook must run on every render. The condition keeps the
  // shortcut from saving an unchanged draft or saving twice at once.
  useShortcut("save", editor.save, { enabled: editor.dirty && !editor.saving });
  if (!editor.dirty) {
    // It takes the place of Save, where the second press of a double click then lands.
    const create = (event: MouseEvent) => event.detail < 2 && editor.create();
    return (
      <Button onClick={create} guide="settings.users.create-role-btn">
        {translate("settings.users.roles.create")}
      </Button>
    );
  }
  return (
    <>
      <Button variant="ghost" onClick={editor.discard} guide="settings.users.discard-role-btn">
        {translate("common.discard")}
      </Button>
      <Button
        loading={editor.saving}
        title={shortcutLabel("save")}
        onClick={editor.save}
        guide="settings.users.save-role-btn"
      >
        {translate("common.save")}
      </Button>
    </>
  );
}

function RoleList({ editor, roles }: Pick<RoleEditorProps, "editor" | "roles">) {
  const { draft, selected } = editor;
  // A draft with a null id is a new role that is not among roles yet, so the list has to add an
  // entry for it.
  const composed = draft?.id === null ? draft : null;
  // Leaves out a group without roles, except the custom one while a new role is composed: a shop's
  // first own role then gets its heading at once. The new entry comes last and follows the name as
  // it is typed.
  const group = (label: string, members: readonly RoleResponse[], isCustom: boolean) =>
    (members.length > 0 || (isCustom && composed)) && (
      <section className="pb-3">
        <h3 className="px-4 py-1 text-label font-medium text-ink-2">{label}</h3>
        {members.map((role) => (
          <RoleListEntry
            key={role.id}
            name={role.name}
            count={role.memberCount}
            isCurrent={role.id === selected?.id}
            onSelect={() => editor.select(role)}
          />
        ))}
        {isCustom && composed && (
          <RoleListEntry
            name={composed.name || translate("settings.users.roles.untitled")}
            count={0}
            isCurrent
          />
        )}
      </section>
    );
  return (
    <nav
      aria-label={translate("settings.users.tab_roles")}
      className="w-55 flex-none overflow-y-auto border-r border-line py-3"
    >
      {group(
        translate("settings.users.roles.groupDefault"),
        roles.filter((role) => role.isSystem),
        false,
      )}
      {group(
        translate("settings.users.roles.groupCustom"),
        roles.filter((role) => !role.isSystem),
        true,
      )}
    </nav>
  );
}

interface RoleListEntryProps {
  name: string;
  count: number;
  isCurrent: boolean;
  /**
   * Left out for the role being composed, which is already the current one.
   */
  onSelect?: () => void;
}

const RoleListEntry = ({ name, count, isCurrent, onSelect }: RoleListEntryProps) => (
  <PlainButton
    aria-current={isCurrent || undefined}
    className={classList(
      "flex h-8 w-full items-center gap-2 border-l-3 px-3 text-left",
      isCurrent ? "border-accent bg-accent-soft font-medium" : "border-transparent hover:bg-hover",
    )}
    onClick={onSelect}
  >
    <span className="min-w-0 flex-1 truncate">{name}</span>
    <span className="text-label font-normal text-ink-3">{memberCountText(count)}</span>
  </PlainButton>
);
