import type { ActivityEntry } from "#shared/accounting/activity-log.ts";
import { billEditChangeText } from "#ui/data/edit-changes.ts";
import type { TimelineEntry } from "./entry.ts";

/** The edits of a document, oldest first; a trail comes newest first. */
export const editEntries = (trail: readonly ActivityEntry[], title: string): TimelineEntry[] =>
  trail
    .filter(({ action }) => action === "updated")
    .toReversed()
    .map((entry) => ({
      tone: "amber",
      title,
      details: entry.changes.map(billEditChangeText),
      actor: entry.actorName,
      at: entry.createdAt,
    }));
