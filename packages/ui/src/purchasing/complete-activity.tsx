import { ActivityList } from "#ui/activity/activity-list.tsx";
import type { TimelineEntry } from "#ui/activity/entry.ts";
import { guideId } from "#ui/guides/registry.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";

interface CompleteActivityProps {
  /** What the entries are made of. */
  readings: readonly { isLoading: boolean; isError: boolean; error: unknown; refetch: () => unknown }[];
  entries: () => readonly TimelineEntry[];
  guide: string;
}

/** What happened to a document, once all of it has been read: a gap would look like a fact. */
export function CompleteActivity({ readings, entries, guide }: CompleteActivityProps) {
  const failed = readings.find(({ isError }) => isError);
  return (
    <div {...guideId(guide)}>
      {failed ? (
        <LoadFailed error={failed.error} refetch={failed.refetch} />
      ) : readings.some(({ isLoading }) => isLoading) ? (
        <Spinner size="sm" />
      ) : (
        <ActivityList entries={entries()} />
      )}
    </div>
  );
}
