import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { ListFooter, ListPane } from "#ui/kit/list/bars.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { avatarColor } from "#ui/lib/avatar.ts";
import { PartyAvatar } from "#ui/parties/avatar.tsx";

export const AgeingPartyCell = ({ name, sub }: { name: string; sub: string }) => (
  <TableCell title={name}>
    <span className="flex items-center gap-3">
      <PartyAvatar name={name} colour={avatarColor(name)} />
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
        inert && "cursor-not-allowed group-focus-within:opacity-40! group-hover:opacity-40!",
      )}
      onClick={(event) => {
        if (inert) return;
        event.stopPropagation();
        onClick();
      }}
      {...guideId(guide)}
    >
      {label}
    </Button>
  </TableCell>
);

/** A tool of the bar that tells something, and cannot be used. */
export const InertTool = ({ icon, label, guide }: InertToolProps) => (
  <Button
    type="button"
    variant="subtle"
    aria-disabled="true"
    className="cursor-default hover:bg-transparent!"
    leftIcon={<Icon name={icon} />}
    {...guideId(guide)}
  >
    {label}
  </Button>
);

interface InertToolProps {
  icon: IconName;
  label: string;
  guide: string;
}

interface AgeingTableProps {
  list: { isPending: boolean; isError: boolean; refetch: () => unknown };
  isEmpty: boolean;
  heads: ReactNode;
  columns: number;
  loadError: string;
  empty: string;
  /** How many parties are shown. */
  count: string;
  note: string;
  guide: string;
  children: ReactNode;
}

/** Who owes or is owed, in whatever state the list is. */
export function AgeingTable(props: AgeingTableProps) {
  const { list, isEmpty, heads, columns, loadError, empty, count, note, guide, children } = props;
  return (
    <ListPane>
      <TableScroll>
        <Table rows="tall" className="table-fixed [--row-height:3.375rem]!">
          <TableHead>
            <tr>{heads}</tr>
          </TableHead>
          <TableBody>
            {list.isPending && <TableSkeletonRows cols={columns} />}
            {children}
          </TableBody>
        </Table>
        {isEmpty && list.isError && (
          <ListNotice failed title={loadError}>
            <Button type="button" variant="ghost" onClick={() => void list.refetch()}>
              {translate("common.retry")}
            </Button>
          </ListNotice>
        )}
        {isEmpty && !list.isError && !list.isPending && <ListNotice icon="check" title={empty} />}
      </TableScroll>
      <ListFooter {...guideId(guide)}>
        {count}
        <span className="ml-auto flex items-center gap-1.5 text-ink-3">
          <Icon name="infoCircle" />
          {note}
        </span>
      </ListFooter>
    </ListPane>
  );
}
