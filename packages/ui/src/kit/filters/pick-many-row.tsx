/*
 * Builds a filter row for any number of ids and picks the list by the kind of source: a plain
 * array goes to `MultiSelectList`, and a source with `useFound` goes to `SoughtList`, which
 * searches as the user types. The ids belong to the caller, and each toggle sends it a complete
 * new array through `onChange`.
 */
import { type ReactNode, useState } from "react";
import { type Choice, type ChoiceSource, useChosen } from "#ui/data/choices.ts";
import { translate } from "#ui/i18n/translate.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { SEARCH_DEBOUNCE_MS } from "#ui/kit/list/list-state.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { FilterRow } from "./filter-row.tsx";
import { ChoiceList, MultiSelectList } from "./multi-select-list.tsx";

interface PickManyRowProps {
  id: string;
  label: string;
  /** Sought on the server, or the few that there are. */
  source: ChoiceSource | readonly Choice[];
  /** Ids; none of them leaves nothing out. */
  chosen: readonly string[];
  onChange: (ids: string[]) => void;
  searchLabel: string;
  noneLabel?: string;
  guide: string;
  listGuide?: string;
  /** What is chosen, where it isn't said by its number. */
  value?: string | undefined;
  /** Below the list. */
  children?: ReactNode;
}

/** A row of a filter panel with any number of parties, people or kinds. */
export function PickManyRow(props: PickManyRowProps) {
  const { id, label, source, chosen, onChange, searchLabel, noneLabel, guide } = props;
  // With no ids the row says that all are let through, even if `value` is given.
  const count = chosen.length;
  const list = {
    // Of `a` and `b`, picking `a` leaves `b`, and picking `c` gives `a`, `b`, `c`. The array
    // passed in is not altered.
    onToggle: (picked: string) =>
      onChange(chosen.includes(picked) ? chosen.filter((one) => one !== picked) : [...chosen, picked]),
    searchPlaceholder: searchLabel,
    noneLabel,
    guide: props.listGuide ?? `${guide}-list`,
  };
  return (
    <FilterRow
      id={id}
      label={label}
      value={
        count === 0
          ? translate("common.filters.all")
          : (props.value ?? `${count} ${translate("common.filters.selectedCount")}`)
      }
      isSet={count > 0}
      guide={guide}
    >
      {"useFound" in source ? (
        <SoughtList {...list} source={source} ids={chosen} />
      ) : (
        <MultiSelectList {...list} items={source} selected={chosen} />
      )}
      {props.children}
    </FilterRow>
  );
}

interface SoughtListProps {
  source: ChoiceSource;
  ids: readonly string[];
  onToggle: (id: string) => void;
  searchPlaceholder: string;
  noneLabel: string | undefined;
  guide: string;
}

/** What is chosen stands first while nothing is sought. */
function SoughtList({ source, ids, onToggle, ...look }: SoughtListProps) {
  const [search, setSearch] = useState("");
  // Lags behind the field by the debounce time, so quick typing doesn't start a search for each
  // letter. What is listed below depends on this text, not on `search`, so list and finds belong
  // together.
  const sought = useDebouncedValue(soughtText(search), SEARCH_DEBOUNCE_MS);
  const found = source.useFound(sought);
  const { chosen, remember } = useChosen(source, ids);
  // Without a search text the chosen ones are put in front, so they are dropped here lest they
  // appear twice under one key. If `a`, `b`, `c` are found and `b` is chosen, the list reads `b`,
  // `a`, `c`; with a text, each stays where it was found.
  const others = (found.items ?? []).filter(({ id }) => sought !== "" || !ids.includes(id));
  return (
    <ChoiceList
      {...look}
      search={search}
      onSearch={setSearch}
      shown={sought === "" ? [...chosen.filter(({ name }) => name !== ""), ...others] : others}
      chosen={chosen}
      waiting={found.items === undefined ? found : undefined}
      onToggle={(choice) => {
        // Only a choice being added is remembered, and before its id goes out, because the caller
        // keeps ids without names.
        if (!ids.includes(choice.id)) remember(choice);
        onToggle(choice.id);
      }}
    />
  );
}
