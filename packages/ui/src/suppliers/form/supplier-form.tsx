/*
 * Puts together the tabbed form that creates or edits a supplier. The SUPPLIER record hands
 * usePartyForm and useSaveParty the api calls, the defaults and the two converters between a
 * stored supplier and the typed values. usePartyForm returns the form, whose values the tabs read
 * and change, and the frame that PartyFormFrame draws around them. The field rules decide which
 * tabs are offered and also take part in the check. When a field has to be shown, its name is
 * mapped back to a tab, so that the right one opens.
 */
import { useState } from "react";
import {
  type CreateSupplier,
  SUPPLIER_ACCOUNT_TYPES,
  type SupplierResponse,
} from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { tabPills } from "#ui/kit/list/tab-pill.tsx";
import { Field, Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { type OpenPartyForm, PartyFormFrame, partyForm, usePartyForm } from "#ui/parties/party-form.tsx";
import { type PartyKind, useSaveParty } from "#ui/parties/use-save-party.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { SupplierDetailsTab } from "./details-tab.tsx";
import { type SupplierFormControl, supplierFields } from "./fields.ts";
import { SupplierTermsTab } from "./terms-tab.tsx";
import {
  checkSupplier,
  SUPPLIER_FORM_DEFAULTS,
  type SupplierFormValues,
  supplierFormToInput,
  supplierToFormValues,
} from "./values.ts";

const GUIDE = "suppliers.supplier-form";
const TABS = [
  { key: "details", labelKey: "suppliers.form.tabDetails" },
  { key: "banking", labelKey: "suppliers.form.tabBanking" },
  { key: "terms", labelKey: "suppliers.form.tabTerms" },
] as const;

type Tab = (typeof TABS)[number]["key"];

/**
 * These are plain strings, so the compiler does not notice when a field is renamed or moves to
 * another tab. Such a change has to be repeated here by hand.
 */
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
/**
 * The whole name is compared: "ifscCode" gives "banking", "creditDays" gives "terms", and "name",
 * which stands in neither list, falls through to "details".
 */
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

/**
 * FormOfSupplier is declared further down. This works because function declarations are hoisted; a
 * const arrow in its place would throw while the module loads.
 */
export const SupplierForm = partyForm(SUPPLIER_ROUTES.list, FormOfSupplier);

/**
 * Without an id the supplier is new, and both the status pill and the archive card are left out.
 */
function FormOfSupplier(opened: OpenPartyForm<SupplierResponse>) {
  const { id } = opened;
  const rules = fieldRules(useFieldConfig("supplier").data);
  // Holds the tab that was asked for, which need not be the one on screen: `tab` below is worked
  // out from it on each render.
  const [chosenTab, setTab] = useState<Tab>("details");
  // Details stays whatever the rules say, so the list is never empty and the fallback below always
  // names an offered tab.
  const tabs = TABS.filter(({ key }) => key === "details" || rules.isSectionShown(key));
  // If "banking" was chosen and the rules then hide that section, find gives undefined and
  // "details" is shown. The choice itself is kept, so banking comes back once the section is shown
  // again.
  const tab = tabs.find(({ key }) => key === chosenTab)?.key ?? "details";
  const { form, frame } = usePartyForm(SUPPLIER, opened, {
    // `stored` is undefined for a new supplier, and checkSupplier takes that as the sign to leave
    // the status out of the request it checks.
    check: (values, stored) => checkSupplier(values, stored, rules),
    openTabOf: (field) => setTab(tabOf(field)),
    save: useSaveParty(SUPPLIER, id),
    failure: "suppliers.form.loadError",
  });
  const { status } = form.values;
  // What a click on the pill switches to. The click only changes the form value, and does nothing
  // while the form is busy.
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
      tabs={tabPills(tabs, { open: tab, onOpen: setTab, guide: GUIDE })}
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

function SupplierBankingTab({ form }: { form: SupplierFormControl }) {
  // Gives the props of a field by its name, ready to spread. The uppercase class on ifscCode
  // changes only how the text looks; the value keeps the letters as typed until
  // supplierFormToInput passes it through gstinText.
  const field = supplierFields(form);
  return (
    <SectionCard title={translate("suppliers.form.sectionBank")} density="default">
      <FieldGrid cols={2}>
        <Text {...field("bankName")} />
        <Text {...field("accountHolderName")} />
        <Text {...field("accountNumber")} mono />
        <Field {...field("accountType")}>
          {(control) => (
            <SelectInput {...control}>
              <Options
                of={SUPPLIER_ACCOUNT_TYPES}
                text={(type) => translate(`suppliers.accountType.${type}`)}
              />
            </SelectInput>
          )}
        </Field>
        <Field {...field("ifscCode")}>
          {(control) => <TextInput {...control} mono className="uppercase placeholder:normal-case" />}
        </Field>
        <Text {...field("branchName")} />
      </FieldGrid>
      <Text {...field("upiId")} optionalNote={translate("common.optionalNote")} />
      <p className="text-label text-ink-3">{translate("suppliers.form.bankNote")}</p>
    </SectionCard>
  );
}
