import type { z } from "zod";
import { isGiven } from "./fields.ts";

/** With `itemId` a catalog line, which takes these fields from the item; without it a custom line, which needs them. */
export function checkLineKind(fromItem: readonly string[], ofCustomLine = fromItem) {
  return (line: Readonly<Record<string, unknown>>, context: z.RefinementCtx): void => {
    if (!isGiven(line.itemId)) {
      for (const field of ofCustomLine.filter((name) => !isGiven(line[name]))) {
        context.addIssue({ code: "custom", path: [field], message: `${field} is required on a custom line` });
      }
    } else if (fromItem.some((field) => isGiven(line[field]))) {
      context.addIssue({
        code: "custom",
        message: "A catalog line takes its name, unit and GST from the item, never from the request",
      });
    }
  };
}
