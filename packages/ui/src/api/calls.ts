import type { z } from "zod";
import { usualSpelling } from "#shared/commerce/spelling.ts";
import { apiRequest, toQueryString } from "./client.ts";
import { ApiError, isNotFound, isRefusal, wasNeverSent } from "./errors.ts";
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

/** By path, the reasons given to those deeds that were not answered: they may have been done. */
const unanswered = new Map<string, string[]>();

interface Ended {
  status?: string;
  voidReason?: string | null;
}

const isEnded = ({ status = "", voidReason }: Ended, reasons: readonly string[]) =>
  /^(void|voided|cancelled|deleted)$/.test(status) && (!voidReason || reasons.includes(voidReason));

/**
 * Sends what can be done only once. After a lost answer a refusal may mean that try, a colleague's, or something else: then
 * the record itself tells, and stands in for the answer that was lost.
 */
async function endOnce<Answer>(
  request: [method: "POST" | "DELETE", path: string, body?: { reason?: string | null | undefined }],
  look: () => Promise<unknown>,
  isDone = isEnded,
): Promise<Answer> {
  const [method, path, body] = request;
  const reasons = unanswered.get(path);
  try {
    const answer = await apiRequest<Answer>(...request);
    unanswered.delete(path);
    return answer;
  } catch (error) {
    if (!isRefusal(error) && !wasNeverSent(error))
      unanswered.set(path, [...(reasons ?? []), usualSpelling(body?.reason ?? "")]);
    if (!reasons || !isRefusal(error)) throw error;
    if (isNotFound(error) && (method === "DELETE" || path.endsWith("/delete"))) return {} as Answer;
    const record = (await look().catch((failure) => {
      throw isRefusal(failure) ? error : failure;
    })) as Ended;
    if (!isDone(record, reasons)) throw error;
    return record as Answer;
  }
}

const look = (record: string) => get(record, null, "POST");

export const remove = <Data = unknown>(path: string) => endOnce<Data>(["DELETE", path], () => look(path));

/** Voids, cancels or deletes a record that the books keep; or brings it back. */
export const end = <Answer = unknown>(
  record: string,
  way: "void" | "cancel" | "delete",
  reason: { reason?: string | null | undefined } = {},
  lookAt = () => look(record),
) => endOnce<Answer>(["POST", `${record}/${way}`, reason], lookAt);

export const restore = <Answer>(record: string) =>
  endOnce<Answer>(
    ["POST", `${record}/restore`],
    () => look(record),
    ({ status }) => status === "finalized",
  );
