import type { z } from "zod";
import { translate } from "#ui/i18n/translate.ts";
import { isSameValue } from "#ui/lib/same-value.ts";

const isSame = (one: unknown, other: unknown) => isSameValue(one ?? null, other ?? null);

declare const changed: unique symbol;

/** What was changed in a record, and no copy of the record: `changedFields` alone makes it. */
export type Changes<Input> = Partial<Input> & { readonly [changed]: true };

/**
 * What of a request differs from the one that the form began with: only that is sent, so that nobody's work is undone.
 * An emptied field goes as null. Fields of one group only mean something together: one changed takes all along.
 */
export function changedFields<Input extends object>(
  before: Input,
  now: Input,
  groups: readonly (readonly (keyof Input)[])[] = [],
): Changes<Input> {
  const names = Object.keys({ ...before, ...now }) as (keyof Input)[];
  const differing = new Set(names.filter((name) => !isSame(before[name], now[name])));
  for (const group of groups)
    if (group.some((name) => differing.has(name))) for (const name of group) differing.add(name);
  const sent = names.filter((name) => differing.has(name) && (name in now || name in before));
  return Object.fromEntries(sent.map((name) => [name, now[name] ?? null])) as Changes<Input>;
}

/** What a switch beside a record changes in it. */
export const turned = <Fields extends object>(record: object, fields: Fields): Changes<Fields> =>
  changedFields(record as Fields, { ...record, ...fields });

/** What was added to a set and taken out of it here, laid over the set as it is by now. */
export function withSetChanges<Member>(
  stored: readonly Member[],
  before: readonly Member[],
  now: readonly Member[],
): Member[] {
  const taken = before.filter((member) => !now.includes(member));
  const added = now.filter((member) => !before.includes(member) && !stored.includes(member));
  return [...stored.filter((member) => !taken.includes(member)), ...added];
}

/** Rows with a lasting name: what was changed here, field by field, laid over the rows as they are by now. */
export function withRowChanges<Row extends object>(
  name: keyof Row,
  stored: readonly Row[],
  before: readonly Row[],
  now: readonly Row[],
): Row[] {
  const same = (rows: readonly Row[], wanted: Row) => rows.find((row) => row[name] === wanted[name]);
  const changesOf = (row: Row): Partial<Row> => {
    const begun = same(before, row);
    return begun ? changedFields(begun, row) : row;
  };
  const kept = stored.filter((row) => same(now, row) || !same(before, row));
  const added = now.filter((row) => !same(stored, row) && Object.keys(changesOf(row)).length > 0);
  return [...kept.map((row) => ({ ...row, ...changesOf(same(now, row) ?? row) })), ...added];
}

/** Each fault of a request in words, under the name of its field ("contacts.0.phone" for one inside a list). */
export function faultsOf(schema: z.ZodType, input: unknown): Record<string, string> {
  const { error } = schema.safeParse(input);
  const faults: Record<string, string> = {};
  for (const issue of error?.issues ?? []) faults[issue.path.join(".")] ??= wordsOf(issue);
  return faults;
}

function wordsOf(issue: z.core.$ZodIssue): string {
  const limit = (key: "tooLong" | "tooShort" | "tooMany" | "tooMuch" | "tooLittle", n: number | bigint) =>
    translate(`common.faults.${key}`, { n: String(n) });
  if (issue.code === "too_big") {
    const { origin, maximum } = issue;
    return limit(origin === "string" ? "tooLong" : origin === "array" ? "tooMany" : "tooMuch", maximum);
  }
  if (issue.code === "too_small") {
    if (issue.origin === "number") return limit("tooLittle", issue.minimum);
    const isShort = issue.origin === "string" && issue.minimum > 1;
    return isShort ? limit("tooShort", issue.minimum) : translate("common.required");
  }
  if (issue.code === "invalid_type")
    return translate(issue.input === undefined ? "common.required" : "common.faults.unreadable");
  // The records' own sentences: "must be a valid 15-character GSTIN".
  const isOwn = !issue.message.startsWith("Invalid");
  return isOwn
    ? issue.message.charAt(0).toUpperCase() + issue.message.slice(1)
    : translate("common.faults.unreadable");
}
