import { shows } from "#ui/data/once-write.ts";
import { useSaveOnce, useWrite } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";
import { changedFields, withSetChanges } from "#ui/kit/record/changes.ts";
import type { PartyKindName } from "./sections.ts";

export interface PartyInput {
  name: string;
  phone: string;
  tags?: string[] | null | undefined;
}

/** How parties are read and kept in a form. */
export interface PartyFormKind<Values, Input, Saved> {
  section: PartyKindName;
  /** "customers.customer-form" */
  guide: string;
  defaults: Values;
  toValues: (saved: Saved) => Values;
  toInput: (values: Values, isEdit: boolean) => Input;
  get: (id: string) => Promise<Saved>;
  /** Beside name and phone, the list finds them by this. */
  wordOf?: (saved: Saved) => string;
}

/** How those of one side are written, and read to compare them. */
export interface PartyKind<Values, Input extends PartyInput, Saved>
  extends PartyFormKind<Values, Input, Saved> {
  create: (input: Input, key: string) => Promise<Saved>;
  search: (phone: string) => Promise<{ items: readonly Saved[] }>;
  update: (id: string, changes: Partial<Input>) => Promise<Saved>;
  /** Lists whose rows cannot be told apart: they are saved whole, or not at all. */
  wholeLists?: readonly (keyof Input)[];
}

/** The request that would save the record as it is. */
export const inputOf = <Values, Input, Saved>(
  { toInput, toValues }: PartyFormKind<Values, Input, Saved>,
  saved: Saved,
) => toInput(toValues(saved), true);

interface Edit<Input> {
  before: Input;
  now: Input;
}

export type SaveParty<Input, Saved> = (now: Input, before: Input | undefined) => Promise<Saved | null>;

/** Creates a party once, or saves what was changed in it; null leads back to the form. */
export function useSaveParty<Values, Input extends PartyInput, Saved extends { name: string }>(
  kind: PartyKind<Values, Input, Saved>,
  id: string | undefined,
): SaveParty<Input, Saved> {
  const create = useSaveOnce<Input, Saved>({
    send: kind.create,
    about: ({ phone }) => `new party in ${kind.section}: ${phone}`,
    madeBefore: async (input) =>
      (await kind.search(input.phone)).items.find((found) => shows(found, input)) ?? null,
    nameOf: ({ name }) => name,
    isOfBranch: true,
  });
  const update = useWrite(async ({ before, now }: Edit<Input>) => {
    const changes = await overWorkOfOthers(kind, id ?? "", { before, now });
    return changes && kind.update(id ?? "", changes);
  });
  return (now, before) => (before ? update.mutateAsync({ before, now }) : create.mutateAsync(now));
}

/** What to send so that nothing is undone that others have changed since the form read it; null to stay in the form. */
async function overWorkOfOthers<Values, Input extends PartyInput, Saved>(
  kind: PartyKind<Values, Input, Saved>,
  id: string,
  { before, now }: Edit<Input>,
): Promise<Partial<Input> | null> {
  const changes = changedFields(before, now);
  const lists = (kind.wholeLists ?? []).filter((name) => name in changes);
  if (!changes.tags && lists.length === 0) return changes;
  const stored = inputOf(kind, await kind.get(id));
  const isOvertaken = lists.some((name) => JSON.stringify(stored[name]) !== JSON.stringify(before[name]));
  if (isOvertaken) {
    const isReplaced = await agreesTo({
      title: translate("common.changedElsewhere.title"),
      text: lists.flatMap((name) => rowsOf(stored[name])).join("\n"),
      yes: translate("common.changedElsewhere.replace"),
      no: translate("common.changedElsewhere.stay"),
    });
    if (!isReplaced) return null;
  }
  return changes.tags
    ? { ...changes, tags: withSetChanges(stored.tags ?? [], before.tags ?? [], changes.tags) }
    : changes;
}

/** "Ravi · Sales · 98450 12345" */
const rowsOf = (rows: unknown): string[] =>
  (Array.isArray(rows) ? rows : []).map((row: object) =>
    Object.values(row)
      .filter((part) => typeof part === "string")
      .join(" · "),
  );
