/*
 * Puts together the bar over a list: search, filters and sorting through `ListBar`, then import,
 * export and the choice of columns. One `controls` object goes to both the bar and the export
 * button, so the two work from the same list state. The section supplies the texts, the guide ids
 * and the base of the export's file name. Import and export sit inside `NeedsConnection`; the
 * columns popover stands outside it.
 */
import type { ComponentProps, ReactNode } from "react";
import { ListExportButton } from "#ui/export/list-export-button.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import type { ListFilterProps } from "#ui/kit/filters/use-filter-draft.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import type { PartyListState, PartySort } from "./list-controls.ts";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

/**
 * `Filters` ties the panel to the state that it edits, `Party` types the export, and `Column` ties
 * the labels to the column choice.
 */
interface PartyListToolbarProps<Party, Filters extends object, Column extends string> {
  /**
   * The full state, where the table makes do with `PartyListControls`: that type leaves out the
   * filters, which the panel and the export may need.
   */
  controls: PartyListState<Filters>;
  section: PartySection;
  filterPanel: (panel: ListFilterProps<Filters>) => ReactNode;
  sorts: readonly SortOption<PartySort>[];
  /** Without it nothing can be imported. */
  onImport?: (() => void) | undefined;
  /**
   * What each list decides for its own export. The file base, title, state and guide are left out
   * here because the toolbar sets them, after the spread, for both sections alike.
   */
  exports: Pick<
    ComponentProps<typeof ListExportButton<Party>>,
    "right" | "tab" | "filters" | "list" | "total" | "columns" | "hiddenFields"
  >;
  columns: ColumnPrefsControl<Column>;
  /**
   * A full record, so a key added to `Column` does not compile until it has a label.
   */
  columnLabels: Readonly<Record<Column, string>>;
  inertColumns?: readonly string[];
  isOffline?: boolean;
}

/** Search, filters, sort, import, export and columns of a list of customers or suppliers. */
export function PartyListToolbar<Party, Filters extends object, Column extends string>(
  props: PartyListToolbarProps<Party, Filters, Column>,
) {
  const { controls, section, onImport, isOffline = false } = props;
  // `nameLabel` is also what the table's head shows for the name, so the popover's fixed entry and
  // that column read the same.
  const { guide, nameLabel } = PARTY_LISTS[section];
  return (
    <ListBar
      state={controls}
      searchLabel={translate(`${section}.list.searchPlaceholder`)}
      filterPanel={props.filterPanel}
      sorts={props.sorts}
      guide={guide}
      isOffline={isOffline}
    >
      <NeedsConnection active={isOffline} className="gap-2">
        {onImport && (
          <Button
            type="button"
            variant="subtle"
            leftIcon={<Icon name="importTray" />}
            onClick={onImport}
            {...guideId(`${guide}.import-btn`)}
          >
            {translate(`${section}.list.import`)}
          </Button>
        )}
        <ListExportButton
          {...props.exports}
          fileBase={section}
          title={translate(`${section}.list.title`)}
          state={controls}
          guide={`${guide}.export-btn`}
        />
      </NeedsConnection>
      <ColumnsPopover
        columns={props.columns}
        labels={props.columnLabels}
        subtitle={translate(`${section}.list.columnsSub`)}
        fixed={[{ key: "name", label: translate(nameLabel) }]}
        inert={props.inertColumns}
        guide={guide}
      />
    </ListBar>
  );
}
