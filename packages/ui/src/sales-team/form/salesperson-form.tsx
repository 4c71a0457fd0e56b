/*
 * Runs the screen on which a salesperson is created or edited, built on the shared party form. The
 * party form gets the salesperson's conversions, check and save, and gives back the form state,
 * the loaded record and the frame. Two tabs edit that one form state, so switching between them
 * loses nothing. An edit waits for its record before the frame is drawn.
 */
import { useState } from "react";
import { Link } from "react-router";
import type { CreateSalesperson, SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useCreateSalesperson } from "#ui/data/salespersons.ts";
import { useUpdate } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { tabPills } from "#ui/kit/list/tab-pill.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { type OpenPartyForm, PartyFormFrame, partyForm, usePartyForm } from "#ui/parties/party-form.tsx";
import type { PartyFormKind } from "#ui/parties/use-save-party.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { useShopModules } from "#ui/session/modules.ts";
import { SalespersonDetailsSection } from "./details-section.tsx";
import { SalespersonPlanSection } from "./plan-section.tsx";
import {
  checkSalesperson,
  SALESPERSON_FORM_DEFAULTS,
  type SalespersonFormValues,
  salespersonInput,
  salespersonToValues,
} from "./values.ts";

const GUIDE = "salespersons.salesperson-form";

/**
 * Tells the party form how to read a salesperson, which values an empty form starts with, and how
 * to turn a record into form values and those into a request.
 */
const SALESPERSON: PartyFormKind<SalespersonFormValues, CreateSalesperson, SalespersonResponse> = {
  section: "salespersons",
  guide: GUIDE,
  get: api.salespersons.get,
  defaults: SALESPERSON_FORM_DEFAULTS,
  toValues: salespersonToValues,
  toInput: salespersonInput,
  wordOf: ({ code }) => code,
};

/**
 * Details must stay first: with commission off, slice(0, 1) keeps the first tab alone.
 */
const TABS = [
  { key: "details", labelKey: "salespersons.viewModal.tab.details" },
  { key: "commission", labelKey: "words.commission" },
] as const;

export const SalespersonFormScreen = partyForm(SALES_TEAM_ROUTES.list, FormOfSalesperson);

function FormOfSalesperson(opened: OpenPartyForm<SalespersonResponse>) {
  const { id } = opened;
  // Compared with false on purpose: while the flag is undefined, commission counts as on.
  const hasCommission = useShopModules().commissionEnabled !== false;
  const [chosenTab, setTab] = useState<"details" | "commission">("details");
  // Derived rather than reset, so a chosen commission tab falls back to details whenever the
  // module is off.
  const tab = hasCommission ? chosenTab : "details";
  const create = useCreateSalesperson();
  const update = useUpdate(api.salespersons.update);
  // The same rules feed the check and the details section, so both work from one field config.
  const rules = fieldRules(useFieldConfig("salesperson").data);
  // Saving is an update only when there is both an id and an earlier state, and then the
  // difference between the two states is sent; otherwise the whole input is created. A fault opens
  // the details tab whichever field it is in.
  const { form, record, frame } = usePartyForm(SALESPERSON, opened, {
    check: (values, before) => checkSalesperson(values, before, rules),
    openTabOf: () => setTab("details"),
    save: (now, before) =>
      id && before ? update.mutateAsync({ id, input: changedFields(before, now) }) : create.mutateAsync(now),
  });
  // An empty name also falls back to the frame's title. The name is the loaded one, not what is
  // being typed.
  const title = record.row?.name || frame.title;
  // Clicking the status pill flips this in the form alone, so it takes a save to reach the server;
  // while the frame is busy the click does nothing.
  const { status } = form.values;

  // Stands after all the hooks, whose order must not change between renders. A new salesperson has
  // no id and passes straight through.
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
    <PartyFormFrame
      frame={frame}
      title={
        <div className="flex min-w-0 items-baseline gap-2 whitespace-nowrap">
          <Link to={SALES_TEAM_ROUTES.list} className="text-ink-2 hover:text-ink">
            {translate("nav.salespersons")}
          </Link>
          <span className="text-ink-3">/</span>
          <h1 className="truncate text-title font-semibold" title={title}>
            {title}
          </h1>
        </div>
      }
      status={
        id && (
          <StatusPill
            tone={status}
            label={translate(status === "active" ? "words.active" : "words.inactive")}
            title={translate("salespersons.form.statusToggleHint")}
            onClick={() =>
              frame.isBusy || form.change({ status: status === "active" ? "inactive" : "active" })
            }
            guide={`${GUIDE}.status-badge`}
          />
        )
      }
      note={
        id && form.isDirty ? (
          <span className="flex items-center gap-1.5 text-label text-warning-ink">
            <span className="size-1.5 rounded-full bg-current" />
            {translate("common.unsavedChanges")}
          </span>
        ) : (
          <span className="shrink-100 truncate text-label text-ink-3">
            {translate("salespersons.form.effectiveNotice")}
          </span>
        )
      }
      saveLabel={translate("common.formSaveChanges")}
      tabs={tabPills(hasCommission ? TABS : TABS.slice(0, 1), { open: tab, onOpen: setTab, guide: GUIDE })}
      tab={tab}
    >
      {() =>
        tab === "details" ? (
          <SalespersonDetailsSection form={form} rules={rules} />
        ) : (
          <SalespersonPlanSection form={form} />
        )
      }
    </PartyFormFrame>
  );
}
