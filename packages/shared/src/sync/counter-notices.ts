import { z } from "zod";

const Text = z.string().nullish();

export const NumberedPaperSchema = z.object({
  number: z.string(),
  kind: z.enum(["invoice", "estimate", "draft"]),
});
export type NumberedPaper = z.output<typeof NumberedPaperSchema>;

/** One of two documents with the same number. */
const NamedDocumentSchema = z.object({
  id: Text,
  customerName: Text,
  total: Text,
  at: Text,
  /** Where it had to get another number in the books than on its paper. */
  bookedAs: Text,
});
export type NamedDocument = z.output<typeof NamedDocumentSchema>;

const CountAgainSchema = z.object({
  itemId: z.string(),
  name: z.string(),
  sold: z.number(),
  /** When its stock was changed. */
  changedAt: z.string(),
  /** What the books have now. */
  books: Text,
});
export type CountAgain = z.output<typeof CountAgainSchema>;

/** What a counter says until somebody has dealt with it, as it is kept on the disk. */
export const CounterNoticeSchema = z.discriminatedUnion("kind", [
  /** Of documents that were made here and are neither on this counter nor, when that is certain, in the shop's books. */
  z.object({
    kind: z.literal("missing numbers"),
    /** `isMissing`: the shop's books have been asked for it. */
    papers: z.array(NumberedPaperSchema.extend({ isMissing: z.literal(true).optional() })),
    isCertain: z.boolean(),
  }),
  z.object({
    kind: z.literal("number given twice"),
    number: z.string(),
    documents: z.array(NamedDocumentSchema),
  }),
  /** Sold before their stock was changed, and booked after it. */
  z.object({ kind: z.literal("count again"), goods: z.array(CountAgainSchema) }),
]);
export type CounterNotice = z.output<typeof CounterNoticeSchema>;

/** Who may say that it is dealt with. */
export const NOTICE_KEEPERS: Readonly<Record<CounterNotice["kind"], string>> = {
  "missing numbers": "billing.invoice.create",
  "number given twice": "settings.global",
  "count again": "inventory.stock.adjust",
};

/** There is one of each kind, but for numbers, which are dealt with one by one. */
export const noticeId = (notice: CounterNotice): string =>
  notice.kind === "number given twice" ? `${notice.kind} ${notice.number}` : notice.kind;
