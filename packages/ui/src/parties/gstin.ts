import { stateOf } from "#shared/documents/gst-states.ts";

/** A GSTIN with the state that it names: tax goes by it, also where the shop has switched that field off. */
export function withStateOf(gstin: string): { gstin: string; state?: string } {
  const state = stateOf({ gstin })?.name;
  return state ? { gstin, state } : { gstin };
}
