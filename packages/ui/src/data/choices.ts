import { useQueries, useQueryClient } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { isNotFound } from "#ui/api/errors.ts";
import { useCounterCustomerSearch } from "./customers.ts";
import { useSalespersonList } from "./salespersons.ts";
import { useSupplierList } from "./suppliers.ts";

export interface Choice {
  id: string;
  name: string;
}

interface Found {
  items: readonly Choice[] | undefined;
  error: unknown;
}

/** Parties and people that a list can be narrowed to, sought on the server: a shop may have fifty thousand. */
export interface ChoiceSource {
  /** The first part of its query keys. */
  family: string;
  useFound: (search: string) => Found;
  read: (id: string) => Promise<Choice>;
}

export const CUSTOMER_CHOICES: ChoiceSource = {
  family: "customers",
  useFound: (search) => {
    const { data, error } = useCounterCustomerSearch(search, null);
    return { items: data?.data, error };
  },
  read: api.customers.get,
};

export const SUPPLIER_CHOICES: ChoiceSource = {
  family: "suppliers",
  useFound: (search) => firstPage(useSupplierList({ search, sort: "name", order: "asc" })),
  read: api.suppliers.get,
};

export const SALESPERSON_CHOICES: ChoiceSource = {
  family: "salespersons",
  useFound: (search) => firstPage(useSalespersonList({ search, sort: "name", order: "asc" })),
  read: api.salespersons.get,
};

interface Pages {
  data: { pages: readonly { items: readonly Choice[] }[] } | undefined;
  error: unknown;
}

const firstPage = ({ data, error }: Pages): Found => ({ items: data?.pages[0]?.items, error });

const choiceQuery = ({ family, read }: ChoiceSource, id: string) => ({
  queryKey: [family, "choice", id],
  staleTime: Number.POSITIVE_INFINITY,
  queryFn: async (): Promise<Choice> => {
    const { name } = await read(id);
    return { id, name };
  },
});

/** Those chosen, by name. One that cannot be read has none, and can still be taken out. */
export function useChosen(source: ChoiceSource, ids: readonly string[]) {
  const queryClient = useQueryClient();
  const names = useQueries({ queries: ids.map((id) => choiceQuery(source, id)) });
  return {
    chosen: ids.map((id, index) => names[index]?.data ?? { id, name: "" }),
    /** Its name need not be read. */
    remember: ({ id, name }: Choice) =>
      queryClient.setQueryData(choiceQuery(source, id).queryKey, { id, name }),
  };
}

/** For what is written without a screen, such as the heading of a file: "Asha, Ravi". */
export function useChoiceNames() {
  const queryClient = useQueryClient();
  return async (source: ChoiceSource, ids: readonly string[]): Promise<string> => {
    const nameOf = async (id: string) => {
      try {
        return (await queryClient.fetchQuery(choiceQuery(source, id))).name;
      } catch (error) {
        // Deleted since, they are in the rows all the same.
        if (isNotFound(error)) return "-";
        throw error;
      }
    };
    return (await Promise.all(ids.map(nameOf))).join(", ");
  };
}
