import { type FormEvent, type ReactNode, useState } from "react";
import { Link } from "react-router";
import type {
  CommissionPlanResponse,
  CommissionType,
  CreateCommissionPlan,
} from "#shared/commerce/commission-plans.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { useFaults } from "#ui/kit/fields/faults.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import type { Changes } from "#ui/kit/record/changes.ts";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { useTypedOver } from "#ui/kit/record/typed-over.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import {
  COMMISSION_PLAN_FORM_DEFAULTS,
  formToPlanPayload,
  type PlanFormValues,
  planChanges,
  planFaults,
  planToForm,
} from "./plan-form.ts";
import { SlabTable } from "./slab-table.tsx";

const GUIDE = "commission.commission-plans";

const COMMISSION_PLAN_TYPES: readonly {
  type: CommissionType;
  icon: IconName;
  title: TextKey;
  desc: TextKey;
}[] = [
  {
    type: "flat",
    icon: "commissionFlat",
    title: "commission.type.flatCard",
    desc: "commission.type.flatDesc",
  },
  {
    type: "percentage",
    icon: "commission",
    title: "commission.type.percentage",
    desc: "commission.type.percentageDesc",
  },
  {
    type: "tiered",
    icon: "commissionTiered",
    title: "commission.type.tieredCard",
    desc: "commission.type.tieredDesc",
  },
];

interface CommissionPlanEditorProps {
  /** Null for a new one. */
  plan: CommissionPlanResponse | null;
  isBusy: boolean;
  onSave: (plan: CreateCommissionPlan, changes: Changes<CreateCommissionPlan>) => void;
  onDelete: () => void;
  onCancel: () => void;
}

