/*
 * Draws the ageing screen shared by receivables ("ar") and payables ("ap"): a strip of bands, a
 * filter bar, the list of parties and a payment dialog. The caller runs useAgeingFilter, reads the
 * list with the resulting filter and passes both in. Choosing a band or typing in the search box
 * changes that filter state, and the caller's next answer comes back as list. Payments start from
 * the bar or from a row, and both set the one target that the dialog receives.
 */
import { type ComponentProps, type ReactNode, useState } from "react";
import type { Answer } from "#ui/data/last-answer.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListFilterBar, ListFooter, ListPane } from "#ui/kit/list/bars.tsx";
import { ColumnFrame } from "#ui/kit/list/column-frame.tsx";
import type { Column } from "#ui/kit/list/columns.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { useSought } from "#ui/kit/list/list-state.ts";
import { shownText } from "#ui/kit/list/load-more-footer.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { PartyPaymentDialog } from "../payments/payment-target-dialog.tsx";
import type { PaymentTarget } from "../payments/pick-lists.tsx";
import { payablePartyCountLabel, receivablePartyCountLabel } from "./texts.ts";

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

/**
 * Band names the caller's own bands, without "all", which the screen adds itself. Row is left
 * open, as customers and suppliers have different columns.
 */
interface AgeingScreenProps<Band extends string, Row> {
  book: keyof typeof BOOKS;
  /**
   * The guide is just a suffix: "overdue" in book "ar" becomes accounting.ar.band-overdue. A sub
   * text takes the place of the party count under the figure.
   */
  bands: readonly { band: Band; label: TextKey; sub?: TextKey; colour: string; guide: string }[];
  /**
   * The whole result of the hook is passed in. The screen uses everything but filter, which is
   * meant for the caller's request.
   */
  narrowing: ReturnType<typeof useAgeingFilter<Band>>;
  list: Answer<
    unknown,
    {
      /**
       * Once the list is read, each band needs an entry here, even with nothing in it, because its
       * amount is read without a further check.
       */
      aging: Record<Band, { amount: string; partyCount: number }> & { total: string };
      rows: readonly Row[];
    }
  >;
  /** All who owe or are owed. */
  parties: number | undefined;
  /**
   * False removes the button from the bar. Actions on the rows come with columns, so the caller
   * has to hold those back itself.
   */
  canRecord: boolean;
  /** What else can be done with the list. */
  tools?: ReactNode;
  /** The argument asks for the money of a party. */
  columns: (onRecord: (target: PaymentTarget) => void) => readonly Column<Row>[];
  keyOf: (row: Row) => string;
  /**
   * Taken from ColumnFrame itself, so the two types cannot drift apart.
   */
  rowProps: ComponentProps<typeof ColumnFrame<Row>>["rowProps"];
}

