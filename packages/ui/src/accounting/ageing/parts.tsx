import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListFilterBar, ListFooter, ListPane } from "#ui/kit/list/bars.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { TableCell } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { avatarColor } from "#ui/lib/avatar.ts";

export const AgeingPartyCell = ({ name, sub }: { name: string; sub: string }) => (
  <TableCell title={name}>
    <span className="flex items-center gap-3">
      <Avatar name={name} colour={avatarColor(name)} />
      <span className="min-w-0">
        <span className="block truncate font-medium">{name}</span>
        <span className="block truncate text-label text-ink-3">{sub}</span>
      </span>
    </span>
  </TableCell>
);

interface AgeingRowActionProps {
  label: string;
  title: string;
  /** Shown, but does nothing. */
  inert: boolean;
  onClick: () => void;
  guide: string;
}

export const AgeingRowAction = ({ label, title, inert, onClick, guide }: AgeingRowActionProps) => (
  <TableCell align="right">
    <Button
      type="button"
      variant="ghost"
      size="sm"
      title={title}
      aria-disabled={inert || undefined}
      leftIcon={<Icon name="plus" />}
      className={classList(
        "opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:opacity-100",
        inert &&
          "cursor-not-allowed group-focus-within:opacity-40! group-hover:opacity-40! [@media(hover:none)]:opacity-40!",
      )}
      onClick={(event) => {
        event.stopPropagation();
        if (!inert) onClick();
      }}
      {...guideId(guide)}
    >
      {label}
    </Button>
  </TableCell>
);

/** The customers who owe the shop, or the suppliers it owes: their texts and guides go by the same names. */
type AgeingBook = "ar" | "ap";

interface AgeingFilterBarProps {
  book: AgeingBook;
  search: string;
  onSearch: (search: string) => void;
  /** Tells the order of the list, which cannot be changed. */
  order: string;
  /** What can be done with the list. */
  children: ReactNode;
}

export function AgeingFilterBar({ book, search, onSearch, order, children }: AgeingFilterBarProps) {
  const searchLabel = translate(`accounting.${book}.searchPlaceholder`);
  return (
    <ListFilterBar>
      <ListSearchBox
        value={search}
        onChange={onSearch}
        label={searchLabel}
        placeholder={searchLabel}
        guide={`accounting.${book}.search`}
      />
      <span className="flex-1" />
      <Button
        type="button"
        variant="subtle"
        aria-disabled="true"
        className="cursor-default hover:bg-transparent!"
        leftIcon={<Icon name="sortBars" />}
        {...guideId(`accounting.${book}.sort`)}
      >
        {order}
      </Button>
      {children}
    </ListFilterBar>
  );
}

interface AgeingTableProps {
  book: AgeingBook;
  list: { isPending: boolean; isCurrent: boolean; isError: boolean; error: unknown; refetch: () => unknown };
  heads: ReactNode;
  columns: number;
  /** How many rows are shown. */
  shown: number;
  /** "12 customers": all that there are. Nothing while nobody knows. */
  parties: string | undefined;
  /** A search or a band leaves some of them out. */
  isNarrowed: boolean;
  children: ReactNode;
}

/** Who owes or is owed, in whatever state the list is. */
export function AgeingTable(props: AgeingTableProps) {
  const { book, list, heads, columns, shown, parties, isNarrowed, children } = props;
  return (
    <ListPane>
      <Answered isCurrent={list.isCurrent}>
        <TableFrame
          whole={false}
          list={list}
          heads={heads}
          columns={columns}
          isEmpty={shown === 0}
          loadError={translate(`accounting.${book}.loadError`)}
          empty={
            <ListNotice
              icon={isNarrowed ? "search" : "check"}
              title={translate(isNarrowed ? "common.noMatches" : `accounting.${book}.empty`)}
            />
          }
        >
          {children}
        </TableFrame>
      </Answered>
      <ListFooter {...guideId(`accounting.${book}.footer`)}>
        {parties &&
          `${translate(`accounting.${book}.showing`)} ${shown} ${translate(`accounting.${book}.of`)} ${parties}`}
        <span className="ml-auto flex items-center gap-1.5 text-ink-3">
          <Icon name="infoCircle" />
          {translate(`accounting.${book}.footerNote`)}
        </span>
      </ListFooter>
    </ListPane>
  );
}
