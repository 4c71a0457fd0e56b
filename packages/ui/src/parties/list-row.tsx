import type { ReactNode } from "react";
import { BranchCell } from "#ui/frame/branch-column.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { PartyAvatar } from "./avatar.tsx";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

interface PartyRowProps {
  section: PartySection;
  name: string;
  phone: string | null;
  colour: string;
  /** Beside the name. */
  badge?: ReactNode;
  /** Null when the list has no branch column. */
  branch: string | null;
  /** Its profile is open. */
  isCurrent: boolean;
  isSelected: boolean;
  onSelect: () => void;
  onOpen: () => void;
  /** Appear with the pointer or the focus. */
  actions: ReactNode;
  isOffline?: boolean;
  /** The cells between the name and the actions. */
  children: ReactNode;
}

/** A customer or supplier in a list. */
export function PartyRow(props: PartyRowProps) {
  const { section, name, phone, colour, badge, branch, isCurrent, isSelected, onSelect, onOpen } = props;
  const { actions, isOffline = false, children } = props;
  return (
    <TableRow
      selected={isSelected}
      current={isCurrent}
      className="group cursor-default"
      onClick={onOpen}
      onKeyDown={walkFromRow}
      {...guideId(`${PARTY_LISTS[section].guide}.row`)}
    >
      <TableCell onClick={(event) => event.stopPropagation()}>
        <CheckboxInput aria-label={name} className="align-middle" checked={isSelected} onChange={onSelect} />
      </TableCell>
      <TableCell>
        <div className="flex items-center gap-2">
          <PartyAvatar name={name} colour={colour} />
          <div className="min-w-0">
            <div className="flex items-center gap-2">
              <span className="truncate font-medium" title={name}>
                {name}
              </span>
              {badge}
            </div>
            <div className="truncate text-label text-ink-3">{phone}</div>
          </div>
        </div>
      </TableCell>
      {branch !== null && <BranchCell label={branch} />}
      {children}
      <TableCell align="right" onClick={(event) => event.stopPropagation()}>
        <NeedsConnection active={isOffline}>
          <span className="inline-flex items-center justify-end opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:opacity-100">
            {actions}
          </span>
        </NeedsConnection>
      </TableCell>
    </TableRow>
  );
}
