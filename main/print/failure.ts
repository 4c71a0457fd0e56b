import type { z } from "zod";

type PrintFailureKind =
  "not-configured" | "timeout" | "refused" | "unreachable" | "os-error" | "width-mismatch";

export class PrintFailure extends Error {
  override name = "PrintFailure";
  readonly kind: PrintFailureKind;

  constructor(kind: PrintFailureKind, message: string) {
    super(message);
    this.kind = kind;
  }
}

export const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

/** Only a message crosses to the page; the page reads the kind before the first bar. */
export function bridgeError(failure: unknown): Error {
  const reason = messageOf(failure);
  if (failure instanceof PrintFailure) return new Error(`${failure.kind}|${reason}`);
  return new Error(`os-error|${explainRefusal(reason) ?? reason}`);
}

export const firstProblem = (error: z.ZodError) => error.issues[0]?.message ?? "invalid";

/** What the page sent, checked against its record. `what` begins the sentence of a refusal. */
export function acceptPayload<Schema extends z.ZodType>(
  schema: Schema,
  payload: unknown,
  what: "The document" | "The print job",
): z.output<Schema> {
  const accepted = schema.safeParse(payload);
  if (accepted.success) return accepted.data;
  throw new PrintFailure("os-error", `${what} was malformed: ${firstProblem(accepted.error)}`);
}

const KNOWN_REASONS: [reason: RegExp, words: string][] = [
  [
    /invalid printer|printer not found|no printer/i,
    "That printer is no longer available. Choose it again in Settings - Printer.",
  ],
  [/^printer paused/, "That printer is paused on this computer. Resume it there, then print again."],
  [
    /^printer off/,
    "That printer is switched off or unplugged. Switch it on: what was sent before comes out by itself. Then print this again.",
  ],
  [
    /^print system stopped/,
    "The print system of this computer isn't running. Restart the computer, then print again.",
  ],
  [/no space left/i, "The disk of this computer is full. Make room on it, then print again."],
];

/** What a print queue or the disk said, in words for the cashier where its reason is a known one. */
export const explainRefusal = (reason: string) => KNOWN_REASONS.find(([known]) => known.test(reason))?.[1];

/** The words for a sheet that the system's print queue refused. */
export function describeFailure(reason: string): string {
  if (!reason) return "The printer did not accept the job.";
  return explainRefusal(reason) ?? `The printer did not accept the job (${reason}).`;
}
