import { useState } from "react";
import { useEffectiveBranchId } from "./branch-view.ts";
import { useRead } from "./reads.ts";

interface Reading<Data> {
  data: Data | undefined;
  isPending: boolean;
  isError: boolean;
  error: unknown;
  refetch: () => unknown;
}

export interface Answer<Question, Data> extends Reading<Data> {
  /** The question that `data` answers: headings, files and all that is done with rows go by it. */
  answered: Question;
  /** False while the answer to an earlier question stands in. */
  isCurrent: boolean;
}

/**
 * Keeps the last answer in sight, with its own question, until the next is there. Never that of another branch, nor one
 * about another subject.
 */
export function useAnswer<Question, Data>(
  question: Question,
  { data, isPending, isError, error, refetch }: Reading<Data>,
  subject = "",
): Answer<Question, Data> {
  const scope = `${useEffectiveBranchId()}/${subject}`;
  const asked = JSON.stringify(question);
  const [last, keep] = useState({ data, question, asked, scope });
  if (data !== undefined && (data !== last.data || asked !== last.asked)) {
    // Right after a change of branch, the old branch's rows may be there for one more drawing.
    keep({ data, question, asked, scope: data === last.data ? last.scope : scope });
  }

  const state = { isError, error, refetch };
  if (isPending && last.data !== undefined && last.scope === scope) {
    return { ...state, data: last.data, isPending: false, answered: last.question, isCurrent: false };
  }
  return { ...state, data, isPending, answered: question, isCurrent: true };
}

/** The same for what an endpoint is asked. */
export const useReadAnswer = <Question extends object, Data>(
  endpoint: (question: Question) => Promise<Data>,
  question: Question,
) => useAnswer(question, useRead(endpoint, question));

interface RowPage {
  items: readonly unknown[];
  /** From the counter's own copy. */
  stale?: boolean;
}

interface PagedReading<Page> extends Reading<{ pages: readonly Page[] }> {
  hasNextPage: boolean;
  isFetchingNextPage: boolean;
  isFetchNextPageError: boolean;
  fetchNextPage: () => unknown;
}

/** What a list on the screen is drawn from. */
interface ListAnswer<Page extends RowPage> extends PagedReading<Page> {
  firstPage: Page | undefined;
  rows: readonly Page["items"][number][];
  isStale: boolean;
  isCurrent: boolean;
}

/** The list that a hook's pages make. */
export type Rows<Hook extends (...args: never[]) => PagedReading<RowPage>> =
  ReturnType<Hook> extends PagedReading<infer Page extends RowPage> ? ListAnswer<Page> : never;

/** The rows of a list as far as they are read, kept in sight as `useAnswer` does. */
export function useRows<Page extends RowPage>(list: PagedReading<Page>): ListAnswer<Page> {
  const answer = useAnswer(null, list);
  const pages = answer.data?.pages ?? [];
  return {
    ...answer,
    firstPage: pages[0],
    rows: pages.flatMap(({ items }): readonly Page["items"][number][] => items),
    isStale: pages.some(({ stale }) => stale),
    hasNextPage: list.hasNextPage,
    isFetchingNextPage: list.isFetchingNextPage,
    isFetchNextPageError: list.isFetchNextPageError,
    fetchNextPage: list.fetchNextPage,
  };
}
