import { useState } from "react";
import type { CreateSupplier, SupplierResponse } from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useWrite } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { SectionCard } from "#ui/kit/record/sections.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { type OpenPartyForm, PartyFormFrame, partyForm, usePartyForm } from "#ui/parties/party-form.tsx";
import type { PartyKind } from "#ui/parties/use-save-party.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { SupplierBankingTab } from "./banking-tab.tsx";
import { checkSupplier } from "./check.ts";
import { SupplierDetailsTab } from "./details-tab.tsx";
import { SupplierTermsTab } from "./terms-tab.tsx";
import {
  SUPPLIER_FORM_DEFAULTS,
  type SupplierFormValues,
  supplierFormToInput,
  supplierToFormValues,
} from "./values.ts";

const GUIDE = "suppliers.supplier-form";
const TABS = [
  { id: "details", labelKey: "suppliers.form.tabDetails" },
  { id: "banking", labelKey: "suppliers.form.tabBanking" },
  { id: "terms", labelKey: "suppliers.form.tabTerms" },
] as const;

type Tab = (typeof TABS)[number]["id"];

const BANKING_FIELDS = [
  "bankName",
  "accountHolderName",
  "accountNumber",
  "accountType",
  "ifscCode",
  "branchName",
  "upiId",
];
const TERMS_FIELDS = ["creditDays", "minimumOrderValue", "tdsRate", "customFields"];
const tabOf = (field: string): Tab =>
  BANKING_FIELDS.includes(field) ? "banking" : TERMS_FIELDS.includes(field) ? "terms" : "details";

const SUPPLIER: PartyKind<SupplierFormValues, CreateSupplier, SupplierResponse> = {
  section: "suppliers",
  guide: GUIDE,
  create: api.suppliers.create,
  search: (phone) => api.suppliers.list({ search: phone }),
  get: api.suppliers.get,
  update: api.suppliers.update,
  defaults: SUPPLIER_FORM_DEFAULTS,
  toValues: supplierToFormValues,
  toInput: supplierFormToInput,
  wholeLists: ["contactPersons", "customFields"],
};

export const SupplierForm = partyForm(SUPPLIER_ROUTES.list, FormOfSupplier);

function FormOfSupplier(opened: OpenPartyForm<SupplierResponse>) {
  const { id } = opened;
  const rules = fieldRules(useFieldConfig("supplier").data);
  const [chosenTab, setTab] = useState<Tab>("details");
  const tabs = TABS.filter((tab) => tab.id === "details" || rules.isSectionShown(tab.id));
  const tab = tabs.find((shown) => shown.id === chosenTab)?.id ?? "details";
  const { form, frame } = usePartyForm(SUPPLIER, opened, {
    check: (values, stored) => checkSupplier(values, stored, rules),
    openTabOf: (field) => setTab(tabOf(field)),
    remove: useWrite(api.suppliers.delete),
  });
  const { status } = form.values;
  const other = status === "active" ? "inactive" : "active";

  return (
    <PartyFormFrame
      frame={frame}
      status={
        id && (
          <StatusPill
            tone={status}
            label={translate(
              status === "active" ? "suppliers.form.statusActive" : "suppliers.form.statusInactive",
            )}
            title={translate("suppliers.form.statusHint")}
            onClick={() => form.isBusy || form.change({ status: other })}
            guide={`${GUIDE}.status-badge`}
          />
        )
      }
      tabs={tabs.map(({ id: name, labelKey }) => (
        <TabPill
          key={name}
          label={translate(labelKey)}
          active={tab === name}
          onClick={() => setTab(name)}
          guide={`${GUIDE}.tab-${name}`}
        />
      ))}
      tab={tab}
    >
      {() => (
        <>
          {tab === "details" && <SupplierDetailsTab form={form} rules={rules} />}
          {tab === "banking" && <SupplierBankingTab form={form} />}
          {tab === "terms" && <SupplierTermsTab form={form} />}
          {id && (
            <SectionCard
              inert
              title={translate("suppliers.form.archiveTitle")}
              subtitle={translate("suppliers.form.archiveHint")}
            >
              <Button
                type="button"
                variant="ghost"
                disabled
                className="self-start"
                icon="clipboard"
                guide={`${GUIDE}.archive-btn`}
              >
                {translate("suppliers.form.archiveTitle")}
              </Button>
            </SectionCard>
          )}
        </>
      )}
    </PartyFormFrame>
  );
}
