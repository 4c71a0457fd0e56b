import { isRefusal } from "#ui/api/errors.ts";

/**
 * Sending and searching for `useSaveOnce`, where the record keeps no key, or the answer doesn't show all that was sent.
 * What looked the same before the first try is not what that try made: the tea of this morning is not that of the
 * afternoon.
 */
export function lookFirst<Input extends object, Answer extends { id: string }>(
  create: (input: Input, key: string) => Promise<Answer>,
  /** All records that could come from this. */
  find: (input: Input) => Promise<readonly Answer[]>,
) {
  const olderOnes = new WeakMap<Input, ReadonlySet<string>>();
  async function look(input: Input): Promise<readonly Answer[]> {
    try {
      return await find(input);
    } catch (error) {
      // Who may make records need not be allowed to read them.
      if (isRefusal(error)) return [];
      throw error;
    }
  }
  return {
    async send(input: Input, key: string): Promise<Answer> {
      olderOnes.set(input, new Set((await look(input)).map(({ id }) => id)));
      return create(input, key);
    },
    async madeBefore(input: Input): Promise<Answer | null> {
      const older = olderOnes.get(input);
      // It never came to sending.
      if (!older) return null;
      return (await look(input)).find(({ id }) => !older.has(id)) ?? null;
    },
  };
}
