import { type ReactNode, useState } from "react";
import { useNavigate, useParams } from "react-router";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { errorText } from "#ui/api/errors.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { PARTY_DRAFT_FIELDS, type PartyDraft, pickDraftFields } from "#ui/data/party-draft.ts";
import { useCreateSupplier, useDeleteSupplier, useSupplier, useUpdateSupplier } from "#ui/data/suppliers.ts";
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
import { FormBody, SectionCard } from "#ui/kit/record/sections.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { submitRecordForm, useRecordForm } from "#ui/kit/record/use-record-form.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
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

export interface SupplierFormProps {
  /** Whom to edit; embedded without one, the form makes a new supplier. */
  supplierId?: string | undefined;
  /** Closes the form; with it the form is a part of its host, without it a page. */
  onDone?: () => void;
  onSaved?: ((supplier: SupplierResponse) => void) | undefined;
  initial?: PartyDraft | undefined;
  onDraftChange?: (draft: PartyDraft) => void;
  header?: ReactNode;
}

export function SupplierForm(props: SupplierFormProps) {
  const { supplierId, onDone } = props;
  const isEmbedded = supplierId !== undefined || onDone !== undefined;
  const routeId = useParams().id;
  const id = isEmbedded ? supplierId : routeId;
  const navigate = useNavigate();
  const close = onDone ?? (() => void navigate(SUPPLIER_ROUTES.list));
  // The key: what one supplier's form holds must never be saved as another one.
  return <FormOfSupplier {...props} key={id} id={id} isEmbedded={isEmbedded} close={close} />;
}

interface FormOfSupplierProps extends SupplierFormProps {
  /** None for a new supplier. */
  id: string | undefined;
  isEmbedded: boolean;
  close: () => void;
}

function FormOfSupplier(props: FormOfSupplierProps) {
  const { id, isEmbedded, close, onSaved, initial, onDraftChange, header } = props;
  const record = useSupplier(id);
  const title = translate(id ? "suppliers.form.titleEdit" : "suppliers.form.titleNew");
  usePageHeader(record.data?.name ?? title, undefined, true, undefined, undefined, undefined, !isEmbedded);
  useHideBanners(!isEmbedded);

  const rules = fieldRules(useFieldConfig("supplier").data);
  const { form, isDirty } = useRecordForm({
    defaultValues: { ...SUPPLIER_FORM_DEFAULTS, ...pickDraftFields(initial, PARTY_DRAFT_FIELDS) },
    record: record.data,
    toValues: supplierToFormValues,
    check: (values) => checkSupplier(values, rules),
    onDraftChange,
  });

  const [chosenTab, setTab] = useState<(typeof TABS)[number]["id"]>("details");
  const tabs = TABS.filter((tab) => tab.id === "details" || rules.isSectionShown(tab.id));
  const tab = tabs.find((shown) => shown.id === chosenTab)?.id ?? "details";
  const status = form.watch("status");

  const toast = useToast();
  const create = useCreateSupplier();
  const update = useUpdateSupplier(id ?? "");
  const remove = useDeleteSupplier();
  // Also when it is done: until the next screen is there, a second press would save once more.
  const isBusy = [create, update, remove].some(({ isPending, isSuccess }) => isPending || isSuccess);

  async function save(values: SupplierFormValues) {
    try {
      const input = supplierFormToInput(values, id !== undefined);
      const saved = await (id ? update : create).mutateAsync(input);
      toast({ tone: "success", message: translate(id ? "suppliers.form.saved" : "suppliers.form.created") });
      onSaved?.(saved);
      close();
    } catch (error) {
      toast({ tone: "error", message: errorText(error, "suppliers.form.loadError") });
    }
  }

  if (id !== undefined && !record.data) {
    return (
      <div className="flex h-full flex-1 flex-col items-center justify-center gap-3">
        {record.isError ? (
          <LoadFailed
            error={record.error}
            title={translate("suppliers.form.loadError")}
            refetch={() => void record.refetch()}
          />
        ) : (
          <Spinner size="lg" />
        )}
      </div>
    );
  }

  return (
    <form
      noValidate
      className="flex h-full min-h-0 flex-1 flex-col"
      onSubmit={submitRecordForm(form, save, () => setTab("details"))}
    >
      <RecordLayout onBack={close} backLabel={translate("common.back")} backGuide={`${GUIDE}.back-btn`}>
        <RecordTitle title={title} subtitle={record.data?.name} />
        {id && (
          <StatusPill
            tone={status}
            label={translate(
              status === "active" ? "suppliers.form.statusActive" : "suppliers.form.statusInactive",
            )}
            title={translate("suppliers.form.statusHint")}
            onClick={() =>
              form.setValue("status", status === "active" ? "inactive" : "active", { shouldDirty: true })
            }
            guide={`${GUIDE}.status-badge`}
          />
        )}
        {id && isDirty && (
          <span className="text-label text-warning-ink">{translate("common.unsavedChanges")}</span>
        )}
        <span className="flex-1" />
        {id && (
          <DeleteRecordButton
            section="suppliers"
            guide={GUIDE}
            disabled={isBusy}
            id={id}
            remove={remove}
            onDeleted={close}
          />
        )}
        <Button type="button" variant="ghost" onClick={close} {...guideId(`${GUIDE}.discard-btn`)}>
          {translate("common.cancel")}
        </Button>
        <Button leftIcon={<Icon name="check" />} loading={isBusy} {...guideId(`${GUIDE}.save-btn`)}>
          {translate("common.save")} <ShortcutKey id="save" />
        </Button>
      </RecordLayout>
      {header}
      <ListTabBar>
        {tabs.map(({ id: name, labelKey }) => (
          <TabPill
            key={name}
            label={translate(labelKey)}
            active={tab === name}
            onClick={() => setTab(name)}
            guide={`${GUIDE}.tab-${name}`}
          />
        ))}
      </ListTabBar>
      <FormBody key={tab}>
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
              leftIcon={<Icon name="clipboard" />}
              {...guideId(`${GUIDE}.archive-btn`)}
            >
              {translate("suppliers.form.archiveTitle")}
            </Button>
          </SectionCard>
        )}
      </FormBody>
    </form>
  );
}
