/*
 * Keeps the unsaved changes to one role apart from the roles passed in, and creates, saves and
 * deletes roles from there. One state object ties together the selected role, the changed draft
 * and the role as it stood at the first change; what is shown is derived from it and the current
 * roles on each render. Selecting and duplicating ask before changes are dropped. A save copes
 * with typing that goes on while the server answers.
 */
import { useState } from "react";
import type { RoleResponse } from "#shared/staff/team.ts";
import { isConflict } from "#ui/api/errors.ts";
import { useCreateRole, useDeleteRole, useSaveRole } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { mayLeaveTyped, useAskedDeparture } from "#ui/kit/record/departure.ts";
import { isSameName } from "#ui/lib/names.ts";
import type { useAttempt } from "../kit/attempt.ts";
import { isRoleChanged, type RoleDraft, roleToDraft } from "./roles.ts";

export type RoleDraftEditor = ReturnType<typeof useRoleDraft>;

/** The role that is looked at, and what was changed in it. */
export function useRoleDraft(roles: readonly RoleResponse[], problem: ReturnType<typeof useAttempt>) {
  const createRole = useCreateRole();
  const saveRole = useSaveRole();
  const deleteRole = useDeleteRole();
  const [state, setState] = useState<{
    selectedId: string | null;
    changed: RoleDraft | null;
    /** The role in which the first change was made: others may change it meanwhile. */
    before: RoleResponse | null;
  }>({ selectedId: null, changed: null, before: null });
  const [nameError, setNameError] = useState<string | null>(null);
  const [justSaved, setJustSaved] = useState(false);

  // Without a draft this compares undefined with null and is false; only a draft whose id is null
  // is a new role.
  const isNew = state.changed?.id === null;
  // An id that is not in the list, such as null at the start, falls back to the first role; an
  // empty list gives null.
  const selected = isNew ? null : (roles.find(({ id }) => id === state.selectedId) ?? roles[0] ?? null);
  // A draft counts only while its own role is the one shown.
  const own = state.changed && (isNew || state.changed.id === selected?.id) ? state.changed : null;
  const draft = own ?? (selected && roleToDraft(selected));
  // Follows the current role until the first change, then stays at the role that change was made
  // in.
  const before = own ? state.before : selected;
  const dirty = own !== null && isRoleChanged(own, before);
  useAskedDeparture(dirty);

  function show(selectedId: string | null, changed: RoleDraft | null = null) {
    setNameError(null);
    setJustSaved(false);
    setState({ selectedId, changed, before: null });
  }
  const compose = (role: Omit<RoleDraft, "id">) => show(null, { ...role, id: null });
  /** What was changed in a role is gone once another one is shown. */
  const goOn = async (to: () => void) => {
    if (!dirty || (await mayLeaveTyped())) to();
  };

  async function save() {
    if (!draft) return;
    problem.forget();
    const name = draft.name.trim();
    // An unanswered try may have made the role by now: the save then finds it.
    const isOwnTry = draft.id === null && createRole.isError;
    // The role itself is left out by id, so keeping its name is no clash.
    const isTaken = !isOwnTry && roles.some((role) => role.id !== draft.id && isSameName(role.name, name));
    const wrong = name === "" ? "nameRequired" : isTaken ? "nameTaken" : null;
    setNameError(wrong && translate(`settings.users.roles.${wrong}`));
    if (wrong) return;
    const description = draft.description.trim();
    const { id: savedId, permissionKeys } = draft;
    // A new role leaves out an empty description; an existing one sends it, so that it can be
    // cleared.
    const write = () =>
      savedId === null
        ? createRole.mutateAsync({
            name,
            ...(description && { description }),
            permissionKeys: [...permissionKeys],
          })
        : saveRole.mutateAsync({ role: { id: savedId, name, description, permissionKeys }, before });
    await problem.attempt(async () => {
      try {
        const saved = await write();
        const { id } = saved;
        // The updater sees the latest state, while state is still that of the render in which save
        // was called. The same draft object in both means nothing was typed since, so the draft is
        // dropped. If another role is shown by now, it is left alone.
        setState((now) => {
          if (now.changed === state.changed) return { selectedId: id, changed: null, before: null };
          if (now.changed?.id !== savedId) return now;
          // Changed while the server answered: that is still to be saved.
          const sent = { ...saved, name, description, permissionKeys: [...permissionKeys] };
          // If "Cashier" was sent and "Cashier 2" typed meanwhile, the draft keeps "Cashier 2",
          // takes the saved id and is compared with "Cashier". The next save then updates the role
          // instead of creating another.
          return { selectedId: id, changed: { ...now.changed, id }, before: sent };
        });
        setJustSaved(true);
      } catch (error) {
        // Somebody else has taken the name meanwhile.
        if (!isConflict(error)) throw error;
        setNameError(error.message);
      }
    });
  }

  return {
    selected,
    draft,
    dirty,
    nameError,
    justSaved: justSaved && !dirty,
    saving: createRole.isPending || saveRole.isPending || deleteRole.isPending,
    select: (role: RoleResponse) => role.id === selected?.id || void goOn(() => show(role.id)),
    create: () =>
      compose({ name: translate("settings.users.roles.newName"), description: "", permissionKeys: [] }),
    duplicate() {
      if (!selected) return;
      const name = `${selected.name} ${translate("settings.users.roles.copySuffix")}`;
      void goOn(() => compose({ ...roleToDraft(selected), name }));
    },
    change(changes: Partial<Omit<RoleDraft, "id">>) {
      if (!draft) return;
      if (changes.name !== undefined) setNameError(null);
      setJustSaved(false);
      // The first change copies the whole draft, id included, and fixes before along with it.
      setState({ ...state, changed: { ...draft, ...changes }, before });
    },
    discard() {
      problem.forget();
      show(state.selectedId);
    },
    save,
    // A failed delete rejects to the caller before show runs, so the selection stays. After a
    // success the first role is shown.
    async remove() {
      if (!selected) return;
      await deleteRole.mutateAsync(selected.id);
      show(null);
    },
  };
}
