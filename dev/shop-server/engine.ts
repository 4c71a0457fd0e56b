import { createHash, randomUUID } from "node:crypto";
import type { z } from "zod";
import type { Page } from "#shared/commerce/fields.ts";
import { blankOf } from "./blank.ts";
import type { Call } from "./call.ts";
import { conflict } from "./refusal.ts";
import { type Access, type Route, route } from "./router.ts";
import type { Shop } from "./store.ts";
import type { Table } from "./table.ts";

type Input = Record<string, unknown>;

/** One group of plain records: list, get, create, update and delete over the shared validators. */
interface Collection<Row extends { id: string }> {
  path: string;
  table: (shop: Shop) => Table<Row>;
  record: z.ZodType<Row>;
  create: z.ZodType<Input>;
  update: z.ZodType<Input>;
  access: { view: Access; create: Access; edit: Access };
  /** What the server works out when a record is written. */
  workOut?: (call: Call, input: Input, known: Row | null) => Partial<Row>;
  /** What the server joins in when a record is read. */
  reply?: (call: Call, row: Row) => unknown;
  searched?: (row: Row) => (string | null | undefined)[];
  /** What a list may be asked; anything goes where it is left out. */
  query?: z.ZodType;
  /** Filters that go by more than a field of the record. */
  isListed?: (call: Call, row: Row) => boolean;
  /** A page, unless the screens expect the bare list or one under a name. */
  list?: "page" | "plain" | { under: string };
  /** Refuses by throwing, or clears up what hung on the record. */
  beforeRemove?: (call: Call, row: Row) => void;
}

export function collection<Row extends { id: string }>(spec: Collection<Row>): Route[] {
  const reply = (call: Call, row: Row) => spec.reply?.(call, row) ?? row;
  const one = `${spec.path}/{id}`;
  return [
    route(`GET ${spec.path}`, spec.access.view, (call) => {
      if (spec.query) call.filters(spec.query);
      const all = spec.table(call.shop).all();
      const open = spec.isListed ? all.filter((row) => spec.isListed?.(call, row)) : all;
      const rows = listed(call, open, spec.searched);
      if (spec.list === "plain") return rows.map((row) => reply(call, row));
      if (typeof spec.list === "object") return { [spec.list.under]: rows.map((row) => reply(call, row)) };
      return pageOf(call, rows, (row) => reply(call, row));
    }),
    route(`GET ${one}`, spec.access.view, (call) =>
      reply(call, spec.table(call.shop).find(call.param("id"))),
    ),
    route(`POST ${spec.path}`, spec.access.create, (call) => {
      const input = call.read(spec.create);
      const made = newRecord(spec.record, { ...input, ...spec.workOut?.(call, input, null) }, call.time);
      return reply(call, spec.table(call.shop).put(made));
    }),
    route(`PATCH ${one}`, spec.access.edit, (call) => {
      const table = spec.table(call.shop);
      const known = table.find(call.param("id"));
      const input = call.read(spec.update);
      const changed = { ...known, ...fitting(spec.record, input), updatedAt: call.time };
      return reply(call, table.put(spec.record.parse({ ...changed, ...spec.workOut?.(call, input, known) })));
    }),
    route(`DELETE ${one}`, spec.access.edit, (call) => {
      const row = spec.table(call.shop).find(call.param("id"));
      spec.beforeRemove?.(call, row);
      spec.table(call.shop).remove(row.id);
      return { ok: true };
    }),
  ];
}

/** A whole record from what is known of it; the rest is as empty as the record allows. */
export function newRecord<Row>(record: z.ZodType<Row>, known: Input, time: string): Row {
  const stamps = { id: randomUUID(), createdAt: time, updatedAt: time };
  const blank = blanks.get(record) ?? Object(blankOf(record));
  blanks.set(record, blank);
  return record.parse({ ...blank, ...stamps, ...fitting(record, known) });
}

const blanks = new WeakMap<z.ZodType, object>();

/** Leaves out what was not sent, and null where the record has no room for it. */
function fitting(record: z.ZodType, input: Input): Input {
  const shape: Record<string, z.ZodType> = "shape" in record ? Object(record.shape) : {};
  const fits = ([name, value]: [string, unknown]) =>
    value !== undefined && (value !== null || shape[name]?.safeParse(null).success === true);
  return Object.fromEntries(Object.entries(input).filter(fits));
}

/** For names and codes that only one record of a table may have. */
export function refuseTwin<Row extends { id: string }>(
  table: Table<Row>,
  known: Row | null,
  field: keyof Row,
  value: unknown,
): void {
  const wanted = String(value ?? "").toLowerCase();
  const twin = table.all().find((row) => row.id !== known?.id && String(row[field]).toLowerCase() === wanted);
  if (twin && wanted) throw conflict(`“${value}” already exists`);
}

const NOT_FILTERS = new Set(["cursor", "limit", "search", "sort", "order", "withTotal"]);
const field = (row: object, name: string): unknown => Reflect.get(row, name);

