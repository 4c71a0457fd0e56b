import { z } from "zod";

const Text = z.string().nullish();

/** What can be read of any document that a counter keeps for its server, whichever version has written it. */
export const KeptDocumentSchema = z.object({
  id: z.string(),
  number: z.object({ number: z.string() }).nullish(),
  customerName: Text,
  customerPhone: Text,
  /** Of a customer that was made here. */
  name: Text,
  phone: Text,
  lines: z
    .array(z.object({ itemName: z.string(), quantity: z.string(), uom: Text, lineTotal: z.string() }))
    .default([]),
  totals: z.object({ total: z.string() }).nullish(),
  payments: z.array(z.object({ method: z.string(), amount: z.string() })).default([]),
  createdAtClient: Text,
});

/** What a counter has found out of a document whose number the server calls taken; in the place of the server's own code. */
export const NUMBER_TAKEN = "NUMBER_TAKEN";
/** The server has not said by whom. It is asked again by itself. */
export const NUMBER_IN_DOUBT = "NUMBER_IN_DOUBT";

export const WAITING_KINDS = ["invoice", "estimate", "draft", "customer"] as const;

/** Something made on this counter that has not reached the server yet, with what became of it so far. */
export interface WaitingDocument extends z.output<typeof KeptDocumentSchema> {
  kind: (typeof WAITING_KINDS)[number];
  isRefused: boolean;
  /** In the server's words; null when it was never sent, or could not be. */
  reason: string | null;
  /** The server's code when it refused it, to whoever was signed in or for good. */
  refusedWith: string | null;
  /** It is for a shop that this counter has left. */
  formerShop: string | null;
  /** Without whom and what it is for: whoever reads it may see no bills. */
  isPartial?: true;
}

export function withoutContents(document: WaitingDocument): WaitingDocument {
  const nobody = { customerName: null, customerPhone: null, name: null, phone: null };
  return { ...document, ...nobody, lines: [], payments: [], isPartial: true };
}
