import { useRef } from "react";
import type { LoyaltyMember } from "#shared/settings/loyalty.ts";
import type { useLoyaltyMembers } from "#ui/data/loyalty.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { useSearchOnOpening } from "#ui/kit/list/search-on-opening.ts";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { formatCellDate } from "#ui/lib/date-format.ts";
import { formatCount } from "#ui/lib/money-format.ts";
import { type TierCount, TierStar } from "./tiers.tsx";

interface LoyaltyMembersTableProps {
  members: ReturnType<typeof useLoyaltyMembers>;
  search: string;
  onSearch: (text: string) => void;
  /** Empty for all. */
  tierId: string;
  onTier: (tierId: string) => void;
  tiers: readonly TierCount[];
  /** By a search or a tier. */
  isNarrowed: boolean;
}

export function LoyaltyMembersTable(props: LoyaltyMembersTableProps) {
  const { members, search, onSearch, tierId, onTier, tiers, isNarrowed } = props;
  const rows = members.data?.rows ?? [];
  const placeRef = useRef<HTMLElement>(null);
  useSearchOnOpening(placeRef);
  return (
    <section ref={placeRef} className="min-w-0 flex-1">
      <div className="flex h-10.5 items-center gap-3 border-b border-line px-4">
        <h3 className="text-read font-semibold">{translate("loyalty.members.title")}</h3>
        <SegmentedControl
          size="sm"
          className="self-center"
          ariaLabel={translate("customers.list.colTier")}
          value={tierId}
          onChange={onTier}
          options={[
            { value: "", label: translate("words.all") },
            ...tiers.map((tier) => ({ value: tier.tierId, label: tier.tierName })),
          ]}
        />
        <span className="flex-1" />
        <ListSearchBox
          value={search}
          onChange={onSearch}
          label={translate("loyalty.members.search")}
          placeholder={translate("loyalty.members.search")}
          guide="loyalty.loyalty-dashboard.member-search"
        />
      </div>
      <Answered isCurrent={members.isCurrent}>
        <Table className="table-fixed [--row-height:2.75rem]">
          <TableHead>
            <tr>
              <TableHeadCell>{translate("loyalty.members.member")}</TableHeadCell>
              <TableHeadCell className="w-[18%]">{translate("customers.list.colTier")}</TableHeadCell>
              <TableHeadCell align="right" className="w-[14%]">
                {translate("loyalty.members.points")}
              </TableHeadCell>
              <TableHeadCell align="right" className="w-[18%]">
                {translate("loyalty.members.lifetimeEarned")}
              </TableHeadCell>
              <TableHeadCell align="right" className="w-[16%]">
                {translate("loyalty.members.lastActivity")}
              </TableHeadCell>
            </tr>
          </TableHead>
          <TableBody>
            {members.isPending && <TableSkeletonRows cols={5} />}
            {rows.map((member) => (
              <MemberRow key={member.customerId} member={member} />
            ))}
          </TableBody>
        </Table>
      </Answered>
      {!members.data && members.isError && <LoadFailed error={members.error} refetch={members.refetch} />}
      {members.data && rows.length === 0 && (
        <p className="px-4 py-6 text-ink-3">
          {translate(isNarrowed ? "loyalty.members.noMatch" : "loyalty.members.empty")}
        </p>
      )}
    </section>
  );
}

function MemberRow({ member }: { member: LoyaltyMember }) {
  const { customerName, tierName, tierColour, points, lifetimeEarned, lastActivityAt } = member;
  return (
    <TableRow>
      <TableCell>
        <div className="flex items-center gap-2">
          <Avatar name={customerName} />
          <span className="truncate font-medium" title={customerName}>
            {customerName}
          </span>
        </div>
      </TableCell>
      <TableCell>
        {tierName && (
          <div className="flex items-center gap-1.5">
            <TierStar colour={tierColour} />
            <span className="truncate">{tierName}</span>
          </div>
        )}
      </TableCell>
      <TableCell align="right" className="font-medium">
        {formatCount(points)}
      </TableCell>
      <TableCell align="right" className="text-ink-2">
        {formatCount(lifetimeEarned)}
      </TableCell>
      <TableCell align="right" className="text-ink-2">
        {formatCellDate(lastActivityAt)}
      </TableCell>
    </TableRow>
  );
}
