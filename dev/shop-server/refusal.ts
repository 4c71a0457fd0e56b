/** What the server says no with; the frame turns it into the reply. */
export class Refusal extends Error {
  readonly status: number;
  readonly code: string;
  /** Further members of a sign-in refusal, such as the attempts that remain. */
  readonly details: Record<string, unknown>;

  constructor(status: number, code: string, message: string, details: Record<string, unknown> = {}) {
    super(message);
    this.status = status;
    this.code = code;
    this.details = details;
  }
}

export const invalid = (message: string) => new Refusal(400, "VALIDATION_ERROR", message);
export const notFound = (what: string) => new Refusal(404, "NOT_FOUND", `${what} was not found`);
export const conflict = (message: string) => new Refusal(409, "CONFLICT", message);
export const forbidden = (message: string) => new Refusal(403, "FORBIDDEN", message);
