import { translate } from "#ui/i18n/translate.ts";
import { type Ticks, untick } from "#ui/kit/list/ticks.tsx";
import { useRecordStatusConfirm } from "#ui/kit/record/record-status.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

type Status = "active" | "inactive";

interface PartyStatusOptions {
  section: PartySection;
  ticks: Ticks;
  setStatus: { mutateAsync: (change: { id: string; status: Status }) => Promise<unknown> };
  remove: { mutateAsync: (id: string) => Promise<unknown> };
}

/** Archives, brings back and deletes the parties of a list, for those who may edit them. */
export function usePartyStatus<Party extends { id: string; name: string; status: Status }>(
  options: PartyStatusOptions,
) {
  const { section, ticks, setStatus, remove } = options;
  const canEdit = usePermission(`${section}.edit`);
  const confirm = useRecordStatusConfirm<Party>({
    noun: translate(`${section}.record`),
    canArchive: canEdit,
    onSetStatus: ({ id }, status) => setStatus.mutateAsync({ id, status }),
    onDelete: canEdit
      ? async ({ id }) => {
          await remove.mutateAsync(id);
          untick(ticks, id);
        }
      : undefined,
    guidePrefix: PARTY_LISTS[section].guide,
  });
  return { ...confirm, canEdit };
}
