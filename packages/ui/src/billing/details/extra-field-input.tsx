/*
 * Picks the input that suits one extra field of a bill and writes its value back into the extras
 * form. The spec's kind decides first: dispatch fields are plain text under `extras.dispatch`,
 * custom ones go by their field type and live under `extras.custom`. Each change sends up a new
 * extras object that copies the rest. Formula fields write nothing; they are worked out anew from
 * the bill's amounts and the other custom values.
 */
import { DocumentFieldsSchema } from "#shared/commerce/document-fields.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { readSignedNumber } from "#ui/kit/fields/text-readers.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { documentFormulaValue } from "../reckoning/formulas.ts";
import type { BillExtrasForm } from "../sale/extras.ts";
import { type BillFieldSpec, DISPATCH_FIELD_TEXTS } from "../sale/field-specs.ts";
import type { FieldValue } from "../sale/field-values.ts";
import { useBillAmounts } from "./bill-amounts.ts";
import { useBillCustomFields } from "./use-bill-details.ts";

/** A box in the dialog; in the header a cell that reads like text. */
type ExtraFieldVariant = "box" | "inline";

const INPUT_CLASSES: Readonly<Record<ExtraFieldVariant, string>> = {
  box: "field-box input-md input-field",
  inline: "slot-field",
};

interface BillExtraFieldInputProps {
  spec: BillFieldSpec;
  extras: BillExtrasForm;
  onExtras: (extras: BillExtrasForm) => void;
  variant: ExtraFieldVariant;
  guidePrefix: string;
}

/**
 * `contents` gives the wrapper no box of its own, so the input lies in the caller's grid or row as
 * if it were a direct child. The wrapper is there to carry the field's key.
 */
export const BillExtraFieldInput = (props: BillExtraFieldInputProps) => (
  <div className="contents" data-bill-field={props.spec.key}>
    <FieldOfSpec {...props} />
  </div>
);

function FieldOfSpec(props: BillExtraFieldInputProps) {
  const { spec, extras, onExtras, variant, guidePrefix } = props;
  // The inputs take this as their accessible name, so the star for a required field is part of
  // what is read out.
  const name = spec.required ? `${spec.label} *` : spec.label;
  if (spec.kind === "custom") {
    return (
      <CustomFieldInput
        def={spec.def}
        name={name}
        extras={extras}
        onValue={(value) => onExtras({ ...extras, custom: { ...extras.custom, [spec.key]: value } })}
        variant={variant}
        guide={`${guidePrefix}.custom-field`}
      />
    );
  }
  // Past the custom branch the type narrows to a dispatch field, whose key is at once the index
  // into these texts, the name in the form and the name of the length limit.
  const { placeholder, guide } = DISPATCH_FIELD_TEXTS[spec.key];
  return (
    <input
      value={extras.dispatch[spec.key]}
      maxLength={textLimit(DocumentFieldsSchema, spec.key)}
      onChange={(event) =>
        onExtras({ ...extras, dispatch: { ...extras.dispatch, [spec.key]: event.target.value } })
      }
      aria-label={name}
      placeholder={translate(placeholder)}
      autoComplete="off"
      className={INPUT_CLASSES[variant]}
      {...guideId(`${guidePrefix}.${guide}`)}
    />
  );
}

interface CustomFieldInputProps {
  def: CustomFieldDefResponse;
  name: string;
  extras: BillExtrasForm;
  onValue: (value: FieldValue) => void;
  variant: ExtraFieldVariant;
  guide: string;
}

function CustomFieldInput({ def, name, extras, onValue, variant, guide }: CustomFieldInputProps) {
  const value = extras.custom[def.key];
  // For the inputs that need a string. A tick, an address object or a missing value reads as empty
  // text instead of reaching the input.
  const text = typeof value === "string" ? value : "";
  const className = INPUT_CLASSES[variant];
  // The checkbox looks at `value` itself: only a real `true` ticks it, so an untouched field shows
  // as unticked. Unticking stores `false`, it does not remove the key.
  switch (def.fieldType) {
    case "formula":
      return <FormulaFieldValue def={def} name={name} extras={extras} className={className} guide={guide} />;
    case "boolean":
      return (
        <CheckboxInput
          label={translate("billing.invoice.customYes")}
          checked={value === true}
          onChange={(event) => onValue(event.target.checked)}
          aria-label={name}
          {...guideId(guide)}
        />
      );
    case "date":
      return (
        <DateInput
          value={text}
          onChange={onValue}
          dense={variant === "inline"}
          ariaLabel={name}
          guide={guide}
        />
      );
    // Options are plain strings, so each one serves as both value and label. Null options give an
    // empty list.
    case "select":
      return (
        <SelectDropdown
          ariaLabel={name}
          value={text}
          options={(def.options ?? []).map((option) => ({ value: option, label: option }))}
          onChange={onValue}
          placeholder={translate("billing.invoice.customSelect")}
          chevronSize={12}
          className={variant === "inline" ? "slot-field" : undefined}
          guide={guide}
        />
      );
    // Text and number share this input. A number is also kept as a string, with `readSignedNumber`
    // as its reader and a decimal keypad on touch screens.
    default:
      return (
        <FieldInput
          value={text}
          maxLength={500}
          onChange={(event) => onValue(event.target.value)}
          inputMode={def.fieldType === "number" ? "decimal" : undefined}
          reads={def.fieldType === "number" ? readSignedNumber : undefined}
          aria-label={name}
          placeholder={name}
          className={className}
          {...guideId(guide)}
        />
      );
  }
}

interface FormulaFieldValueProps {
  def: CustomFieldDefResponse;
  name: string;
  extras: BillExtrasForm;
  className: string;
  guide: string;
}

/** Worked out from the bill on the screen. */
function FormulaFieldValue({ def, name, extras, className, guide }: FormulaFieldValueProps) {
  // Null where no provider stands above; the field then stays empty and shows its dash.
  const amounts = useBillAmounts();
  // The formula gets all the definitions along with its own, next to the custom values typed so
  // far.
  const definitions = useBillCustomFields();
  // `??` replaces only null and undefined, so a result of 0 is shown as 0. The field is read-only
  // and left out of the Tab order, as there is nothing to type.
  return (
    <input
      readOnly
      tabIndex={-1}
      value={(amounts && documentFormulaValue(def, definitions, amounts, extras.custom)) ?? ""}
      placeholder="-"
      aria-label={name}
      title={translate("billing.invoice.formulaHint")}
      className={classList(className, "text-ink-2")}
      {...guideId(guide)}
    />
  );
}
