import type { FormEvent, ReactNode } from "react";
import { useNavigate, useParams } from "react-router";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { errorText } from "#ui/api/errors.ts";
import { useCreateCustomer, useCustomer, useDeleteCustomer, useUpdateCustomer } from "#ui/data/customers.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { PARTY_DRAFT_FIELDS, type PartyDraft, pickDraftFields } from "#ui/data/party-draft.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { DeleteRecordButton } from "#ui/kit/record/delete-record-button.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { FormBody } from "#ui/kit/record/sections.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { useRecordForm } from "#ui/kit/record/use-record-form.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { CustomerFormFields } from "./customer-form-fields.tsx";
import {
  CUSTOMER_FORM_DEFAULTS,
  type CustomerFormValues,
  customerFormValues,
  customerFromForm,
} from "./customer-form-values.ts";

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

  const record = useCustomer(id);
  const rules = fieldRules(useFieldConfig("customer").data);
  const { form, isDirty } = useRecordForm({
    defaultValues: { ...CUSTOMER_FORM_DEFAULTS, ...pickDraftFields(initial, PARTY_DRAFT_FIELDS) },
    record: record.data,
    toValues: customerFormValues,
    onDraftChange,
  });

  const toast = useToast();
  const create = useCreateCustomer();
  const update = useUpdateCustomer(id ?? "");
  const remove = useDeleteCustomer();
  // Also when it is done: until the next screen is there, a second press would save once more.
  const isBusy = [create, update, remove].some(({ isPending, isSuccess }) => isPending || isSuccess);

  async function save(values: CustomerFormValues) {
    try {
      const saved = await (id ? update : create).mutateAsync(customerFromForm(values));
      toast({ tone: "success", message: translate(id ? "customers.form.saved" : "customers.form.created") });
      onSaved?.(saved);
      close();
    } catch (error) {
      toast({ tone: "error", message: errorText(error, "customers.form.loadError") });
    }
  }

  function submit(event: FormEvent) {
    // Events pass from a dialog to the form that it was opened from.
    event.stopPropagation();
    void form.handleSubmit(save)(event);
  }

  const isLoading = id !== undefined && !record.data;
  const isArchived = record.data?.status === "inactive";
  const { defaultPriceTierId: tierId, defaultPriceTierName: tierName } = record.data ?? {};
  return (
    <form noValidate className="flex h-full min-h-0 flex-1 flex-col" onSubmit={submit}>
      <RecordLayout
        onBack={close}
        backLabel={translate("common.back")}
        backGuide="customers.customer-form.back-btn"
      >
        <RecordTitle title={title} subtitle={record.data?.name} />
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
        <div className="flex flex-1 flex-col items-center justify-center gap-3">
          {record.isError ? (
            <LoadFailed
              error={record.error}
              title={translate("customers.form.loadError")}
              refetch={() => void record.refetch()}
            />
          ) : (
            <Spinner />
          )}
        </div>
      ) : (
        <FormBody>
          <CustomerFormFields
            form={form}
            rules={rules}
            ownTier={tierId && tierName ? { id: tierId, name: tierName } : undefined}
          />
        </FormBody>
      )}
    </form>
  );
}
