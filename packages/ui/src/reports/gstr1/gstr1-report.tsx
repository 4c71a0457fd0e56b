/*
 * Shows one month's return, a section at a time, with filters above and tabs over the table. All
 * choices go into a single read, whose answer supplies the headline figures, the tab counts and
 * the rows. The rows are made into one table that both the screen and the export use. The section
 * in view is the one picked by hand or, without a pick, one found from the counts. Choosing
 * another period, registration or series drops the pick, so the finding takes over again.
 */
import { useState } from "react";
import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import { GSTR1_SECTIONS, type Gstr1Response, type Gstr1Section } from "#shared/reports/gstr1.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { GstCoverageNote, GstReconciliationNotice } from "#ui/accounting/gst/notices.tsx";
import { GstPeriodPicker, GstRegistrationPicker } from "#ui/accounting/gst/picker.tsx";
import { api } from "#ui/api/endpoints.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { useSought } from "#ui/kit/list/list-state.ts";
import { financialYearOfMonth, formatGstMonth, previousGstMonth } from "#ui/lib/gst-months.ts";
import { formatRupees, sumAmountsExact } from "#ui/lib/money-format.ts";
import { InvoiceSeriesSelect, ReportSearchBox } from "../frame/controls.tsx";
import { gstHeading, useNarrowedDetails } from "../frame/headings.ts";
import { figure, ReportFigures } from "../frame/kpi-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { ReportBody, TableCard } from "../frame/table-card.tsx";
import { Gstr1PartialNotice, Gstr1StateNotice } from "../table/gst-notices.tsx";
import { gstr1Export, gstr1Table, sectionCount, sectionWithRecords } from "./columns.ts";
import { Gstr1SectionTable } from "./section-table.tsx";

/** The outward supplies of a month, in the sections of the return. */
export function Gstr1Report() {
  // Null means that nobody has picked a tab, which leaves the choice to found.
  const [picked, pick] = useLeftState<Gstr1Section | null>("gstr1.section", null);
  // A first guess, needed because the read must name a section before any counts are known.
  const [found, setFound] = useState<Gstr1Section>("b2b");
  // One that nobody chose moves on with the months: a counter may stand open for weeks.
  const [chosenPeriod, setPeriod] = useLeftState<string | null>("gstr1.period", null);
  const period = chosenPeriod ?? previousGstMonth();
  const [registrationId, setRegistrationId] = useLeftState<string | null>("gstr1.registration", null);
  const [series, setSeries] = useLeftState<string | null>("gstr1.series", null);
  const [search, setSearch] = useLeftState("gstr1.search", "");
  // The search box shows search, while the read is asked with sought.
  const sought = useSought(search);
  const section = picked ?? found;
  // The section is part of the question, so another tab means another read.
  const read = useReadAnswer(api.reports.gstr1, {
    section,
    period,
    search: sought,
    registrationId,
    invoiceSeries: series,
  });
  // The heading and the export details are made from answered, not from the filters, so they
  // describe the answer in view even while a new choice is being read.
  const { data, answered, isCurrent } = read;
  const narrowedDetails = useNarrowedDetails();
  const counts = data?.summary.sections;
  // Counts that answer an earlier question are passed over, since they could move the section by
  // the records of another month. With current counts of 2 in cdnr and 1 in hsn, "b2b" gives way
  // to "cdnr".
  const withRecords = counts && isCurrent ? sectionWithRecords(found, counts) : found;
  // Sets state while rendering, so React renders again at once with the new section. The
  // comparison keeps this from looping: a section that has records is returned unchanged. While a
  // tab is picked, found stays as it is.
  if (!picked && withRecords !== found) setFound(withRecords);

  // Without a registration in the answer the state tax is called SGST.
  const stateTax = data?.registration && isUnionTerritory(data.registration) ? "UTGST" : "SGST";
  // Null before there is an answer, and also for the section that is not computed.
  const table = data ? gstr1Table(data.data, stateTax) : null;
  const title = translate("reports.gst.title");
  const subtitle = gstHeading(formatGstMonth(answered.period), data?.summary);
  /** Another return opens where it has records. */
  const anew =
    <Value,>(change: (value: Value) => void) =>
    (value: Value) => {
      // Dropping the pick does not reset found: if the new return has records in that section, it
      // stays there. The search is not wrapped in this, so typing keeps the picked tab.
      change(value);
      pick(null);
    };
  // It opens on the month that is to be declared, in which a new shop has sold nothing yet.
  const thisMonth = businessToday().slice(0, 7);
  // Offered once the answer shows no records at all and the period lies before this month. Months
  // written year first compare correctly as text: "2025-03" < "2025-04". Taking the offer fixes
  // the period, which then no longer moves on with the months.
  const wayOn = data?.summary.recordCount === 0 && period < thisMonth && (
    <Button variant="ghost" onClick={() => anew(setPeriod)(thisMonth)}>
      {translate("reports.gst.showMonth", { month: formatGstMonth(thisMonth) })}
    </Button>
  );
  // The export gets its file as a function, so its cells are laid out only when asked for, and
  // gets none while the table is missing or empty. The frame also holds it back until the answer
  // is current, so the period and section in a name such as gstr1-2025-04-b2b fit the rows. The
  // body ignores the answer handed to it, because the table was already built from the same data.
  return (
    <ReportFrame
      title={title}
      subtitle={subtitle}
      file={
        table &&
        table.rows.length > 0 &&
        (() => ({
          fileBase: `gstr1-${period}-${section}`,
          title: `${title} · ${translate(`reports.gst.tab.${section}`)}`,
          details: [subtitle, ...narrowedDetails(answered)],
          table: gstr1Export(table),
        }))
      }
      controls={
        <>
          <ReportSearchBox
            value={search}
            onChange={setSearch}
            label={translate("reports.gst.searchPlaceholder")}
            guide="reports.gst.search"
          />
          <GstPeriodPicker
            kind="month"
            period={period}
            onChange={anew(setPeriod)}
            guide="reports.gst.period"
          />
          <span className="px-2 text-label text-ink-3" {...guideId("reports.gst.fy")}>
            {translate("reports.gst.fy")}{" "}
            <b className="font-medium text-ink">{financialYearOfMonth(period)}</b>
          </span>
          <GstRegistrationPicker
            registration={data?.registration}
            registrations={data?.registrations}
            onPick={anew(setRegistrationId)}
          />
          <InvoiceSeriesSelect value={series} onChange={anew(setSeries)} guide="reports.gst.series" />
        </>
      }
      summary={
        <>
          <GstCoverageNote report="gstr1" />
          <Gstr1StateNotice registration={data?.registration} />
          <Gstr1PartialNotice registration={data?.registration} />
          <GstReconciliationNotice rows={data?.reconciliation} />
          <Gstr1Figures summary={data?.summary} stateTax={stateTax} />
        </>
      }
      isCurrent={isCurrent}
      guide="reports.gst"
    >
      <TableCard
        caption={<SectionTabs shown={section} counts={counts} onPick={pick} />}
        guide="reports.gst.table"
      >
        <ReportBody read={read}>
          {() => (
            <Gstr1SectionTable
              table={table}
              isNarrowed={narrowedDetails(answered).length > 0}
              wayOn={wayOn}
            />
          )}
        </ReportBody>
      </TableCard>
    </ReportFrame>
  );
}

