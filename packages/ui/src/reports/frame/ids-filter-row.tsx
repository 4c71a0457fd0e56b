/*
 * A row of a filter panel in which several items are picked by id. It keeps nothing itself: the
 * caller holds `chosen` and gets the whole new list with each toggle.
 */
import { translate } from "#ui/i18n/translate.ts";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";

interface IdsFilterRowProps {
  id: string;
  label: string;
  searchLabel: string;
  items: readonly { id: string; name: string }[];
  /**
   * In the order of picking, not that of `items`.
   */
  chosen: readonly string[];
  onChange: (ids: string[]) => void;
  guide: string;
}

/** Several of a list; none of them leaves nothing out. */
export function IdsFilterRow({ id, label, searchLabel, items, chosen, onChange, guide }: IdsFilterRowProps) {
  // With "a" and "b" chosen, picking "b" hands over just "a", and picking "c" hands over "a", "b",
  // "c". Each time it is a new array; `chosen` itself is left as it was.
  const count = chosen.length;
  return (
    <FilterRow
      id={id}
      label={label}
      value={
        count === 0
          ? translate("common.filters.all")
          : `${count} ${translate("common.filters.selectedCount")}`
      }
      isSet={count > 0}
      guide={guide}
    >
      <MultiSelectList
        items={items}
        selected={chosen}
        onToggle={(picked) =>
          onChange(chosen.includes(picked) ? chosen.filter((one) => one !== picked) : [...chosen, picked])
        }
        searchPlaceholder={searchLabel}
        noneLabel={translate("reports.filter.none")}
        guide={`${guide}-list`}
      />
    </FilterRow>
  );
}
