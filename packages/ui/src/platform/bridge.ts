import type { TobrenkBridge } from "#bridge/types.ts";
import { CounterError } from "#ui/api/errors.ts";

declare global {
  interface Window {
    tobrenk?: TobrenkBridge;
  }
}

let found: TobrenkBridge | undefined;

/** The main process's calls. Found and checked once; every failure arrives with a message fit to show. */
export function getBridge(): TobrenkBridge {
  if (!found) {
    const bridge = window.tobrenk;
    if (bridge?.kind !== "desktop") {
      throw new Error("The shell's bridge script is missing: the page was loaded without it.");
    }
    found = cleanBridge(bridge);
  }
  return found;
}

/**
 * The message of a failure without what the transport puts in front of it. A print failure keeps its
 * kind: "not-configured|This counter has no receipt printer set up."
 */
export function cleanBridgeError(error: unknown): string {
  const message = error instanceof Error ? error.message : String(error);
  return message.replace(/^Error invoking remote method '[^']*':\s*/, "").replace(/^[A-Za-z]*Error:\s*/, "");
}

export async function callCleaned<Answer>(call: () => Promise<Answer>): Promise<Answer> {
  try {
    return await call();
  } catch (error) {
    throw new CounterError(cleanBridgeError(error), { cause: error });
  }
}

/** The same record, where every function that answers with a promise fails with a cleaned message. */
export function cleanBridge<Family extends object>(family: Family): Family {
  const members = Object.entries(family).map(([name, member]) => {
    if (typeof member === "function") return [name, cleaned(member)];
    return [name, typeof member === "object" && member ? cleanBridge(member) : member];
  });
  // Every member keeps its type; the compiler cannot follow that through the list.
  return Object.fromEntries(members) as Family;
}

function cleaned(call: (...given: unknown[]) => unknown) {
  return (...given: unknown[]) => {
    const answer = call(...given);
    return answer instanceof Promise ? callCleaned(() => answer) : answer;
  };
}