/**
 * The counts are undefined until the first answer; the tabs stand there without numbers until
 * then.
 */
interface SectionTabsProps {
  shown: Gstr1Section;
  counts: Gstr1Response["summary"]["sections"] | undefined;
  onPick: (section: Gstr1Section) => void;
}

/**
 * Once counts are known, a section missing from them shows 0. A click picks the tab directly,
 * without the wrapper that drops the pick, so the choice holds even for a section with no records.
 */
const SectionTabs = ({ shown, counts, onPick }: SectionTabsProps) => (
  <div className="flex flex-none flex-wrap border-b border-line px-4">
    {GSTR1_SECTIONS.map((section) => (
      <PlainButton
        key={section}
        aria-pressed={section === shown}
        className="tab-pill mr-3! h-8 text-label last:mr-0! aria-pressed:border-b-accent aria-pressed:font-medium aria-pressed:text-ink"
        onClick={() => onPick(section)}
        guide="reports.gst.tab"
      >
        {translate(`reports.gst.tab.${section}`)}
        <span className="font-normal text-ink-3">{counts && sectionCount(counts, section)}</span>
      </PlainButton>
    ))}
  </div>
);

interface Gstr1FiguresProps {
  summary: Gstr1Response["summary"] | undefined;
  stateTax: string;
}

/**
 * Takes its amounts from the summary, not from the totals of the section in view, so they need not
 * match the foot of the table.
 */
function Gstr1Figures({ summary, stateTax }: Gstr1FiguresProps) {
  // Stays undefined before an answer, and each figure must cope with that. CGST and state tax
  // share one figure, added exactly from their texts: 2.50 and 2.50 make 5.00, with both parts in
  // the caption.
  const totals = summary?.totals;
  return (
    <ReportFigures
      figures={{
        "kpi-taxable": [
          translate("reports.gst.totalTaxable"),
          figure(totals?.taxableValue),
          { caption: summary && `${summary.recordCount} ${translate("reports.gst.recordsLower")}` },
        ],
        "kpi-cgst": [
          `CGST + ${stateTax}`,
          figure(totals && sumAmountsExact(totals.cgst, totals.sgst)),
          {
            caption: totals && `CGST ${formatRupees(totals.cgst)} · ${stateTax} ${formatRupees(totals.sgst)}`,
          },
        ],
        "kpi-igst": ["IGST", figure(totals?.igst)],
        "kpi-tax": [translate("reports.gst.totalTax"), figure(totals?.totalTax)],
      }}
      main="kpi-tax"
      guide="reports.gst"
    />
  );
}
