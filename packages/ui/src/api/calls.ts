import type { z } from "zod";
import { apiRequest, toQueryString } from "./client.ts";
import { ApiError } from "./errors.ts";
import { inEachSpelling, withRowsOf } from "./spellings.ts";

export type { Page } from "#shared/commerce/fields.ts";

/** What a caller sends: a field with a default may be left out. */
export type Sent<Schema extends z.ZodType> = z.input<Schema>;

/** What a caller asks for: any of the query's fields. */
export type Filters<Query> = { [Field in keyof Query]?: Query[Field] | null };

export interface Items<Row> {
  items: Row[];
}

/**
 * A path of the server: path`/items/${id}`. Parameters may come from the page's address, so none of them
 * can lead to another route.
 */
export function path(parts: TemplateStringsArray, ...parameters: string[]): string {
  const encoded = parameters.map((parameter) => {
    if (/^\.{0,2}$/.test(parameter)) throw new ApiError("NOT_FOUND", "This record does not exist.", 404);
    return encodeURIComponent(parameter);
  });
  return `/api/v1${String.raw({ raw: parts }, ...encoded)}`;
}

export async function get<Data>(
  path: string,
  filters?: object | null,
  branchOf?: Parameters<typeof apiRequest>[3],
): Promise<Data> {
  const answers: unknown[] = await Promise.all(
    inEachSpelling(filters).map((asked) =>
      apiRequest<Data>("GET", path + toQueryString(asked), undefined, branchOf),
    ),
  );
  return answers.reduce(withRowsOf) as Data;
}
export const post = <Data = unknown>(path: string, body?: unknown) => apiRequest<Data>("POST", path, body);
export const put = <Data = unknown>(path: string, body?: unknown) => apiRequest<Data>("PUT", path, body);
export const patch = <Data = unknown>(path: string, body?: unknown) => apiRequest<Data>("PATCH", path, body);
export const remove = <Data = unknown>(path: string) => apiRequest<Data>("DELETE", path);
