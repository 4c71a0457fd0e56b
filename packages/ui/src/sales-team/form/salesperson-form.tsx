import { useState } from "react";
import { Link } from "react-router";
import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { pickDraftFields } from "#ui/data/party-draft.ts";
import { readOf } from "#ui/data/reads.ts";
import { useCreateSalesperson } from "#ui/data/salespersons.ts";
import { useUpdate, useWrite } from "#ui/data/writes.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { useShownInList } from "#ui/kit/list/list-state.ts";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { DeleteRecordButton } from "#ui/kit/record/delete-record-button.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { FormBody } from "#ui/kit/record/sections.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { heardBy, type OpenPartyForm, partyForm } from "#ui/parties/party-form.tsx";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { useShopModules } from "#ui/session/modules.ts";
import { SALESPERSON_LIST_ID } from "../list/list.tsx";
import { SalespersonDetailsSection } from "./details-section.tsx";
import { SalespersonPlanSection } from "./plan-section.tsx";
import {
  checkSalesperson,
  SALESPERSON_DRAFT_KEYS,
  SALESPERSON_FORM_DEFAULTS,
  type SalespersonFormValues,
  salespersonInput,
  salespersonToValues,
} from "./values.ts";

const GUIDE = "salespersons.salesperson-form";

export const SalespersonFormScreen = partyForm(SALES_TEAM_ROUTES.list, FormOfSalesperson);

function FormOfSalesperson(opened: OpenPartyForm<SalespersonResponse>) {
  const { id, isEmbedded, close, closeSaved, list, initial, onDraftChange, header } = opened;
  const record = useFresh(readOf(api.salespersons.get, id));
  const title = id
    ? record.row?.name || translate("salespersons.form.titleEdit")
    : translate("salespersons.form.titleNew");
  usePageHeader({ title, hideChrome: true, enabled: !isEmbedded });
  useHideBanners(!isEmbedded);

  const hasCommission = useShopModules().commissionEnabled !== false;
  const [chosenTab, setTab] = useState<"details" | "commission">("details");
  const tab = hasCommission ? chosenTab : "details";

  const toast = useToast();
  const showInList = useShownInList(SALESPERSON_LIST_ID);
  const create = useCreateSalesperson();
  const update = useUpdate(api.salespersons.update);
  const remove = useWrite(api.salespersons.delete);
  const rules = fieldRules(useFieldConfig("salesperson").data);
  const [blank] = useState({
    ...SALESPERSON_FORM_DEFAULTS,
    ...pickDraftFields(initial, SALESPERSON_DRAFT_KEYS),
  });
  const stored = record.row && salespersonToValues(record.row);
  const before = stored && salespersonInput(stored, true);
  const editing = useEditing<SalespersonFormValues, SalespersonResponse>(useDraft(stored ?? blank), {
    check: (values) => checkSalesperson(values, before, rules),
    tellsOnLeave: true,
    openTabOf: () => setTab("details"),
    isHosted: isEmbedded,
    send: (values) =>
      id && before
        ? update.mutateAsync({ id, input: changedFields(before, salespersonInput(values, true)) })
        : create.mutateAsync(salespersonInput(values, false)),
    isToldAside: true,
    done(saved) {
      if (!id && !isEmbedded) showInList(saved.name, saved.phone, saved.code);
      const message = translate(id ? "salespersons.form.updated" : "salespersons.form.created");
      toast({ tone: "success", message });
      return closeSaved ?? list;
    },
  });
  const form = heardBy<SalespersonFormValues, typeof editing>(onDraftChange, editing);
  const { status } = form.values;
  const isBusy = form.isBusy || remove.isPending || remove.isSuccess;

  if (id !== undefined && !record.row) {
    return (
      <DetailPending
        error={record.error}
        title={translate("salespersons.form.loadError")}
        refetch={record.retry}
      />
    );
  }

  return (
    <form
      noValidate
      ref={form.frame}
      className="flex h-full min-h-0 flex-1 flex-col"
      onSubmit={form.onSubmit}
    >
      <RecordLayout onBack={close} backLabel={translate("common.back")} backGuide={`${GUIDE}.back-btn`}>
        <div className="flex min-w-0 items-baseline gap-2 whitespace-nowrap">
          <Link to={SALES_TEAM_ROUTES.list} className="text-ink-2 hover:text-ink">
            {translate("nav.salespersons")}
          </Link>
          <span className="text-ink-3">/</span>
          <h1 className="truncate text-title font-semibold" title={title}>
            {title}
          </h1>
        </div>
        {id && (
          <StatusPill
            tone={status}
            label={translate(
              status === "active" ? "salespersons.form.statusActive" : "salespersons.form.statusInactive",
            )}
            title={translate("salespersons.form.statusToggleHint")}
            onClick={() => isBusy || form.change({ status: status === "active" ? "inactive" : "active" })}
            guide={`${GUIDE}.status-badge`}
          />
        )}
        <span className="flex-1" />
        {id && form.isDirty ? (
          <span className="flex items-center gap-1.5 text-label text-warning-ink">
            <span className="size-1.5 rounded-full bg-current" />
            {translate("common.unsavedChanges")}
          </span>
        ) : (
          <span className="shrink-100 truncate text-label text-ink-3">
            {translate("salespersons.form.effectiveNotice")}
          </span>
        )}
        {id && (
          <DeleteRecordButton
            section="salespersons"
            guide={GUIDE}
            disabled={isBusy}
            id={id}
            remove={remove}
            onDeleted={closeSaved ?? (() => form.leaveTo(list))}
          />
        )}
        <Button variant="ghost" onClick={close} guide={`${GUIDE}.discard-btn`}>
          {translate("common.cancel")}
        </Button>
        <Button icon="check" loading={isBusy} guide={`${GUIDE}.save-btn`}>
          {translate("common.formSaveChanges")} <ShortcutKey id="save" />
        </Button>
      </RecordLayout>
      {header}
      <ListTabBar>
        <TabPill
          label={translate("salespersons.form.tabDetails")}
          active={tab === "details"}
          onClick={() => setTab("details")}
          guide={`${GUIDE}.tab-details`}
        />
        {hasCommission && (
          <TabPill
            label={translate("salespersons.form.tabCommission")}
            active={tab === "commission"}
            onClick={() => setTab("commission")}
            guide={`${GUIDE}.tab-commission`}
          />
        )}
      </ListTabBar>
      <FormBody key={tab} inert={isBusy}>
        {tab === "details" ? (
          <SalespersonDetailsSection form={form} rules={rules} />
        ) : (
          <SalespersonPlanSection form={form} />
        )}
      </FormBody>
    </form>
  );
}
