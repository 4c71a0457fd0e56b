import { type ComponentProps, type ReactNode, useState } from "react";
import type { Answer } from "#ui/data/last-answer.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListFilterBar, ListFooter, ListPane } from "#ui/kit/list/bars.tsx";
import { ColumnFrame } from "#ui/kit/list/column-frame.tsx";
import type { Column } from "#ui/kit/list/columns.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { PartyPaymentDialog } from "../payments/payment-target-dialog.tsx";
import type { PaymentTarget } from "../payments/pick-lists.tsx";
import { BandStrip } from "./band-strip.tsx";
import { payablePartyCountLabel, receivablePartyCountLabel } from "./texts.ts";
import type { useAgeingFilter } from "./use-ageing-filter.ts";

/** The customers who owe the shop, and the suppliers it owes: their other texts and guides go by the same names. */
const BOOKS = {
  ar: {
    party: "customer",
    partyCount: receivablePartyCountLabel,
    owes: "accounting.ar.customerOwesYou",
    owe: "accounting.ar.customersOweYou",
    total: "accounting.ar.totalOutstanding",
    across: "accounting.ar.acrossCustomers",
    order: "accounting.ar.sortOldest",
    record: "accounting.ar.recordReceipt",
    recordGuide: "accounting.ar.record-receipt",
  },
  ap: {
    party: "supplier",
    partyCount: payablePartyCountLabel,
    owes: "accounting.ap.supplierToPay",
    owe: "accounting.ap.suppliersToPay",
    total: "accounting.ap.totalPayable",
    across: "accounting.ap.acrossSuppliers",
    order: "accounting.ap.sortDueDate",
    record: "accounting.ap.recordPayment",
    recordGuide: "accounting.ap.record-payment",
  },
} as const;

interface AgeingScreenProps<Band extends string, Row> {
  book: keyof typeof BOOKS;
  bands: readonly { band: Band; label: TextKey; sub: TextKey | null; colour: string; guide: string }[];
  narrowing: ReturnType<typeof useAgeingFilter<Band>>;
  list: Answer<
    unknown,
    {
      aging: Record<Band, { amount: string; partyCount: number }> & { total: string };
      rows: readonly Row[];
    }
  >;
  /** All who owe or are owed. */
  parties: number | undefined;
  canRecord: boolean;
  /** What else can be done with the list. */
  tools?: ReactNode;
  /** The argument asks for the money of a party. */
  columns: (onRecord: (target: PaymentTarget) => void) => readonly Column<Row>[];
  keyOf: (row: Row) => string;
  rowProps: ComponentProps<typeof ColumnFrame<Row>>["rowProps"];
}

/** Who owes or is owed, and since when; each band narrows the list to its parties. */
export function AgeingScreen<Band extends string, Row>(props: AgeingScreenProps<Band, Row>) {
  const { book, narrowing, list, parties = 0, columns, keyOf, rowProps } = props;
  const { search, setSearch, band, setBand, isNarrowed } = narrowing;
  const { party, partyCount, ...texts } = BOOKS[book];
  const [target, setTarget] = useState<PaymentTarget | "asked" | null>(null);
  const aging = list.data?.aging;
  const rows = list.data?.rows ?? [];
  usePageHeader({
    title: translate(`accounting.${book}.title`),
    meta: aging && pluralize(parties, translate(texts.owes), translate(texts.owe)),
  });
  return (
    <>
      <BandStrip
        chosen={band}
        onChoose={setBand}
        bands={[
          {
            band: "all",
            label: translate(texts.total),
            amount: aging?.total,
            sub: `${translate(texts.across)} ${partyCount(parties)}`,
            guide: `accounting.${book}.band-total`,
          },
          ...props.bands.map(({ label, sub, ...look }) => ({
            ...look,
            label: translate(label),
            amount: aging?.[look.band].amount,
            sub: sub ? translate(sub) : partyCount(aging?.[look.band].partyCount ?? 0),
          })),
        ]}
      />
      <ListFilterBar>
        <ListSearchBox
          value={search}
          onChange={setSearch}
          label={translate(`accounting.${book}.searchPlaceholder`)}
          guide={`accounting.${book}.search`}
        />
        <span className="flex-1" />
        {/* Tells the order of the list, which cannot be changed. */}
        <Button
          type="button"
          variant="subtle"
          aria-disabled="true"
          className="cursor-default hover:bg-transparent!"
          leftIcon={<Icon name="sortBars" />}
          guide={`accounting.${book}.sort`}
        >
          {translate(texts.order)}
        </Button>
        {props.tools}
        {props.canRecord && (
          <Button
            disabled={rows.length === 0}
            leftIcon={<Icon name="plus" />}
            onClick={() => setTarget("asked")}
            guide={texts.recordGuide}
          >
            {translate(texts.record)}
          </Button>
        )}
      </ListFilterBar>
      <ListPane>
        <Answered isCurrent={list.isCurrent}>
          <ColumnFrame
            whole={false}
            list={list}
            data={rows}
            columns={columns(setTarget)}
            keyOf={keyOf}
            rowProps={rowProps}
            loadError={translate(`accounting.${book}.loadError`)}
            empty={
              <ListNotice
                icon={isNarrowed ? "search" : "check"}
                title={translate(isNarrowed ? "common.noMatches" : `accounting.${book}.empty`)}
              />
            }
          />
        </Answered>
        <ListFooter {...guideId(`accounting.${book}.footer`)}>
          {aging &&
            `${translate(`accounting.${book}.showing`)} ${rows.length} ${translate(`accounting.${book}.of`)} ${partyCount(parties)}`}
          <span className="ml-auto flex items-center gap-1.5 text-ink-3">
            <Icon name="infoCircle" />
            {translate(`accounting.${book}.footerNote`)}
          </span>
        </ListFooter>
      </ListPane>
      <PartyPaymentDialog kind={party} target={target} onTarget={setTarget} />
    </>
  );
}
