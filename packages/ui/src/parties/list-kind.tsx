/*
 * Builds the description of a list that customers and suppliers share: its texts, empty state,
 * first sort and leading name column. The section yields the text keys and the guide, while `look`
 * brings the callbacks in which the two lists may differ. `companyColumn` stands apart and gives
 * one more column for a caller to place. Texts are translated when these functions are called, not
 * when a cell is drawn.
 */
import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

/**
 * The least that a row needs for the name cell; `Row` may hold more, which the callbacks of `look`
 * can read.
 */
interface Party {
  name: string;
  phone: string | null;
}

interface PartyLook<Row> {
  /**
   * Where given, it decides the line under the name alone: the row's own `phone` is not used, even
   * if this returns an empty text.
   */
  phone?: (row: Row) => string;
  /** In place of the one that the name has everywhere. */
  colour?: (row: Row) => string;
  /** Beside the name. */
  badge: (row: Row) => ReactNode;
}

/** What the lists of customers and suppliers have in common. */
export const partyListKind = <Row extends Party>(section: PartySection, look: PartyLook<Row>) => ({
  id: section,
  guide: PARTY_LISTS[section].guide,
  title: translate(`${section}.list.title`),
  searchLabel: translate(`${section}.list.searchPlaceholder`),
  loadError: translate(`${section}.list.loadError`),
  offline: translate("common.offlineMode.listLimited"),
  empty: {
    icon: section === "customers" ? "customers" : "supplier",
    title: translate(`${section}.list.empty`),
    hint: translate(`${section}.list.emptyHint`),
    noMatch: translate(`${section}.list.noResults`),
  } as const,
  ticks: { all: translate(`${section}.list.selectAll`) },
  rows: "tall" as const,
  isLong: true,
  actionsWidth: 112,
  nameOf: ({ name }: Row) => name,
  lead: {
    label: translate(PARTY_LISTS[section].nameLabel),
    width: 200,
    sort: "name" as const,
    cell: (row: Row) => (
      <div className="flex items-center gap-2">
        <Avatar name={row.name} colour={look.colour?.(row)} />
        <div className="min-w-0">
          <div className="flex items-center gap-2">
            <span className="truncate font-medium" title={row.name}>
              {row.name}
            </span>
            {look.badge(row)}
          </div>
          <div className="truncate text-label text-ink-3">{look.phone ? look.phone(row) : row.phone}</div>
        </div>
      </div>
    ),
  },
  columnChoice: { subtitle: translate(`${section}.list.columnsSub`) },
  first: { sort: "name", order: "asc" } as const,
});

/** For which business a party stands, with its GST number. */
export const companyColumn = (label: string) => ({
  label,
  width: 140,
  // Passes the name on as it is, null included; the dash is put in by the cell.
  title: ({ companyName }: { companyName: string | null }) => companyName,
  // `||` gives the dash for an empty name as well as for null. The GSTIN has its own test, so a
  // party without a company can show the dash with its number below.
  cell: ({ companyName, gstin }: { companyName: string | null; gstin: string | null }) => (
    <>
      <div className="truncate text-ink-2">{companyName || "-"}</div>
      {gstin && <div className="truncate text-label text-ink-3">{gstin}</div>}
    </>
  ),
});
