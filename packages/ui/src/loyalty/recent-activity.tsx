import type { LoyaltyTransaction } from "#shared/settings/loyalty.ts";
import type { useLoyaltyActivity } from "#ui/data/loyalty.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { loyaltyActivityText, signedPoints } from "./texts.ts";

interface LoyaltyRecentActivityProps {
  activity: ReturnType<typeof useLoyaltyActivity>;
}

export const LoyaltyRecentActivity = ({ activity }: LoyaltyRecentActivityProps) => (
  <section className="w-75 flex-none border-l border-line">
    <h3 className="flex h-10.5 items-center border-b border-line px-4 text-read font-semibold">
      {translate("loyalty.activity.title")}
    </h3>
    {!activity.data && <RowsPending error={activity.error} refetch={activity.refetch} />}
    {activity.data?.length === 0 && (
      <p className="px-4 py-6 text-ink-3">{translate("loyalty.activity.empty")}</p>
    )}
    <ul>
      {activity.data?.map((entry) => (
        <ActivityEntry key={entry.id} entry={entry} />
      ))}
    </ul>
  </section>
);

function ActivityEntry({ entry }: { entry: LoyaltyTransaction }) {
  const isEarned = entry.points > 0;
  const text = loyaltyActivityText(entry);
  return (
    <li className="flex h-11 items-center gap-2 border-b border-line-soft px-4">
      <Icon
        name={isEarned ? "loyIssued" : "loyRedeemed"}
        className={isEarned ? "text-success-ink" : "text-ink-3"}
      />
      <div className="min-w-0 flex-1">
        <div className="truncate font-medium" title={entry.customerName}>
          {entry.customerName}
        </div>
        <div className="truncate text-label text-ink-3" title={text}>
          {text}
        </div>
      </div>
      <span className={classList("font-medium", isEarned && "text-success-ink")}>
        {signedPoints(entry.points)}
      </span>
    </li>
  );
}
