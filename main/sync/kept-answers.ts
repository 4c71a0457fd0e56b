import type { Database } from "better-sqlite3";
import { z } from "zod";
import { keepAnswer, readAnswer } from "#main/mirror/tables/kept-answers.ts";
import { readUser } from "#main/staff/users.ts";

const SALESPEOPLE = "/api/v1/salespersons";
const MOST_SALESPEOPLE = 100;

/** By the page's own path. The server tells them to everybody who works in the shop. */
const ANSWERS: { path: string; query?: string }[] = [
  { path: "/api/v1/settings/fields/bill/form-config" },
  { path: "/api/v1/settings/fields/bill_line/custom-fields" },
  { path: SALESPEOPLE, query: `?status=active&limit=${MOST_SALESPEOPLE}` },
];

const PeopleSchema = z.object({
  items: z.array(z.looseObject({ id: z.string(), name: z.string(), phone: z.string().nullish() })),
});

/** What a counter must know of the shop to start without its server, beside what its tables hold. */
export async function copyAnswers(
  db: Database,
  ask: (method: string, path: string) => Promise<unknown>,
): Promise<void> {
  for (const { path, query = "" } of ANSWERS) {
    // One that fails leaves what was known before.
    const data = await ask("GET", path + query).catch(() => undefined);
    if (data !== undefined) keepAnswer(db, path, data);
  }
}

/** The page may have heard something newer since the last pass. */
export function hearAnswer(db: Database, path: string, data: unknown): void {
  const isWhole = ANSWERS.some((answer) => answer.path === path && !answer.query);
  if (isWhole && data !== undefined && readAnswer(db, path) !== undefined) keepAnswer(db, path, data);
}

/** The answer that stands in for the server's; undefined where there is none, and for whoever does not work here. */
export function answerFor(db: Database, userId: string | null, url: URL): unknown {
  const [, list = url.pathname, id] = /^(\/api\/v1\/salespersons)\/([^/]+)$/.exec(url.pathname) ?? [];
  const isKept = ANSWERS.some(({ path }) => path === list);
  if (!isKept || userId === null || !readUser(db, userId)) return undefined;
  const data = readAnswer(db, list);
  if (list !== SALESPEOPLE || data === undefined) return url.search ? undefined : data;
  const { items } = PeopleSchema.parse(data);
  if (id) return items.find((one) => one.id === id);
  // Bills offer those; the team's own screen asks for more than is kept.
  if (url.searchParams.get("status") !== "active") return undefined;
  const searched = url.searchParams.get("search")?.toLowerCase() ?? "";
  const found = items.filter(({ name, phone }) => `${name} ${phone ?? ""}`.toLowerCase().includes(searched));
  return { items: found, nextCursor: null, total: found.length };
}
