import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine, DetailValue, NotStoredHereMark } from "#ui/kit/record/detail-line.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";

interface CustomerDetailsGridProps {
  customer: CustomerResponse;
  /** The record is the counter's own copy, which holds less. */
  offline: boolean;
}

export function CustomerDetailsGrid({ customer, offline }: CustomerDetailsGridProps) {
  const { city, state, creditLimit, tags, defaultPriceTierId } = customer;
  return (
    <div className="grid gap-x-8 sm:grid-cols-2">
      <DetailBlock label={translate("customers.viewModal.contact")}>
        <DetailValue label={translate("customers.form.phone")} value={customer.phone} />
        <DetailValue label={translate("customers.form.email")} value={customer.email} notStored={offline} />
        <DetailValue label={translate("customers.viewModal.whatsapp")} value={null} />
        <DetailValue
          label={translate("customers.form.city")}
          value={[city, state].filter(Boolean).join(", ")}
          notStored={offline}
        />
        <DetailValue
          label={translate("customers.form.pincode")}
          value={customer.pincode}
          mono
          notStored={offline}
        />
      </DetailBlock>
      <DetailBlock label={translate("customers.viewModal.business")}>
        <DetailValue
          label={translate("customers.form.companyName")}
          value={customer.companyName}
          notStored={offline}
        />
        <DetailValue
          label={translate("customers.form.gstin")}
          value={customer.gstin}
          mono
          notStored={offline}
        />
        <DetailValue
          label={translate("customers.viewModal.priceTier")}
          value={customer.defaultPriceTierName}
          notStored={offline && defaultPriceTierId !== null}
        />
        <DetailValue
          label={translate("customers.form.creditLimit")}
          value={creditLimit && formatRupeesRounded(creditLimit)}
          mono
          notStored={offline}
        />
        <DetailLine label={translate("customers.form.tags")}>
          {offline ? (
            <NotStoredHereMark />
          ) : tags.length === 0 ? (
            "-"
          ) : (
            <span className="flex flex-wrap gap-1">
              {tags.map(({ id, name }) => (
                <span key={id} className="badge badge-neutral">
                  {name}
                </span>
              ))}
            </span>
          )}
        </DetailLine>
      </DetailBlock>
    </div>
  );
}
