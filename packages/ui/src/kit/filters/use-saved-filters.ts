import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { LEFT_STATE } from "#ui/data/query-client.ts";
import { writeStoredJson } from "#ui/lib/stored-json.ts";
import { useMe } from "#ui/session/me.ts";
import {
  type FilterRecord,
  readSavedFilter,
  SAVED_FILTERS_KEY_PREFIX,
  type SavedFilters,
  sameJson,
} from "./saved-filters.ts";

interface UsedFilters<Filters extends FilterRecord> {
  filters: Filters;
  setFilters: (filters: Filters) => void;
  saved: SavedFilters<Filters>;
}

/** The filters of a list. It opens with those that its user has saved in this shop, and later as it was left. */
export function useSavedFilters<Filters extends FilterRecord>(
  listId: string,
  defaults: Filters,
): UsedFilters<Filters> {
  const me = useMe().data;
  return useFiltersUnder(
    me ? `${SAVED_FILTERS_KEY_PREFIX}${me.tenantId ?? "none"}.${me.user.id}.${listId}` : null,
    defaults,
  );
}

export function useFiltersUnder<Filters extends FilterRecord>(
  key: string | null,
  defaults: Filters,
): UsedFilters<Filters> {
  const queryClient = useQueryClient();
  const leftKey = [LEFT_STATE, key];
  const read = () => {
    const value = readSavedFilter(key, defaults);
    return { key, value, filters: queryClient.getQueryData<Filters>(leftKey) ?? value ?? defaults };
  };
  const [state, setState] = useState(read);
  // The session may arrive after the first drawing, and with it the user's own filters.
  const current = state.key === key ? state : read();
  if (current !== state) setState(current);

  return {
    filters: current.filters,
    setFilters: (filters) => {
      queryClient.setQueryData(leftKey, filters);
      setState((latest) => ({ ...latest, filters }));
    },
    saved: {
      value: current.value,
      resting: defaults,
      save: (filters) => {
        const value = sameJson(filters, defaults) ? null : filters;
        if (key) writeStoredJson(key, value);
        queryClient.setQueryData(leftKey, filters);
        setState({ key, value, filters });
      },
    },
  };
}
