export type MessageToMain =
  | { kind: "call"; id: number; channel: string; args: unknown[] }
  | { kind: "send"; channel: string; payload: unknown }
  /** An address that the page wants to open outside. */
  | { kind: "outside"; url: string }
  | { kind: "resized" }
  | { kind: "bridge-failed"; message: string };

export type MessageToPage =
  | { kind: "answer"; id: number; value: unknown }
  | { kind: "failure"; id: number; message: string }
  | { kind: "push"; channel: string; payload: unknown };
