/*
 * Connects archiving, restoring and deleting a party with the API of its section and with the
 * shared confirmation. The hook returns all that the confirmation offers, and adds `actionsOf`,
 * which fits the same acts to a profile opened over the list. One right, the section's edit
 * permission, governs them all, deletion included.
 */
import { api } from "#ui/api/endpoints.ts";
import { useWrite } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type Ticks, untick } from "#ui/kit/list/ticks.tsx";
import { useRecordStatusConfirm } from "#ui/kit/record/record-status.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import type { ProfileActions } from "./profile-actions.tsx";
import type { PartyKindName } from "./sections.ts";

type Status = "active" | "inactive";

interface OpenProfile<Party> {
  opened: Party | null;
  /**
   * Turns an act on a party into a handler without arguments, the shape that ProfileActions asks
   * for.
   */
  leaveFor: (act: (party: Party) => void) => () => void;
}

/** Archives, brings back and deletes the parties of a list, for those who may edit them. */
export function usePartyStatus<Party extends { id: string; name: string; status: Status }>(
  section: PartyKindName,
  { kind, ticks }: { kind: { guide: string }; ticks: Ticks },
) {
  const canEdit = usePermission(`${section}.edit`);
  const update = useWrite<{ id: string; status: Status }>(({ id, status }) =>
    api[section].update(id, { status }),
  );
  const remove = useWrite((id: string) => api[section].delete(id));
  const confirm = useRecordStatusConfirm<Party>({
    noun: translate(`${section}.record`),
    canArchive: canEdit,
    onSetStatus: ({ id }, status) => update.mutateAsync({ id, status }),
    onDelete: canEdit
      ? async ({ id }) => {
          // The order matters: a failed deletion throws here and the row stays ticked. After a
          // successful one the id must leave the ticks, or a bulk edit would still carry it.
          await remove.mutateAsync(id);
          untick(ticks, id);
        }
      : undefined,
    guidePrefix: kind.guide,
  });
  return {
    ...confirm,
    canEdit,
    /** For the profile that stands over the list. */
    actionsOf: ({ opened, leaveFor }: OpenProfile<Party>, edit: (id: string) => void): ProfileActions =>
      canEdit && opened
        ? {
            onEdit: () => edit(opened.id),
            onArchive: leaveFor(confirm.toggleArchive),
            onDelete: leaveFor(confirm.remove),
          }
        : {},
  };
}
