import { ActivityList } from "#ui/activity/activity-list.tsx";
import { billTimeline } from "./timeline.ts";
import type { ShownBill } from "./use-bill-detail.ts";

export const BillActivity = ({ shown }: { shown: ShownBill }) => (
  <ActivityList entries={billTimeline(shown)} />
);
