/*
 * Renders the form in which one commission plan is created or edited. The stored plan is turned
 * into form values, a draft holds what is typed over them, and the editing hook checks the values,
 * sends them and takes the saved plan back as the new stored state. The parts below share that one
 * form: they read its values and write through form.change or through the props that field gives
 * for a name. The chosen type decides which terms and limits are shown and whether the basis can
 * be worked.
 */
import type { ReactNode } from "react";
import { Link } from "react-router";
import {
  COMMISSION_TYPES,
  type CommissionPlanResponse,
  type CommissionType,
  type CreateCommissionPlan,
} from "#shared/commerce/commission-plans.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import type { Changes } from "#ui/kit/record/changes.ts";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { type RecordForm, Text } from "#ui/kit/record/fields.tsx";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { AmountField, CapToggle, Choice, GUIDE, planFields } from "./plan-fields.tsx";
import {
  COMMISSION_PLAN_FORM_DEFAULTS,
  formToPlanPayload,
  type PlanFormValues,
  planChanges,
  planFaults,
  planToForm,
} from "./plan-form.ts";
import { SlabTable } from "./slab-table.tsx";

/**
 * Needs an entry for each type, as the cards look up their icon by whatever COMMISSION_TYPES
 * lists.
 */
const TYPE_ICONS = { flat: "commissionFlat", percentage: "commission", tiered: "commissionTiered" } as const;

/**
 * Parts of names, not texts. "PerBill" leads to the fields maxPerBillEnabled and maxPerBillAmount
 * and to the keys capPerBillLabel and capPerBillHint, so a new entry needs all of these.
 */
const CAPS = ["PerBill", "PerMonth"] as const;

interface CommissionPlanEditorProps {
  /** Null for a new one. */
  plan: CommissionPlanResponse | null;
  /**
   * Gets the whole plan and also only what changed, so that the caller can create with the first
   * or update with the second. The plan it resolves to becomes the stored one.
   */
  save: (
    plan: CreateCommissionPlan,
    changes: Changes<CreateCommissionPlan>,
  ) => Promise<CommissionPlanResponse>;
  /**
   * Called only for a plan that exists, as a new one has no delete button.
   */
  onDelete: () => void;
  onCancel: () => void;
}

/**
 * After the first save of a new plan the same editor stays mounted while plan goes from null to
 * the saved one. The title, the delete button and the assigned count are therefore read from the
 * prop on each render and not kept in state.
 */
