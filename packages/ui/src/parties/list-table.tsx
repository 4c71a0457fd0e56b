/*
 * Lays out the table around rows that the caller has already made. Sort and ticks come from
 * `controls`, so the head works on the state that the rest of the list uses. Below the head,
 * `list` and the number of loaded parties decide what is seen: skeleton rows while pending, a
 * notice when loading failed with nothing to show, `empty` when it ended with nobody, and
 * otherwise the rows.
 */
import type { ReactNode } from "react";
import { BranchHeadCell } from "#ui/frame/branch-column.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import {
  Table,
  TableBody,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { TickAllBox } from "#ui/kit/list/ticks.tsx";
import type { PartyListControls } from "./list-controls.ts";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

interface PartyTableProps {
  section: PartySection;
  controls: PartyListControls;
  list: {
    /**
     * The skeleton is drawn ahead of `children`, not in place of them, so rows passed while this
     * is set appear below it.
     */
    isPending: boolean;
    isError: boolean;
    error: unknown;
    refetch: () => unknown;
  };
  /** Those that are loaded. */
  parties: readonly { id: string }[];
  /** Whose profile is open. */
  openedId: string | undefined;
  /**
   * Has to agree with the rows, which draw their own branch cell. The skeleton counts by it too:
   * tick, name and actions make 3 columns, the branch a fourth, so 5 `heads` give 9 with it and 8
   * without.
   */
  hasBranchColumn: boolean;
  /** The heads of the columns between the name and the actions. */
  heads: readonly ReactNode[];
  /** In place of rows. */
  empty: ReactNode;
  /** The rows. */
  children: ReactNode;
}

/** The table of customers or suppliers, in whatever state its rows are. */
export function PartyTable(props: PartyTableProps) {
  // `parties` has to list the same parties, in the same order, as `children`: tick-all works on
  // it, and the opened row is found by its index in it. The third one gives 2; nobody open, or one
  // not loaded yet, gives -1.
  const { section, controls, list, parties, openedId, hasBranchColumn, heads, empty, children } = props;
  const { guide, nameLabel } = PARTY_LISTS[section];
  // An error replaces the rows only where there are none: if 50 are loaded and a later request
  // fails, they stay. It is also tested before `empty`, so that a failed load does not read as a
  // list without parties.
  const hasFailed = list.isError && parties.length === 0;
  return (
    <TableScroll>
      <Table rows="tall" className="table-fixed" {...guideId(`${guide}.table`)}>
        <TableHead>
          <tr>
            <TableHeadCell className="w-11">
              <TickAllBox
                ticks={controls.ticks}
                rows={parties}
                aria-label={translate(`${section}.list.selectAll`)}
                className="align-middle"
                disabled={parties.length === 0}
              />
            </TableHeadCell>
            <SortableHeader
              label={translate(nameLabel)}
              field="name"
              sort={controls.sort}
              order={controls.order}
              onSort={controls.turn}
            />
            {hasBranchColumn && <BranchHeadCell />}
            {heads}
            <TableHeadCell className="w-28" />
          </tr>
        </TableHead>
        <TableBody upTo={parties.findIndex(({ id }) => id === openedId)}>
          {list.isPending && <TableSkeletonRows cols={heads.length + (hasBranchColumn ? 4 : 3)} />}
          {children}
        </TableBody>
      </Table>
      {hasFailed ? (
        <LoadFailed
          error={list.error}
          title={translate(`${section}.list.loadError`)}
          refetch={() => void list.refetch()}
        />
      ) : (
        !list.isPending && parties.length === 0 && empty
      )}
    </TableScroll>
  );
}
