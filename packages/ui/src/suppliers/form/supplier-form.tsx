import { type ReactNode, useState } from "react";
import { useNavigate, useParams } from "react-router";
import type { CreateSupplier, SupplierResponse } from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useFresh } from "#ui/data/fresh.ts";
import { PARTY_DRAFT_FIELDS, type PartyDraft, pickDraftFields } from "#ui/data/party-draft.ts";
import { SUPPLIER_QUERY_KEYS, useDeleteSupplier } from "#ui/data/suppliers.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { DeleteRecordButton } from "#ui/kit/record/delete-record-button.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { FormBody, SectionCard } from "#ui/kit/record/sections.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { submitRecordForm, useRecordForm } from "#ui/kit/record/use-record-form.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { type PartyRoad, useSaveParty } from "#ui/parties/use-save-party.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { SupplierBankingTab } from "./banking-tab.tsx";
import { checkSupplier } from "./check.ts";
import { SupplierDetailsTab } from "./details-tab.tsx";
import { SupplierTermsTab } from "./terms-tab.tsx";
import { SUPPLIER_FORM_DEFAULTS, supplierFormToInput, supplierToFormValues } from "./values.ts";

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

const SUPPLIER_ROAD: PartyRoad<CreateSupplier, SupplierResponse> = {
  section: "suppliers",
  create: api.suppliers.create,
  search: (phone) => api.suppliers.list({ search: phone }),
  get: api.suppliers.get,
  update: api.suppliers.update,
  inputOf: (supplier) => supplierFormToInput(supplierToFormValues(supplier), true),
  wholeLists: ["contactPersons", "customFields"],
};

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
  const supplierKey = SUPPLIER_QUERY_KEYS.detail(id);
  const record = useFresh(supplierKey, () => api.suppliers.get(id ?? ""), { enabled: id !== undefined });
  const stored = record.row && SUPPLIER_ROAD.inputOf(record.row);
  const title = translate(id ? "suppliers.form.titleEdit" : "suppliers.form.titleNew");
  usePageHeader(record.row?.name ?? title, undefined, true, undefined, undefined, undefined, !isEmbedded);
  useHideBanners(!isEmbedded);

  const rules = fieldRules(useFieldConfig("supplier").data);
  const { form, isDirty } = useRecordForm({
    defaultValues: { ...SUPPLIER_FORM_DEFAULTS, ...pickDraftFields(initial, PARTY_DRAFT_FIELDS) },
    record: record.row,
    toValues: supplierToFormValues,
    check: (values) => checkSupplier(values, stored, rules),
    onDraftChange,
  });

  const [chosenTab, setTab] = useState<Tab>("details");
  const tabs = TABS.filter((tab) => tab.id === "details" || rules.isSectionShown(tab.id));
  const tab = tabs.find((shown) => shown.id === chosenTab)?.id ?? "details";
  const status = form.watch("status");

  const { save, isBusy: isSaving } = useSaveParty(SUPPLIER_ROAD, id, (saved) => {
    onSaved?.(saved);
    close();
  });
  const remove = useDeleteSupplier();
  const isBusy = isSaving || remove.isPending || remove.isSuccess;
  const submit = submitRecordForm(
    form,
    (values) => save(supplierFormToInput(values, id !== undefined), stored),
    (field) => setTab(tabOf(field)),
  );

  if (id !== undefined && !record.row) {
    return (
      <div className="flex h-full flex-1 flex-col items-center justify-center gap-3">
        {record.error ? (
          <LoadFailed
            error={record.error}
            title={translate("suppliers.form.loadError")}
            refetch={record.retry}
          />
        ) : (
          <Spinner size="lg" />
        )}
      </div>
    );
  }

  return (
    <form noValidate className="flex h-full min-h-0 flex-1 flex-col" onSubmit={submit}>
      <RecordLayout onBack={close} backLabel={translate("common.back")} backGuide={`${GUIDE}.back-btn`}>
        <RecordTitle title={title} subtitle={record.row?.name} />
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