/** Search, filters and order by the names of the record's own fields. */
export function listed<Row extends object>(
  call: Call,
  rows: Row[],
  searched?: (row: Row) => (string | null | undefined)[],
): Row[] {
  const { search, sort, order } = call.query;
  const filters = Object.entries(call.query).filter(([name]) => !NOT_FILTERS.has(name));
  const found = rows.filter(
    (row) =>
      (!search || !searched || holds(searched(row), search)) &&
      filters.every(([name, wanted]) => matches(row, name, wanted)),
  );
  return sort ? sortedBy(found, (row) => sortValue(row, sort), order) : found;
}

function matches(row: object, name: string, wanted: string): boolean {
  if (wanted === "all") return true;
  if (name === "activeOnly" || (name === "includeInactive" && wanted !== "true"))
    return field(row, "isActive") !== false;
  const single = name.replace(/Ids$/, "Id");
  const value = field(row, single);
  if (value === undefined || (typeof value === "object" && value !== null)) return true;
  return wanted.split(",").includes(String(value));
}

/** Each word, in any order and in whichever text. */
export function holds(texts: (string | null | undefined)[], search: string): boolean {
  const words = search.toLowerCase().split(/\s+/);
  return words.every((word) => texts.some((text) => text?.toLowerCase().includes(word)));
}

function sortValue(row: object, sort: string): string | number {
  const value = field(row, sort) ?? field(row, sort === "recent" ? "createdAt" : "name");
  return typeof value === "number" ? value : String(value ?? "").toLowerCase();
}

export function sortedBy<Row>(
  rows: Row[],
  value: (row: Row) => string | number,
  order: string | null | undefined = "asc",
): Row[] {
  const direction = order === "desc" ? -1 : 1;
  const keyed = rows.map((row) => ({ row, key: value(row) }));
  keyed.sort((a, b) => (a.key < b.key ? -direction : a.key > b.key ? direction : 0));
  return keyed.map(({ row }) => row);
}

type SortKey<Row> = (row: Row) => string | number;

/** By the order that a list is asked for, else by its usual one. */
export const inOrder = <Row>(
  rows: Row[],
  { sort, order }: { sort?: string | null | undefined; order?: string | null | undefined },
  { usual, ...keys }: { usual: SortKey<Row> } & Record<string, SortKey<Row>>,
) => sortedBy(rows, keys[sort ?? ""] ?? usual, order ?? "desc");

/** Whether a day, or the day of a time, lies in a period; either end may be open. */
export function isWithin(at: string, from: string | null | undefined, to: string | null | undefined) {
  const day = at.slice(0, 10);
  return (!from || day >= from) && (!to || day <= to);
}

/** The fields that a request names; the others stay as they are. */
export const named = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));

const PAGE_SIZE = 25;
const isAsked = (flag: string | undefined) => flag === "true" || flag === "1";

/** A page ends at its last rows: by their names the next one begins there, whatever came or went above them. */
const LANDMARKS = 3;

/** For what has no id, such as a sum in a report. */
const shortOf = (text: string) => createHash("sha1").update(text).digest("base64url").slice(0, 12);

function landmarksOf(rows: readonly unknown[]): string[] {
  let last = "";
  let again = 0;
  return rows.map((row) => {
    const { id, entryId, customer } = Object(row);
    const name = String(id ?? entryId ?? customer?.id ?? shortOf(JSON.stringify(row)));
    // A ledger has a row for each line of an entry.
    again = name === last ? again + 1 : 0;
    last = name;
    return again ? `${name}+${again}` : name;
  });
}

function startOf(rows: readonly unknown[], cursor = "0"): number {
  const [count, ...ends] = cursor.split("~");
  const names = ends.length > 0 ? landmarksOf(rows) : [];
  const places = ends.map((name) => names.indexOf(name)).filter((place) => place >= 0);
  // One that stands far from its neighbour has been moved by a change of its own.
  const end = places.findLast((place, at) => Math.abs(place - (places[at - 1] ?? place)) <= LANDMARKS);
  return end === undefined ? Number(count) : end + 1;
}

/** `summarise` is for lists that answer a total with a sum of money beside it. */
export function pageOf<Row, Reply, Summary = never>(
  call: Call,
  rows: Row[],
  reply: (row: Row) => Reply,
  summarise?: (rows: Row[]) => Summary,
): Page<Reply, Summary> {
  const start = startOf(rows, call.query.cursor);
  const end = start + Number(call.query.limit ?? PAGE_SIZE);
  return {
    items: rows.slice(start, end).map(reply),
    nextCursor:
      end < rows.length ? [end, ...landmarksOf(rows.slice(0, end)).slice(-LANDMARKS)].join("~") : null,
    ...(isAsked(call.query.withTotal) && (summarise ? { summary: summarise(rows) } : { total: rows.length })),
  };
}
