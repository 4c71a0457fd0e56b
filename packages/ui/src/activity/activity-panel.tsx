import type { ActivityEntityType } from "#shared/accounting/activity-log.ts";
import { useActivity } from "#ui/data/activity.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { ActivityList } from "./activity-list.tsx";
import { activityEntryView } from "./entry.ts";

interface ActivityPanelProps {
  entityType: ActivityEntityType;
  entityId: string | null;
}

/** Who changed a record, what and when, and the money that moved for it. */
export function ActivityPanel({ entityType, entityId }: ActivityPanelProps) {
  const { data, isPending } = useActivity(entityType, entityId);
  if (isPending) {
    return (
      <div className="flex justify-center p-8">
        <Spinner />
      </div>
    );
  }
  if (!data) return <p className="p-4 text-danger-ink">{translate("common.activity.loadError")}</p>;
  if (data.entries.length === 0) {
    return (
      <div className="p-4">
        <p className="font-semibold">{translate("common.activity.empty")}</p>
        <p className="text-ink-2">{translate("common.activity.emptyHint")}</p>
      </div>
    );
  }
  const customerId = entityType === "customer" ? entityId : null;
  return (
    <div className="min-h-0 overflow-y-auto p-4">
      <ActivityList entries={data.entries.map((entry) => activityEntryView(entry, customerId))} />
      {data.truncated && (
        <p className="text-label text-ink-3">
          {fillPlaceholders(translate("common.activity.truncated"), { n: data.entries.length })}
        </p>
      )}
    </div>
  );
}
