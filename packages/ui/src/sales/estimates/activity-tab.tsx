/*
 * Turns one estimate into a timeline: its creation, its edits from the activity log and, once
 * billed, its conversion. The tab fetches the edits through a hook; a plain function then merges
 * and sorts the entries for the list.
 */
import type { ActivityEntry } from "#shared/accounting/activity-log.ts";
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import { ActivityList } from "#ui/activity/activity-list.tsx";
import { editEntries } from "#ui/activity/edit-entries.ts";
import { oldestFirst, type TimelineEntry } from "#ui/activity/entry.ts";
import { useActivity } from "#ui/data/activity.ts";
import { translate } from "#ui/i18n/translate.ts";

/** What happened to an estimate, oldest first. `trail` are its edits. */
function estimateTimeline(
  estimate: EstimateDetailResponse,
  trail: readonly ActivityEntry[],
): TimelineEntry[] {
  const { createdByName, createdAt, convertedBillId, updatedAt } = estimate;
  const entries: TimelineEntry[] = [
    { tone: "green", title: translate("estimates.drawer.actCreated"), actor: createdByName, at: createdAt },
    ...editEntries(trail, translate("estimates.drawer.actEdited")),
  ];
  // The entry names no actor, and its time is the estimate's last update.
  if (convertedBillId) {
    entries.push({
      tone: "blue",
      title: translate("estimates.drawer.actConverted"),
      at: updatedAt,
    });
  }
  // Sorting comes last because the entries were gathered by kind, not by time.
  return oldestFirst(entries);
}

/**
 * While the trail is loading, or was not asked for, it is an empty array, so the creation entry
 * shows at once.
 */
export function EstimateActivityTab({ estimate }: { estimate: EstimateDetailResponse }) {
  // Only an edited estimate has a trail of its own.
  const trail = useActivity("estimate", estimate.editCount > 0 ? estimate.id : null).data?.entries ?? [];
  return <ActivityList entries={estimateTimeline(estimate, trail)} />;
}
