import { type FormEvent, type ReactNode, useEffect, useState } from "react";
import { flushSync } from "react-dom";
import { useForm } from "react-hook-form";
import { Link, useNavigate, useParams } from "react-router";
import { errorText } from "#ui/api/errors.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { type PartyDraft, pickDraftFields, useDraftReporter } from "#ui/data/party-draft.ts";
import {
  useCreateSalesperson,
  useDeleteSalesperson,
  useSalesperson,
  useUpdateSalesperson,
} from "#ui/data/salespersons.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { FormBody } from "#ui/kit/record/sections.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { useShopModules } from "#ui/session/modules.ts";
import { SALES_TEAM_ROUTES } from "../routes.ts";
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

export interface SalespersonFormScreenProps {
  /** Closes the form; with it the form is a part of its host, without it a page. */
  onDone?: () => void;
  initial?: PartyDraft | undefined;
  onDraftChange?: (draft: PartyDraft) => void;
  header?: ReactNode;
}

export function SalespersonFormScreen(props: SalespersonFormScreenProps) {
  const { onDone, initial, onDraftChange, header } = props;
  const isEmbedded = onDone !== undefined;
  const routeId = useParams().id;
  const id = isEmbedded ? undefined : routeId;
  const navigate = useNavigate();
  const close = onDone ?? (() => void navigate(SALES_TEAM_ROUTES.list));

  const record = useSalesperson(id);
  const title = id
    ? record.data?.name || translate("salespersons.form.titleEdit")
    : translate("salespersons.form.titleNew");
  usePageHeader(title, undefined, true, undefined, undefined, undefined, !isEmbedded);
  useHideBanners(!isEmbedded);

  const rules = fieldRules(useFieldConfig("salesperson").data);
  const form = useForm<SalespersonFormValues>({
    mode: "onTouched",
    defaultValues: { ...SALESPERSON_FORM_DEFAULTS, ...pickDraftFields(initial, SALESPERSON_DRAFT_KEYS) },
    // Over the whole form: the fields of a closed tab are checked too.
    resolver: (values) => {
      const wrong = Object.entries(checkSalesperson(values, rules));
      if (wrong.length === 0) return { values, errors: {} };
      return {
        values: {},
        errors: Object.fromEntries(wrong.map(([name, message]) => [name, { type: "validate", message }])),
      };
    },
  });
  useDraftReporter(form, onDraftChange);
  // `dirtyFields` is kept up to date only while it is read, and the reset below needs it.
  const { isDirty, dirtyFields: _ } = form.formState;
  const { reset } = form;
  useEffect(() => {
    // The record may be read again at any time: what was typed stays.
    if (record.data) reset(salespersonToValues(record.data), { keepDirtyValues: true });
  }, [record.data, reset]);

  const hasCommission = useShopModules().commissionEnabled !== false;
  const [chosenTab, setTab] = useState<"details" | "commission">("details");
  const tab = hasCommission ? chosenTab : "details";
  const status = form.watch("status");

  const toast = useToast();
  const create = useCreateSalesperson();
  const update = useUpdateSalesperson(id ?? "");
  const remove = useDeleteSalesperson();
  const [asksDelete, setAsksDelete] = useState(false);
  const isBusy = create.isPending || update.isPending || remove.isPending;

  async function save(values: SalespersonFormValues) {
    try {
      await (id ? update : create).mutateAsync(salespersonInput(values, id !== undefined));
      const done = translate(id ? "salespersons.form.updated" : "salespersons.form.created");
      toast({ tone: "success", message: done });
      close();
    } catch (error) {
      toast({ tone: "error", message: errorText(error) });
    }
  }

  const deleteRecord = (salesperson: string) =>
    remove.mutate(salesperson, {
      onSuccess: () => {
        toast({ tone: "success", message: translate("salespersons.form.deleted") });
        close();
      },
      onError: (error) => toast({ tone: "error", message: errorText(error) }),
    });

  function submit(event: FormEvent) {
    // Events pass from a dialog to the form that it was opened from.
    event.stopPropagation();
    void form.handleSubmit(save, (errors) => {
      // Everything that is checked stands there.
      flushSync(() => setTab("details"));
      const [first] = Object.keys(errors);
      if (first) form.setFocus(first as keyof SalespersonFormValues);
    })(event);
  }

  if (id !== undefined && !record.data) {
    if (!record.isError) return <Spinner size="lg" className="m-auto" />;
    return (
      <ListNotice failed title={translate("salespersons.form.loadError")}>
        <Button type="button" variant="ghost" onClick={() => void record.refetch()}>
          {translate("common.retry")}
        </Button>
      </ListNotice>
    );
  }

  return (
    <form noValidate className="flex h-full min-h-0 flex-1 flex-col" onSubmit={submit}>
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
            onClick={() =>
              form.setValue("status", status === "active" ? "inactive" : "active", { shouldDirty: true })
            }
            guide={`${GUIDE}.status-badge`}
          />
        )}
        <span className="flex-1" />
        {id && isDirty ? (
          <span className="flex items-center gap-1.5 text-label text-warning-ink">
            <span className="size-1.5 rounded-full bg-current" />
            {translate("common.unsavedChanges")}
          </span>
        ) : (
          <span className="truncate text-label text-ink-3">
            {translate("salespersons.form.effectiveNotice")}
          </span>
        )}
        {id && (
          <Button
            type="button"
            variant="danger"
            disabled={isBusy}
            onClick={() => setAsksDelete(true)}
            {...guideId(`${GUIDE}.delete-btn`)}
          >
            {translate("common.delete")}
          </Button>
        )}
        <Button type="button" variant="ghost" onClick={close} {...guideId(`${GUIDE}.discard-btn`)}>
          {translate("common.cancel")}
        </Button>
        <Button leftIcon={<Icon name="check" />} loading={isBusy} {...guideId(`${GUIDE}.save-btn`)}>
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
      <FormBody key={tab}>
        {tab === "details" ? (
          <SalespersonDetailsSection form={form} rules={rules} />
        ) : (
          <SalespersonPlanSection form={form} />
        )}
      </FormBody>
      {id && (
        <ConfirmDialog
          open={asksDelete}
          onClose={() => setAsksDelete(false)}
          onConfirm={() => deleteRecord(id)}
          title={translate("salespersons.form.deleteTitle")}
          confirmLabel={translate("common.delete")}
          loading={remove.isPending}
          guide={`${GUIDE}.confirm-delete-btn`}
        >
          {translate("salespersons.form.deleteBody")}
        </ConfirmDialog>
      )}
    </form>
  );
}
