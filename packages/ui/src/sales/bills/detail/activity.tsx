import { ActivityList } from "#ui/activity/activity-list.tsx";
import { billTimeline } from "./timeline.ts";
import type { ShownBill } from "./use-bill-detail.ts";

const UNKNOWN = { otherCredit: "0.00" };

/** What has settled a bill besides its payments is known with its returns. */
export const BillActivity = ({ shown }: { shown: ShownBill }) => (
  <ActivityList
    entries={billTimeline({ ...shown, settlement: shown.returnsUnread ? UNKNOWN : shown.settlement })}
  />
);