export function CommissionPlanEditor({
  plan,
  isBusy,
  onSave,
  onDelete,
  onCancel,
}: CommissionPlanEditorProps) {
  const saved = plan ? planToForm(plan) : COMMISSION_PLAN_FORM_DEFAULTS;
  const { values: form, change } = useTypedOver(saved);
  const changes = planChanges(saved, form);
  const isDirty = Object.keys(changes).length > 0;
  const [sent, setSent] = useState<PlanFormValues | null>(null);
  // What is being saved may be left at once, what was typed since may not.
  useAskedDeparture(isDirty && !(isBusy && form === sent));
  const saveButton = useKeptFocus({ disabled: !isDirty, loading: isBusy });

  const faults = useFaults(planFaults(form));
  const errorOf: ErrorOf = (name) => {
    const fault = faults.shown[name];
    return fault && translate(fault);
  };

  function submit(event: FormEvent) {
    event.preventDefault();
    if (!faults.canSave()) return;
    setSent(form);
    onSave(formToPlanPayload(form), changes);
  }

  return (
    <form noValidate className="flex min-w-0 flex-1 flex-col" onSubmit={submit}>
      <header className="flex h-11 flex-none items-center gap-2 border-b border-line px-4">
        <h2 className="min-w-0 flex-1 truncate text-read font-semibold">
          {plan?.name ?? translate("commission.editor.newPlan")}
        </h2>
        {plan && (
          <Button
            type="button"
            variant="danger"
            disabled={isBusy}
            leftIcon={<Icon name="trash" />}
            onClick={onDelete}
            {...guideId(`${GUIDE}.delete-btn`)}
          >
            {translate("common.delete")}
          </Button>
        )}
        <Button
          type="button"
          variant="ghost"
          disabled={plan !== null && !isDirty}
          onClick={onCancel}
          {...guideId(`${GUIDE}.cancel-btn`)}
        >
          {translate("common.cancel")}
        </Button>
        <Button {...saveButton} {...guideId(`${GUIDE}.save-btn`)}>
          {translate("commission.editor.savePlan")}
        </Button>
      </header>
      <div ref={faults.fieldsRef} className="min-h-0 flex-1 overflow-y-auto px-4">
        <EditorSection title={translate("commission.editor.sectionDetails")}>
          <TextField
            required
            label={translate("commission.editor.planNameLabel")}
            error={errorOf("name")}
            className="max-w-120"
            autoFocus={!plan}
            maxLength={120}
            value={form.name}
            placeholder={translate("commission.editor.planNamePlaceholder")}
            onChange={(name) => change({ name })}
            guide={`${GUIDE}.plan-name-input`}
          />
        </EditorSection>
        <EditorSection title={translate("commission.editor.sectionType")}>
          <TypeCards value={form.type} onChange={(type) => change({ type })} />
          <TypeFields form={form} change={change} errorOf={errorOf} />
        </EditorSection>
        <EditorSection title={translate("commission.editor.sectionBasis")}>
          <BasisPicker form={form} change={change} />
        </EditorSection>
        <EditorSection title={translate("commission.editor.sectionLimits")}>
          {form.type === "percentage" && (
            <CapToggle
              label={translate("commission.editor.capPerBillLabel")}
              hint={translate("commission.editor.capPerBillHint")}
              error={errorOf("maxPerBillAmount")}
              isOn={form.maxPerBillEnabled}
              amount={form.maxPerBillAmount}
              onToggle={(maxPerBillEnabled) => change({ maxPerBillEnabled })}
              onAmount={(maxPerBillAmount) => change({ maxPerBillAmount })}
              guide={`${GUIDE}.cap-per-bill`}
            />
          )}
          <CapToggle
            label={translate("commission.editor.capPerMonthLabel")}
            hint={translate("commission.editor.capPerMonthHint")}
            error={errorOf("maxPerMonthAmount")}
            isOn={form.maxPerMonthEnabled}
            amount={form.maxPerMonthAmount}
            onToggle={(maxPerMonthEnabled) => change({ maxPerMonthEnabled })}
            onAmount={(maxPerMonthAmount) => change({ maxPerMonthAmount })}
            guide={`${GUIDE}.cap-per-month`}
          />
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

const TypeCards = ({ value, onChange }: TypeCardsProps) => (
  <div
    role="radiogroup"
    aria-label={translate("commission.editor.sectionType")}
    className="grid grid-cols-3 gap-2"
    onKeyDown={moveFocusByArrows}
  >
    {COMMISSION_PLAN_TYPES.map(({ type, icon, title, desc }) => {
      const isChosen = type === value;
      const choice = { role: "radio", "aria-checked": isChosen } as const;
      return (
        <button
          key={type}
          type="button"
          {...choice}
          className={classList(
            "flex items-start gap-2 rounded-(--radius) border p-3 text-left",
            isChosen ? "border-accent bg-accent-soft" : "border-line-strong hover:bg-hover",
          )}
          onClick={() => onChange(type)}
          {...guideId(`${GUIDE}.type-${type}`)}
        >
          <Icon name={icon} className={classList("mt-0.5", isChosen ? "text-accent-ink" : "text-ink-3")} />
          <span className="min-w-0">
            <span className="block font-medium">{translate(title)}</span>
            <span className="block text-label text-ink-2">{translate(desc)}</span>
          </span>
        </button>
      );
    })}
  </div>
);

interface PartProps {
  form: PlanFormValues;
  change: (changed: Partial<PlanFormValues>) => void;
}

type PlanFaults = ReturnType<typeof planFaults>;
type ErrorOf = (name: keyof PlanFaults) => string | undefined;

/** What the chosen type asks for. */
function TypeFields({ form, change, errorOf }: PartProps & { errorOf: ErrorOf }) {
  if (form.type === "flat") {
    return (
      <FormField
        required
        error={errorOf("flatAmount")}
        label={translate("commission.editor.flatAmountLabel")}
        hint={translate("commission.editor.flatAmountHint")}
      >
        {(field) => (
          <PrefixedInput
            {...field}
            prefix={translate("common.currencySymbol")}
            inputMode="decimal"
            placeholder="0"
            wrapperClassName="max-w-40"
            className="text-right"
            value={form.flatAmount}
            onChange={(event) => change({ flatAmount: event.target.value })}
            {...guideId(`${GUIDE}.flat-amount-input`)}
          />
        )}
      </FormField>
    );
  }
  if (form.type === "percentage") {
    return (
      <FormField
        required
        error={errorOf("percentageRate")}
        label={translate("commission.editor.rateLabel")}
        hint={translate("commission.editor.rateHint")}
      >
        {(field) => (
          <PrefixedInput
            {...field}
            prefix="%"
            side="right"
            inputMode="decimal"
            placeholder="0"
            wrapperClassName="max-w-25"
            className="text-right"
            value={form.percentageRate}
            onChange={(event) => change({ percentageRate: event.target.value })}
            {...guideId(`${GUIDE}.rate-input`)}
          />
        )}
      </FormField>
    );
  }
  return (
    <>
      <p className="flex gap-2 text-ink-2">
        <Icon name="infoCircle" className="mt-0.5 text-ink-3" />
        {translate("commission.editor.tieredNotice")}
      </p>
      <div className="flex items-center gap-2">
        <span className="text-label font-medium text-ink-2">{translate("commission.editor.measureBy")}</span>
        <SegmentedControl
          size="sm"
          ariaLabel={translate("commission.editor.measureBy")}
          value={form.tieredMetric}
          onChange={(tieredMetric) => change({ tieredMetric })}
          options={[
            { value: "revenue", label: translate("commission.editor.metricRevenue") },
            { value: "count", label: translate("commission.editor.metricCount") },
          ]}
          {...guideId(`${GUIDE}.metric-toggle`)}
        />
      </div>
      <SlabTable
        slabs={form.tieredSlabs}
        metric={form.tieredMetric}
        error={errorOf("tieredSlabs")}
        onChange={(tieredSlabs) => change({ tieredSlabs })}
      />
    </>
  );
}

/** Which value of a bill the rate is taken of. */
function BasisPicker({ form, change }: PartProps) {
  const isFlat = form.type === "flat";
  return (
    <>
      <div className="flex gap-3">
        <SegmentedControl
          size="sm"
          inert={isFlat}
          ariaLabel={translate("commission.editor.basisDiscount")}
          value={form.basisDiscount}
          onChange={(basisDiscount) => change({ basisDiscount })}
          options={[
            { value: "net", label: translate("commission.editor.basisNet") },
            { value: "gross", label: translate("commission.editor.basisGross") },
          ]}
          {...guideId(`${GUIDE}.basis-discount`)}
        />
        <SegmentedControl
          size="sm"
          inert={isFlat}
          ariaLabel={translate("commission.editor.basisGst")}
          value={form.basisGst}
          onChange={(basisGst) => change({ basisGst })}
          options={[
            { value: "excl", label: translate("commission.editor.basisExcl") },
            { value: "incl", label: translate("commission.editor.basisIncl") },
          ]}
          {...guideId(`${GUIDE}.basis-gst`)}
        />
      </div>
      <p className="text-label text-ink-3">
        {translate(
          isFlat
            ? "commission.editor.basisFlatHint"
            : `commission.editor.basisHint.${form.basisDiscount}_${form.basisGst}`,
        )}
      </p>
    </>
  );
}

interface CapToggleProps {
  label: string;
  hint: string;
  error: string | undefined;
  isOn: boolean;
  amount: string;
  onToggle: (isOn: boolean) => void;
  onAmount: (amount: string) => void;
  guide: string;
}

const CapToggle = ({ label, hint, error, isOn, amount, onToggle, onAmount, guide }: CapToggleProps) => (
  <div className="flex flex-col gap-2">
    <CheckboxInput
      label={label}
      checked={isOn}
      onChange={(event) => onToggle(event.target.checked)}
      {...guideId(`${guide}-toggle`)}
    />
    <div className="flex items-center gap-3 pl-6">
      <PrefixedInput
        prefix={translate("common.currencySymbol")}
        aria-label={translate("commission.editor.capAmountAria")}
        inputMode="decimal"
        placeholder="0"
        disabled={!isOn}
        invalid={error !== undefined}
        aria-describedby={`${guide}-hint`}
        wrapperClassName="w-30 flex-none"
        className="text-right"
        value={amount}
        onChange={(event) => onAmount(event.target.value)}
        {...guideId(`${guide}-input`)}
      />
      <p id={`${guide}-hint`} className={classList("text-label", error ? "text-danger-ink" : "text-ink-3")}>
        {error ?? hint}
      </p>
    </div>
  </div>
);