/** Who owes or is owed, and since when; each band narrows the list to its parties. */
export function AgeingScreen<Band extends string, Row>(props: AgeingScreenProps<Band, Row>) {
  // parties counts as 0 until it is known. The header, the footer and the strip wait for aging
  // before they show a count, so that 0 does not appear while nothing has been read.
  const { book, narrowing, list, parties = 0, columns, keyOf, rowProps } = props;
  const { search, setSearch, band, setBand, isNarrowed } = narrowing;
  // party goes to the dialog and partyCount is a function; what remains in texts is the text keys
  // and the guide of the record button.
  const { party, partyCount, ...texts } = BOOKS[book];
  // "asked" means that a payment was requested from the bar without a party, so the dialog has to
  // let the user pick one. A PaymentTarget comes from a row and already says whose money it is.
  // Null means that nothing is being recorded.
  const [target, setTarget] = useState<PaymentTarget | "asked" | null>(null);
  // Undefined until the first answer. That state is carried through on purpose: the strip shows
  // "-" instead of an amount, and the header and footer leave their counts out.
  const aging = list.data?.aging;
  // An empty array stands in before the first answer, which also keeps the record button disabled.
  // A search without matches disables it too.
  const rows = list.data?.rows ?? [];
  usePageHeader({
    title: translate(`accounting.${book}.title`),
    meta: aging && pluralize(parties, translate(texts.owes), translate(texts.owe)),
  });
  // The total comes first as band "all" and has no colour, which gives it the sunken ground in the
  // strip. In the other bands, look holds what passes through unchanged: the band and its colour.
  // The empty notice depends on isNarrowed, so a filter without matches reads as "no matches" and
  // not as a book in which nobody owes anything.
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
          ...props.bands.map(({ label, sub, guide, ...look }) => ({
            ...look,
            guide: `accounting.${book}.band-${guide}`,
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
          icon="sortBars"
          guide={`accounting.${book}.sort`}
        >
          {translate(texts.order)}
        </Button>
        {props.tools}
        {props.canRecord && (
          <Button
            disabled={rows.length === 0}
            icon="plus"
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
          {aging && shownText(rows.length, partyCount(parties))}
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

interface AgeingBand<Band extends string> {
  /**
   * Serves as the React key and is compared with chosen, so it must be unique within the strip.
   */
  band: Band;
  label: string;
  /** Unknown until it is read; ₹0.00 would be a claim. */
  amount: string | undefined;
  /**
   * Held back while the amount is unknown; its line keeps its height, so the strip does not jump
   * when the figures arrive.
   */
  sub: string;
  /**
   * Without a colour there is no dot, and the band has a sunken ground unless it is chosen.
   */
  colour?: string;
  guide: string;
}

interface BandStripProps<Band extends string> {
  bands: readonly AgeingBand<Band>[];
  chosen: Band;
  /**
   * Also called for the band that is already chosen, so a second click does not undo the first.
   * The list is widened again through "all".
   */
  onChoose: (band: Band) => void;
}

/** What is owed, by when it is due; each figure narrows the list to its parties. */
const BandStrip = <Band extends string>({ bands, chosen, onChoose }: BandStripProps<Band>) => (
  <div className="flex flex-none border-b border-line">
    {bands.map(({ band, label, amount, sub, colour, guide }) => (
      <PlainButton
        key={band}
        aria-pressed={band === chosen}
        className={classList(
          "min-w-0 flex-1 border-l border-line px-4 py-2 text-left first:border-l-0 focus-visible:-outline-offset-2",
          band === chosen ? "bg-accent-soft shadow-[inset_0_-2px_0_var(--accent)]" : "hover:bg-hover",
          !colour && band !== chosen && "bg-sunken",
        )}
        onClick={() => onChoose(band)}
        guide={guide}
      >
        <span className="flex items-center gap-1.5 text-label text-ink-2">
          {colour && <span className="size-2 flex-none rounded-[2px]" style={{ background: colour }} />}
          <span className="truncate">{label}</span>
        </span>
        <span className="block truncate text-title font-semibold">
          {amount === undefined ? "-" : formatRupees(amount)}
        </span>
        <span className="block min-h-[1lh] truncate text-label text-ink-3">
          {amount !== undefined && sub}
        </span>
      </PlainButton>
    ))}
  </div>
);

/** What a list of parties is narrowed to. */
export function useAgeingFilter<Band extends string>(book: "ar" | "ap") {
  // The book is part of the key, so the two screens do not share their search text or their band.
  const [search, setSearch] = useLeftState(`accounting.${book}.search`, "");
  // "all" is added to the caller's bands and stands for no narrowing by band.
  const [band, setBand] = useLeftState<Band | "all">(`accounting.${book}.band`, "all");
  // The box shows search as typed, while the filter and isNarrowed follow sought, the text that is
  // really searched for.
  const sought = useSought(search);
  // Spreading "" or false adds nothing, so unused keys are absent and not undefined. With "ravi"
  // and "overdue" this is { search: "ravi", band: "overdue" }; with no text and "all" it is {}.
  const filter = { ...(sought && { search: sought }), ...(band !== "all" && { band }) };
  // Follows the same two conditions as filter, so it is true exactly when filter has a key.
  const isNarrowed = sought !== "" || band !== "all";
  return { search, setSearch, band, setBand, filter, isNarrowed };
}
