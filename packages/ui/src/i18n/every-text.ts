/*
 * Flattens the nested catalog into a lookup from dotted key to text, built once at load.
 */
import { messageCatalog, type TextGroup } from "./catalog.ts";

/**
 * Walks depth first, carrying the path with its trailing dot.
 */
function* textsOf(group: TextGroup, path = ""): Generator<[key: string, text: string]> {
  for (const [name, member] of Object.entries(group)) {
    // Names that contain dots are joined unchanged, so "insights.msg.sales.up.title" is present
    // here although TextKey leaves it out.
    if (typeof member === "string") yield [path + name, member];
    else yield* textsOf(member, `${path}${name}.`);
  }
}

/** Every text by its dotted key. */
export const everyText: Readonly<Record<string, string>> = Object.fromEntries(textsOf(messageCatalog));
