/*
 * Loads the product figures of a period and shows one ranking of them at a time. The chosen tab is
 * local state; `offeredRankings` turns it and the loaded data into the options and the tab to
 * show, and `Ranking` draws that tab's rows. Until data is there, a note tells of loading or of
 * the failure.
 */
import { useState } from "react";
import type { ProductsDetail } from "#shared/reports/dashboard-details.ts";
import type { PeriodQuery } from "#shared/reports/periods.ts";
import { isMarginTab, type ProductInsightTab } from "#shared/reports/product-rankings.ts";
import { useDashboardDetail } from "#ui/data/dashboard.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { CardSection, DetailsLink, SectionNote } from "../card-section.tsx";
import { emptyRankingText, offeredRankings, rankedProducts } from "../product-rankings.ts";
import { RankedRow } from "./rows.tsx";

interface ItemPerformanceCardProps {
  query: PeriodQuery;
  prefix: string;
  onOpen: () => void;
}

/** What moves, what sits, and what earns. */
export function ItemPerformanceCard({ query, prefix, onOpen }: ItemPerformanceCardProps) {
  const { data, isError } = useDashboardDetail("products", query);
  const [wanted, setWanted] = useState<ProductInsightTab>("fast");
  // The control and the list both follow `rankings.tab`, not `wanted`, so they cannot disagree.
  // While `data` is missing this is undefined and the control is left out.
  const rankings = data && offeredRankings(data, wanted);
  return (
    <CardSection
      title={translate("analytics.card.item-performance")}
      control={
        rankings && (
          <SegmentedControl
            size="sm"
            ariaLabel={translate("analytics.ranking")}
            value={rankings.tab}
            options={rankings.options}
            onChange={setWanted}
            guide={`${prefix}.perf-ranking`}
          />
        )
      }
      link={<DetailsLink onOpen={onOpen} guide={`${prefix}.card-item-performance`} />}
    >
      {data && rankings ? (
        <Ranking detail={data} tab={rankings.tab} />
      ) : (
        <SectionNote failed={isError}>
          {translate(isError ? "insights.loadError" : "common.loading")}
        </SectionNote>
      )}
    </CardSection>
  );
}

function Ranking({ detail, tab }: { detail: ProductsDetail; tab: ProductInsightTab }) {
  // The order given here is the ranking: places are counted from the index, starting at 1. The
  // four grid columns belong to the list, and each `RankedRow` takes them over as a subgrid, so
  // the figures line up.
  const rows = rankedProducts(detail, tab);
  if (rows.length === 0) return <SectionNote>{emptyRankingText(detail, tab)}</SectionNote>;
  return (
    <>
      <ol className="grid grid-cols-[1rem_minmax(0,1fr)_auto_minmax(4.5rem,auto)] gap-x-2">
        {rows.map(({ itemId, name, note, value }, index) => (
          <RankedRow key={itemId} place={index + 1} name={name} note={note}>
            {value}
          </RankedRow>
        ))}
      </ol>
      {isMarginTab(tab) && (
        <p className="pt-1 text-label text-ink-3">{translate("analytics.perf.gstNote")}</p>
      )}
    </>
  );
}
