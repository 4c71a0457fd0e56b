/*
 * Shows one custom field of a bill line with the control that fits its type, and sends edits back
 * as a patch of customFields. Values are kept under the definition's key: a boolean for a
 * checkbox, text for the other editable types, numbers included. A formula has no input; its
 * result is worked out from the line's amounts at each drawing and is not stored.
 */
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { TAKES_OWN_CODES } from "#ui/goods/use-add-by-code.ts";
import { guideId } from "#ui/guides/registry.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { readSignedNumber } from "#ui/kit/fields/text-readers.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { cartLineAmounts } from "../lines/amounts.ts";
import type { CartLine, LineFieldValue } from "../lines/line.ts";
import { lineFormulaValue } from "../reckoning/formulas.ts";

interface LineCustomFieldInputProps {
  /** None for a field that the shop has switched off since. */
  def: CustomFieldDefResponse | undefined;
  /** All of them: a formula may name the others. */
  defs: readonly CustomFieldDefResponse[];
  policy: Pick<BillingPolicy, "discountTaxMode" | "taxPolicy">;
  line: CartLine;
  onPatch: (changes: Pick<CartLine, "customFields">) => void;
  guide: string;
}

const EMPTY = "-";

/** One of the shop's own fields on a line of the cart. */
export function LineCustomFieldInput(props: LineCustomFieldInputProps) {
  const { def, defs, policy, line, onPatch, guide } = props;
  // Draws nothing, but leaves any value already stored on the line as it is.
  if (!def) return null;

  const value = line.customFields?.[def.key];
  // A value that is not text, such as a boolean left from another field type, shows as empty in
  // the text controls.
  const text = typeof value === "string" ? value : "";
  // The patch carries the complete customFields object, so the old entries have to be copied in
  // first. Setting size to "M" on a line with { colour: "red" } gives both entries; without the
  // copy, colour would be missing from the patch. A line without customFields starts a new object.
  const store = (changed: LineFieldValue) =>
    onPatch({ customFields: { ...line.customFields, [def.key]: changed } });
  const named = { "aria-label": def.label, ...guideId(guide) };

  switch (def.fieldType) {
    case "formula": {
      // Worked out with the bill's own discount and tax modes, so a formula that uses the taxable
      // value, tax or total agrees with the line's figures.
      const { taxable, tax, total } = cartLineAmounts(line, policy.discountTaxMode, policy.taxPolicy);
      const priced = { taxableValue: taxable, taxAmount: tax, lineTotal: total };
      return (
        <output {...named} className="block truncate text-right">
          {lineFormulaValue(def, defs, line, { ...policy, priced }) ?? EMPTY}
        </output>
      );
    }
    // Only a stored true counts as checked; a line that was never touched shows an empty box.
    case "boolean":
      return (
        <CheckboxInput
          {...named}
          checked={value === true}
          onChange={(event) => store(event.target.checked)}
        />
      );
    case "select":
      return (
        <SelectInput
          {...named}
          value={text}
          className="cart-field"
          onChange={(event) => store(event.target.value)}
        >
          <option value="">{EMPTY}</option>
          {(def.options ?? []).map((option) => (
            <option key={option} value={option}>
              {option}
            </option>
          ))}
        </SelectInput>
      );
    case "date":
      return <DateInput dense value={text} onChange={store} ariaLabel={def.label} guide={guide} />;
    // Numbers and text share this input. Only the "text" type gets TAKES_OWN_CODES.
    default:
      return (
        <FieldInput
          {...named}
          value={text}
          maxLength={500}
          placeholder={EMPTY}
          inputMode={def.fieldType === "number" ? "decimal" : undefined}
          reads={def.fieldType === "number" ? readSignedNumber : undefined}
          className={classList("cart-field", def.fieldType === "number" ? "text-right!" : "text-left!")}
          onChange={(event) => store(event.target.value)}
          {...(def.fieldType === "text" && TAKES_OWN_CODES)}
        />
      );
  }
}
