/*
 * Loads the trail of one record and shows a loading or error state, a notice that nothing has
 * happened yet, or the timeline. Each raw entry goes through activityEntryView before ActivityList
 * draws it.
 */
import type { ActivityEntityType } from "#shared/accounting/activity-log.ts";
import { useActivity } from "#ui/data/activity.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { ActivityList } from "./activity-list.tsx";
import { activityEntryView } from "./entry.ts";

interface ActivityPanelProps {
  entityType: ActivityEntityType;
  entityId: string | null;
}

/** Who changed a record, what and when, and the money that moved for it. */
export function ActivityPanel({ entityType, entityId }: ActivityPanelProps) {
  const { data, error, refetch } = useActivity(entityType, entityId);
  // The error counts only while there is no data: entries that are at hand stay on screen even if
  // an error comes with them.
  if (!data) {
    return <RowsPending error={error} refetch={refetch} title={translate("common.activity.loadError")} />;
  }
  if (data.entries.length === 0) {
    return (
      <div className="p-4">
        <p className="font-semibold">{translate("common.activity.empty")}</p>
        <p className="text-ink-2">{translate("common.activity.emptyHint")}</p>
      </div>
    );
  }
  // For another type of record entityId is no customer's id, and null makes activityEventLink
  // leave receipts without a link.
  const customerId = entityType === "customer" ? entityId : null;
  return (
    <div className="min-h-0 overflow-y-auto p-4">
      <ActivityList entries={data.entries.map((entry) => activityEntryView(entry, customerId))} />
      {data.truncated && (
        <p className="text-label text-ink-3">
          {translate("common.activity.truncated", { n: data.entries.length })}
        </p>
      )}
    </div>
  );
}
