/*
 * Shows a button that opens the further details of a bill, with a badge that counts the filled
 * ones. The field rules and the overflow list decide whether there is anything to open. The button
 * holds only the open state; the values live in `details`, which the count and the dialog both
 * read, so the badge follows what is typed.
 */
import { useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { ADDRESS_FIELD_KEYS, type BillFieldSpec, useBillFieldRules } from "../sale/field-specs.ts";
import { countFilledDetails } from "./filled-details.ts";
import type { BillToDetail } from "./use-bill-details.ts";

/**
 * The dynamic import keeps the dialog's code out of the module that draws the button.
 */
const AdditionalDetailsModal = onDemand(
  async () => (await import("./details-modal.tsx")).AdditionalDetailsModal,
);

interface BillDetailsButtonProps {
  details: BillToDetail;
  /** The fields that did not fit on the screen. */
  overflow: readonly BillFieldSpec[];
  compact?: boolean;
  guide?: string;
}

/** Leads to the details of a bill that the screen has no room for, and says how many are filled. */
export function BillDetailsButton(props: BillDetailsButtonProps) {
  const { details, overflow, compact = false, guide = "billing.pos-details.open" } = props;
  const rules = useBillFieldRules();
  const [open, setOpen] = useState(false);
  const hasAddresses = rules.anyShown(...ADDRESS_FIELD_KEYS);
  // Stands below the hooks, because React needs them to run in the same order in each render, also
  // when nothing is shown.
  if (!hasAddresses && overflow.length === 0) return null;

  // The addresses add at most 1: two filled overflow fields and a filled address give 3. At 0 the
  // badge is left out.
  const count = countFilledDetails(details, overflow, hasAddresses);
  const label = translate("billing.pos.additionalDetails");
  return (
    <>
      <button
        type="button"
        title={label}
        aria-label={label}
        className="inline-flex flex-none items-center gap-1 rounded-(--radius-sm) text-label font-medium text-accent-ink hover:underline"
        onClick={() => setOpen(true)}
        data-sale-field="details"
        {...guideId(guide)}
      >
        <Icon name="sliders" size={14} />
        {!compact && label}
        {count > 0 && <span className="badge badge-accent h-4">{count}</span>}
      </button>
      <AdditionalDetailsModal
        open={open}
        onClose={() => setOpen(false)}
        details={details}
        fields={overflow}
      />
    </>
  );
}