export function CommissionPlanEditor({ plan, save, onDelete, onCancel }: CommissionPlanEditorProps) {
  // A new plan starts from the defaults: tiered, with one open slab at 0%.
  const stored = plan ? planToForm(plan) : COMMISSION_PLAN_FORM_DEFAULTS;
  const draft = useDraft(stored, {
    // 2.50 is 2.5, and what another type would ask for is not sent.
    isWorth: (values) => Object.keys(planChanges(stored, values)).length > 0,
  });
  const form = useEditing<PlanFormValues, CommissionPlanResponse>(draft, {
    // Faults come as text keys under the names of the fields. A field with nothing wrong stays in
    // the result as undefined, which && lets through without translating it.
    check: (values) =>
      Object.fromEntries(
        Object.entries(planFaults(values)).map(([name, fault]) => [name, fault && translate(fault)]),
      ),
    // Changes are counted from the values that editing began with, while the payload is built from
    // all the current ones.
    send: (values, begun) => save(formToPlanPayload(values), planChanges(begun, values)),
    isToldAside: true,
    // The server's answer goes through planToForm like any loaded plan, so later edits are
    // compared with what was really saved and not with what was typed.
    done: (saved) => ({ stored: planToForm(saved) }),
  });
  // Without changes, saving is off for both the button and the shortcut. Cancel is off too for an
  // existing plan, but a new one can be closed even when nothing was typed. While a save runs, the
  // fields are inert and the delete button is disabled.
  const { isDirty, isBusy } = form;
  // Beyond the terms, the type also decides the limits: the one per bill is drawn only for a
  // percentage plan, the one per month for every type.
  const { type } = form.values;
  const field = planFields(form);
  const saveButton = useKeptFocus({ disabled: !isDirty, loading: isBusy });
  useShortcut("save", () => form.save("save"), { enabled: isDirty });

  // noValidate turns the browser's own checks off, so that the faults found by planFaults are the
  // ones shown.
  return (
    <form noValidate ref={form.frame} className="flex min-w-0 flex-1 flex-col" onSubmit={form.onSubmit}>
      <header className="flex h-11 flex-none items-center gap-2 border-b border-line px-4">
        <h2 className="min-w-0 flex-1 truncate text-read font-semibold">
          {plan?.name ?? translate("commission.editor.newPlan")}
        </h2>
        {plan && (
          <Button
            variant="danger"
            disabled={isBusy}
            icon="trash"
            onClick={onDelete}
            guide={`${GUIDE}.delete-btn`}
          >
            {translate("common.delete")}
          </Button>
        )}
        <Button
          variant="ghost"
          disabled={plan !== null && !isDirty}
          onClick={onCancel}
          guide={`${GUIDE}.cancel-btn`}
        >
          {translate("common.cancel")}
        </Button>
        <Button {...saveButton} title={shortcutLabel("save")} guide={`${GUIDE}.save-btn`}>
          {translate("commission.editor.savePlan")}
        </Button>
      </header>
      <div inert={isBusy} className="min-h-0 flex-1 overflow-y-auto px-4">
        <EditorSection title={translate("commission.editor.sectionDetails")}>
          <Text
            {...field("name")}
            required
            className="max-w-120"
            autoFocus={!plan}
            placeholder={translate("commission.editor.planNamePlaceholder")}
          />
        </EditorSection>
        <EditorSection title={translate("commission.editor.sectionType")}>
          <TypeCards value={type} onChange={(chosen) => form.change({ type: chosen })} />
          <TypeFields form={form} field={field} />
        </EditorSection>
        <EditorSection title={translate("commission.editor.sectionBasis")}>
          <BasisPicker form={form} field={field} />
        </EditorSection>
        <EditorSection title={translate("commission.editor.sectionLimits")}>
          {CAPS.map(
            (cap) =>
              (cap === "PerMonth" || type === "percentage") && (
                <CapToggle
                  key={cap}
                  label={translate(`commission.editor.cap${cap}Label`)}
                  hint={translate(`commission.editor.cap${cap}Hint`)}
                  toggle={field(`max${cap}Enabled`)}
                  amount={field(`max${cap}Amount`)}
                  guide={`${GUIDE}.${kebabCase(`cap${cap}`)}`}
                />
              ),
          )}
        </EditorSection>
        <EditorSection
          title={`${translate("commission.editor.assigned")} (${plan?.assignedSalespersonCount ?? 0})`}
        >
          <p className="text-ink-3">{translate("commission.editor.assignedHint")}</p>
          <Link to={SALES_TEAM_ROUTES.list} className="flex items-center gap-1 self-start text-accent-ink">
            {translate("commission.editor.manageAssignments")} <Icon name="chevronRight" />
          </Link>
        </EditorSection>
      </div>
    </form>
  );
}

const EditorSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="flex max-w-184 flex-col gap-3 border-b border-line py-4 last:border-b-0">
    <h3 className="text-read font-semibold">{title}</h3>
    {children}
  </section>
);

interface TypeCardsProps {
  value: CommissionType;
  onChange: (type: CommissionType) => void;
}

/**
 * A radio group made of plain buttons: the roles and the checked state have to be set by hand, and
 * the arrow keys are handled on the container. Choosing a card changes only the type, so amounts
 * typed for another type are still there when it is chosen again.
 */
