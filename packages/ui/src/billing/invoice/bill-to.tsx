import { memo, useId, useState } from "react";
import { PosCustomerPicker } from "#ui/customers/pos-customer-picker.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { BillAddressBody } from "../details/address-body.tsx";
import { AddressCustomFields } from "../details/address-custom-fields.tsx";
import { BillTextField } from "../details/text-field.tsx";
import { type BillToDetail, useBillCustomFields } from "../details/use-bill-details.ts";
import { billExtraFieldSpecs, isAddressBlock, useBillFieldRules } from "../sale/field-specs.ts";

const GUIDE = "billing.invoice";

/** Whom the document is for, and where it and the goods go. */
export const InvoiceBillTo = memo(function InvoiceBillTo({ bill }: { bill: BillToDetail }) {
  const rules = useBillFieldRules();
  const specs = billExtraFieldSpecs(rules, useBillCustomFields());
  const [isUnfolded, setUnfolded] = useState(false);
  const bodyId = useId();
  const { customer, party, extras, setParty, setExtras } = bill;
  const hasAddresses = rules.anyShown("billingAddress", "shippingAddress");
  const isOpen = hasAddresses && isUnfolded;
  const blocks = {
    specs: specs.filter(isAddressBlock),
    extras,
    onExtras: setExtras,
    guidePrefix: GUIDE,
  };

  return (
    <section aria-label={translate("billing.invoice.billTo")} className="grid gap-3">
      <h2 className="-mb-2 text-label font-medium text-ink-2">{translate("billing.invoice.billTo")}</h2>
      <div className="flex items-start gap-2">
        <div className="min-w-0 max-w-136 flex-[2]">
          <PosCustomerPicker bill={bill} guide={GUIDE} />
        </div>
        {rules.isShown("customerEmail") && (
          <BillTextField
            type="email"
            value={party.email}
            onChange={(email) => setParty({ email })}
            placeholder={translate("billing.invoice.emailAddr")}
            maxLength={160}
            required={rules.isRequired("customerEmail")}
            field="customerEmail"
            disabled={customer !== null}
            guide={`${GUIDE}.walkin-email`}
            className="h-(--h-md)! max-w-68 flex-1"
          />
        )}
        {hasAddresses && (
          <Button
            variant="subtle"
            aria-expanded={isOpen}
            data-sale-field={isOpen ? undefined : "details"}
            aria-controls={bodyId}
            icon={isOpen ? "chevronUp" : "chevronDown"}
            onClick={() => setUnfolded(!isOpen)}
            guide={`${GUIDE}.address-toggle`}
          >
            {translate("billing.invoice.billingShippingAddress")}
          </Button>
        )}
      </div>
      {isOpen ? (
        <div id={bodyId}>
          <BillAddressBody
            details={bill}
            rules={rules}
            guidePrefix={GUIDE}
            extra={<AddressCustomFields {...blocks} bare />}
          />
        </div>
      ) : (
        <AddressCustomFields {...blocks} />
      )}
    </section>
  );
});
