import type { ReactNode } from "react";
import { useNavigate, useParams } from "react-router";
import type { CreateCustomer, CustomerResponse } from "#shared/commerce/customers.ts";
import { api } from "#ui/api/endpoints.ts";
import { CUSTOMER_QUERY_KEYS, useDeleteCustomer } from "#ui/data/customers.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useFresh } from "#ui/data/fresh.ts";
import { PARTY_DRAFT_FIELDS, type PartyDraft, pickDraftFields } from "#ui/data/party-draft.ts";
import { usePriceTiers } from "#ui/data/price-tiers.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { DeleteRecordButton } from "#ui/kit/record/delete-record-button.tsx";
import { FieldBones } from "#ui/kit/record/field-bones.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { FormBody } from "#ui/kit/record/sections.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { submitRecordForm, useRecordForm } from "#ui/kit/record/use-record-form.ts";
import { type PartyRoad, useSaveParty } from "#ui/parties/use-save-party.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { checkCustomer } from "./customer-form-checks.ts";
import { CustomerFormFields } from "./customer-form-fields.tsx";
import { CUSTOMER_FORM_DEFAULTS, customerFormValues, customerFromForm } from "./customer-form-values.ts";

const CUSTOMER_ROAD: PartyRoad<CreateCustomer, CustomerResponse> = {
  section: "customers",
  create: (customer, idempotencyKey) => api.customers.create({ ...customer, idempotencyKey }),
  search: (phone) => api.customers.list({ search: phone }),
  get: api.customers.get,
  update: api.customers.update,
  inputOf: (customer) => customerFromForm(customerFormValues(customer)),
};

interface CustomerFormPageProps {
  /** Whom to edit; embedded without one, the form makes a new customer. */
  customerId?: string | undefined;
  /** Closes the form; with it the form is a part of its host, without it a page. */
  onDone?: () => void;
  onSaved?: ((customer: CustomerResponse) => void) | undefined;
  initial?: PartyDraft | undefined;
  onDraftChange?: (draft: PartyDraft) => void;
  header?: ReactNode;
}

export function CustomerFormPage(props: CustomerFormPageProps) {
  const { customerId, onDone, onSaved, initial, onDraftChange, header } = props;
  const isEmbedded = customerId !== undefined || onDone !== undefined;
  const routeId = useParams().id;
  const id = isEmbedded ? customerId : routeId;
  const navigate = useNavigate();
  const close = onDone ?? (() => navigate(CUSTOMER_PATHS.list));

  const title = translate(id ? "customers.form.titleEdit" : "customers.form.titleNew");
  usePageHeader(title, undefined, true, undefined, undefined, undefined, !isEmbedded);
  useHideBanners(!isEmbedded);

  const customerKey = CUSTOMER_QUERY_KEYS.detail(id);
  const record = useFresh(customerKey, () => api.customers.get(id ?? ""), { enabled: id !== undefined });
  const stored = record.row && customerFromForm(customerFormValues(record.row));
  const rules = fieldRules(useFieldConfig("customer").data);
  const tiers = useTiersFor(record.row);
  const { form, isDirty } = useRecordForm({
    defaultValues: { ...CUSTOMER_FORM_DEFAULTS, ...pickDraftFields(initial, PARTY_DRAFT_FIELDS) },
    record: record.row,
    toValues: customerFormValues,
    check: (values) => checkCustomer(values, stored, rules, tiers.length > 0),
    onDraftChange,
  });

  const { save, isBusy: isSaving } = useSaveParty(CUSTOMER_ROAD, id, (saved) => {
    onSaved?.(saved);
    close();
  });
  const remove = useDeleteCustomer();
  const isBusy = isSaving || remove.isPending || remove.isSuccess;
  const submit = submitRecordForm(
    form,
    (values) => save(customerFromForm(values), stored),
    () => {},
  );

  const isLoading = id !== undefined && !record.row;
  const isArchived = record.row?.status === "inactive";
  return (
    <form noValidate className="flex h-full min-h-0 flex-1 flex-col" onSubmit={submit}>
      <RecordLayout
        onBack={close}
        backLabel={translate("common.back")}
        backGuide="customers.customer-form.back-btn"
      >
        <RecordTitle title={title} subtitle={record.row?.name} />
        <StatusPill
          tone={isArchived ? "archived" : "active"}
          label={translate(isArchived ? "common.record.archivedBadge" : "customers.form.statusActive")}
          title={translate("customers.form.statusInertHint")}
          guide="customers.customer-form.status-badge"
        />
        {id && isDirty && (
          <span className="text-label text-warning-ink">{translate("common.unsavedChanges")}</span>
        )}
        <span className="flex-1" />
        {id && (
          <DeleteRecordButton
            section="customers"
            guide="customers.customer-form"
            disabled={isBusy || isLoading}
            id={id}
            remove={remove}
            onDeleted={close}
          />
        )}
        <Button
          type="button"
          variant="ghost"
          onClick={close}
          {...guideId("customers.customer-form.discard-btn")}
        >
          {translate("common.cancel")}
        </Button>
        <Button
          leftIcon={<Icon name="check" />}
          loading={isBusy}
          disabled={isLoading}
          {...guideId("customers.customer-form.save-btn")}
        >
          {translate("common.formSaveChanges")}
        </Button>
      </RecordLayout>
      {header}
      <ListTabBar>
        <TabPill
          active
          label={translate("customers.form.tabDetails")}
          onClick={() => {}}
          guide="customers.customer-form.tab-details"
        />
        <TabPill
          inert
          label={translate("customers.form.tabFinancials")}
          onClick={() => {}}
          guide="customers.customer-form.tab-financials"
        />
        <TabPill
          inert
          label={translate("customers.form.tabLoyalty")}
          onClick={() => {}}
          guide="customers.customer-form.tab-loyalty"
        />
      </ListTabBar>
      {isLoading ? (
        record.error ? (
          <LoadFailed
            error={record.error}
            title={translate("customers.form.loadError")}
            refetch={record.retry}
          />
        ) : (
          <FieldBones />
        )
      ) : (
        <FormBody>
          <CustomerFormFields form={form} rules={rules} tiers={tiers} balanceDue={record.row?.balanceDue} />
        </FormBody>
      )}
    </form>
  );
}

/** The shop's tiers. It may have switched off the customer's own since; they keep it until it is changed. */
function useTiersFor(customer: CustomerResponse | undefined): { id: string; name: string }[] {
  const tiers = usePriceTiers().data ?? [];
  const { defaultPriceTierId: id, defaultPriceTierName: name } = customer ?? {};
  const isMissing = tiers.length > 0 && tiers.every((tier) => tier.id !== id);
  return id && name && isMissing ? [...tiers, { id, name }] : tiers;
}
