import { useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { enterRowsFromSearch } from "#ui/kit/list/keyboard-rows.ts";

interface MultiSelectListProps {
  items: readonly { id: string; name: string }[];
  /** Ids. */
  selected: readonly string[];
  onToggle: (id: string) => void;
  searchPlaceholder: string;
  /** Stands in place of the chosen ones. */
  noneLabel: string;
  guide?: string;
}

export function MultiSelectList(props: MultiSelectListProps) {
  const { items, selected, onToggle, searchPlaceholder, noneLabel, guide } = props;
  const [search, setSearch] = useState("");
  const wanted = search.trim().toLowerCase();
  const shown = items.filter((item) => item.name.toLowerCase().includes(wanted));
  const chosen = items.filter((item) => selected.includes(item.id));
  return (
    <div className="flex flex-col gap-2">
      <div className="field-box flex h-7 items-center gap-1.5">
        <Icon name="search" className="text-ink-3" />
        <input
          aria-label={searchPlaceholder}
          placeholder={searchPlaceholder}
          autoComplete="off"
          className="field-bare h-full"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
          onKeyDown={enterRowsFromSearch}
          {...(guide && guideId(guide))}
        />
      </div>
      <div className="-mx-1 max-h-39 overflow-y-auto px-1">
        {shown.map((item) => (
          <CheckboxInput
            key={item.id}
            data-kb-row=""
            label={<span className="truncate">{item.name}</span>}
            className="flex! h-6.5 rounded-(--radius-sm) px-1 hover:bg-hover"
            checked={selected.includes(item.id)}
            onChange={() => onToggle(item.id)}
          />
        ))}
        {shown.length === 0 && <p className="py-1 text-ink-3">{translate("common.filters.noMatches")}</p>}
      </div>
      {chosen.length === 0 ? (
        <p className="text-label text-ink-3">{noneLabel}</p>
      ) : (
        <div className="flex flex-wrap gap-1">
          {chosen.map((item) => (
            <span
              key={item.id}
              className="inline-flex h-6 min-w-0 items-center gap-1 rounded-(--radius) border border-line-strong pr-0.5 pl-2 text-label"
            >
              <span className="truncate">{item.name}</span>
              <button
                type="button"
                aria-label={translate("common.remove")}
                className="inline-flex size-5 flex-none items-center justify-center rounded-(--radius-sm) text-ink-3 hover:text-ink"
                onClick={() => onToggle(item.id)}
              >
                <Icon name="close" size={14} />
              </button>
            </span>
          ))}
        </div>
      )}
    </div>
  );
}
