/*
 * Checks the data of a tag when it is created, edited or returned, and picks colours for new tags
 * from a fixed palette. The picker works on plain strings, so the colours already in use may be
 * null or lie outside the palette.
 */
import { z } from "zod";
import { Uuid } from "./fields.ts";

export const HexColorSchema = z.string().regex(/^#[0-9a-fA-F]{6}$/, "must be a hex colour like #6366f1");

export const CreateTagSchema = z.object({
  name: z.string().min(1).max(60),
  color: HexColorSchema.nullish(),
});

export const UpdateTagSchema = z.object({
  name: z.string().min(1).max(60).optional(),
  color: HexColorSchema.optional(),
});

export const TagResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  color: z.string(),
  itemCount: z.number().int().min(0),
});
export type TagResponse = z.infer<typeof TagResponseSchema>;

export const TAG_COLOR_PALETTE = [
  "#3b82f6",
  "#f97316",
  "#10b981",
  "#ec4899",
  "#8b5cf6",
  "#f59e0b",
  "#06b6d4",
  "#ef4444",
  "#84cc16",
  "#6366f1",
  "#f43f5e",
  "#14b8a6",
  "#eab308",
  "#d946ef",
  "#0ea5e9",
  "#a16207",
  "#22c55e",
  "#a855f7",
  "#64748b",
  "#9f1239",
] as const;
export type TagColor = (typeof TAG_COLOR_PALETTE)[number];

/** The next colours for new tags: each time the one used least, the earlier in the palette when equal. */
export function leastUsedTagColors(used: readonly (string | null | undefined)[], count: number): TagColor[] {
  // The palette is in lower case but HexColorSchema also accepts capitals, so "#3B82F6" would
  // otherwise count as unused.
  const lowered = used.map((color) => color?.toLowerCase());
  const uses = TAG_COLOR_PALETTE.map((color) => ({
    color,
    times: lowered.filter((other) => other === color).length,
  }));
  return Array.from({ length: count }, () => {
    // The strict comparison keeps the earlier entry on a tie.
    const least = uses.reduce((best, entry) => (entry.times < best.times ? entry : best));
    // Counting each pick moves the next one on: with nothing used, three picks give "#3b82f6",
    // "#f97316" and "#10b981".
    least.times += 1;
    return least.color;
  });
}

export function leastUsedTagColor(used: readonly (string | null | undefined)[]): TagColor {
  const [color = TAG_COLOR_PALETTE[0]] = leastUsedTagColors(used, 1);
  return color;
}
