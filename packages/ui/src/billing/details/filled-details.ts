import type { BillPartyForm } from "#ui/data/buyer.ts";
import { hasPartyDetails } from "../sale/buyer.ts";
import type { BillExtrasForm } from "../sale/extras.ts";
import type { BillFieldSpec } from "../sale/field-specs.ts";
import { hasFieldValue } from "../sale/field-values.ts";

/** How many details stand behind the button: the addresses count as one, a yes or no as none. */
export function countFilledDetails(
  details: { party: BillPartyForm; extras: BillExtrasForm },
  fields: readonly BillFieldSpec[],
  hasAddresses: boolean,
): number {
  const { party, extras } = details;
  const filled = fields.filter((spec) =>
    spec.kind === "dispatch"
      ? extras.dispatch[spec.key].trim() !== ""
      : spec.def.fieldType !== "boolean" && hasFieldValue(extras.custom[spec.key]),
  );
  return filled.length + (hasAddresses && hasPartyDetails(party) ? 1 : 0);
}