const TypeCards = ({ value, onChange }: TypeCardsProps) => (
  <div
    role="radiogroup"
    aria-label={translate("commission.editor.sectionType")}
    className="grid grid-cols-3 gap-2"
    onKeyDown={moveFocusByArrows}
  >
    {COMMISSION_TYPES.map((type) => {
      const isChosen = type === value;
      const choice = { role: "radio", "aria-checked": isChosen } as const;
      return (
        <PlainButton
          key={type}
          {...choice}
          className={classList(
            "flex items-start gap-2 rounded-(--radius) border p-3 text-left",
            isChosen ? "border-accent bg-accent-soft" : "border-line-strong hover:bg-hover",
          )}
          onClick={() => onChange(type)}
          guide={`${GUIDE}.type-${type}`}
        >
          <Icon
            name={TYPE_ICONS[type]}
            className={classList("mt-0.5", isChosen ? "text-accent-ink" : "text-ink-3")}
          />
          <span className="min-w-0">
            <span className="block font-medium">{translate(`commission.type.${type}Card`)}</span>
            <span className="block text-label text-ink-2">{translate(`commission.type.${type}Desc`)}</span>
          </span>
        </PlainButton>
      );
    })}
  </div>
);

/**
 * Both must belong to the same form. The parts take single fields through field, and read the type
 * and the slabs from form directly.
 */
interface PartProps {
  form: RecordForm<PlanFormValues>;
  field: ReturnType<typeof planFields>;
}

/** What the chosen type asks for. */
function TypeFields({ form, field }: PartProps) {
  // Only the fields of the chosen type are drawn. The values of the others stay in the form, and
  // formToPlanPayload sends them as null.
  const { type, tieredSlabs, tieredMetric } = form.values;
  if (type === "flat") {
    return (
      <AmountField
        {...field("flatAmount")}
        hint={translate("commission.editor.flatAmountHint")}
        prefix={translate("common.currencySymbol")}
        wrapperClassName="max-w-40"
      />
    );
  }
  // The per cent sign is passed as the prefix, and side puts it to the right of the number.
  if (type === "percentage") {
    return (
      <AmountField
        {...field("percentageRate")}
        hint={translate("commission.editor.rateHint")}
        prefix="%"
        side="right"
        wrapperClassName="max-w-25"
      />
    );
  }
  // Reached by the tiered type. The slabs are one field of the form: the table hands back the
  // whole changed list, and the fault passed to it is the first one that planFaults finds among
  // the rows.
  return (
    <>
      <p className="flex gap-2 text-ink-2">
        <Icon name="infoCircle" className="mt-0.5 text-ink-3" />
        {translate("commission.editor.tieredNotice")}
      </p>
      <div className="flex items-center gap-2">
        <span className="text-label font-medium text-ink-2">{translate("commission.editor.measureBy")}</span>
        <Choice
          {...field("tieredMetric")}
          options={[
            ["revenue", "commission.editor.metricRevenue"],
            ["count", "commission.editor.metricCount"],
          ]}
        />
      </div>
      <SlabTable
        slabs={tieredSlabs}
        metric={tieredMetric}
        error={form.faultOf("tieredSlabs")}
        onChange={(changed) => form.change({ tieredSlabs: changed })}
      />
    </>
  );
}

/** Which value of a bill the rate is taken of. */
function BasisPicker({ form, field }: PartProps) {
  // The two choices together name the hint: net and excl look up basisHint.net_excl. Each pair
  // therefore needs a text of its own, and a new option on either side needs one for each option
  // of the other.
  const { type, basisDiscount, basisGst } = form.values;
  // A flat amount is not a share of any value, so the basis has no effect on it. Both choices stay
  // in view but inert, with a hint that says so, and their values are kept and still sent.
  const isFlat = type === "flat";
  return (
    <>
      <div className="flex gap-3">
        <Choice
          {...field("basisDiscount")}
          isOff={isFlat}
          options={[
            ["net", "commission.editor.basisNet"],
            ["gross", "commission.editor.basisGross"],
          ]}
        />
        <Choice
          {...field("basisGst")}
          isOff={isFlat}
          options={[
            ["excl", "commission.editor.basisExcl"],
            ["incl", "commission.editor.basisIncl"],
          ]}
        />
      </div>
      <p className="text-label text-ink-3">
        {translate(
          isFlat
            ? "commission.editor.basisFlatHint"
            : `commission.editor.basisHint.${basisDiscount}_${basisGst}`,
        )}
      </p>
    </>
  );
}
