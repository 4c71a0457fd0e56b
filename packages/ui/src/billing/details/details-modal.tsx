/*
 * Lays out the dialog for the details that have no place on the billing screen. The given fields
 * are split in two: address blocks join the billing and shipping addresses, and the rest go under
 * a heading of their own. Inputs write straight to `details` through `setParty` and `setExtras`,
 * so there is no draft to save or throw away, and the footer button does the same as closing.
 */
import { useId } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import {
  ADDRESS_FIELD_KEYS,
  type BillFieldSpec,
  isAddressBlock,
  useBillFieldRules,
} from "../sale/field-specs.ts";
import { BillAddressBody } from "./address-body.tsx";
import { AddressCustomFields } from "./address-custom-fields.tsx";
import { BillExtraFieldInput } from "./extra-field-input.tsx";
import { BillTextField } from "./text-field.tsx";
import type { BillToDetail } from "./use-bill-details.ts";

interface AdditionalDetailsModalProps {
  open: boolean;
  onClose: () => void;
  details: BillToDetail;
  /** The fields that have no place of their own on the screen. */
  fields: readonly BillFieldSpec[];
}

/**
 * Starts the guide ids of the dialog and of the fields inside it, so those parts share one prefix.
 */
const PREFIX = "billing.pos-details";

/** Everything else that a bill may carry. What is typed holds at once. */
export function AdditionalDetailsModal({ open, onClose, details, fields }: AdditionalDetailsModalProps) {
  const rules = useBillFieldRules();
  const { customer, party, extras, setParty, setExtras } = details;
  // `simple` and `blocks.specs` use the same test in opposite senses, so a field lands in exactly
  // one of them.
  const simple = fields.filter((spec) => !isAddressBlock(spec));
  // Kept as one object because both branches below draw the same blocks. Where the shop shows an
  // address field they go `bare` into the address body; otherwise they bring their own grid, or
  // nothing when there are no specs.
  const blocks = {
    specs: fields.filter(isAddressBlock),
    extras,
    onExtras: setExtras,
    guidePrefix: PREFIX,
  };
  const email = translate("billing.invoice.emailAddr");

  // The email is locked as soon as a customer is chosen, since it then belongs to that customer's
  // record. The heading of the other details appears only when there is at least one such field.
  return (
    <Modal
      open={open}
      onClose={onClose}
      size="xl"
      title={translate("billing.pos.additionalDetails")}
      guide={`${PREFIX}.modal`}
      footer={<Button onClick={onClose}>{translate("billing.pos.additionalDone")}</Button>}
    >
      <div className="grid gap-4">
        {rules.anyShown(...ADDRESS_FIELD_KEYS) ? (
          <>
            <Heading>{translate("billing.invoice.billingShippingAddress")}</Heading>
            {rules.isShown("customerEmail") && (
              <BillTextField
                type="email"
                value={party.email}
                onChange={(text) => setParty({ email: text })}
                placeholder={email}
                maxLength={160}
                required={rules.isRequired("customerEmail")}
                field="customerEmail"
                disabled={customer !== null}
                guide={`${PREFIX}.email`}
                className="max-w-84"
              />
            )}
            <BillAddressBody
              details={details}
              rules={rules}
              guidePrefix={PREFIX}
              extra={<AddressCustomFields {...blocks} bare />}
            />
          </>
        ) : (
          <AddressCustomFields {...blocks} />
        )}
        {simple.length > 0 && (
          <>
            <Heading>{translate("billing.pos.otherDetails")}</Heading>
            <div className="grid grid-cols-[repeat(auto-fill,minmax(13rem,1fr))] gap-3">
              {simple.map((spec) => (
                <LabelledField key={spec.key} spec={spec} details={details} />
              ))}
            </div>
          </>
        )}
      </div>
    </Modal>
  );
}

/**
 * Takes a plain string, so callers pass text that is translated already.
 */
const Heading = ({ children }: { children: string }) => (
  <h3 className="text-read font-semibold">{children}</h3>
);

/**
 * A component of its own so that `useId` runs once per field and each label gets an id of its own.
 * The fieldset names itself by that id, as the visible label is a span and not tied to an input.
 */
function LabelledField({ spec, details }: { spec: BillFieldSpec; details: BillToDetail }) {
  const id = useId();
  return (
    <fieldset aria-labelledby={id} className="grid min-w-0 gap-1">
      <span id={id} className="text-label font-medium text-ink-2">
        {spec.label}
        {spec.required && <span className="text-danger-ink"> *</span>}
      </span>
      <BillExtraFieldInput
        spec={spec}
        extras={details.extras}
        onExtras={details.setExtras}
        variant="box"
        guidePrefix={PREFIX}
      />
    </fieldset>
  );
}
