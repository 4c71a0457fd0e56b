import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import type { SupplierFormControl } from "./field.tsx";
import { RemoveRowButton } from "./remove-row-button.tsx";
import { TypedRow, useRows } from "./use-rows.tsx";

const CUSTOM_FIELD_LIMIT = 20;
const PARTS = [
  { part: "label", labelKey: "suppliers.form.customLabel" },
  { part: "value", labelKey: "suppliers.form.customValue" },
] as const;

/** Further facts of a supplier, each under a label of the shop's own. */
export function CustomFieldRows({ form }: { form: SupplierFormControl }) {
  const { rows, change, faultOf, boxRef } = useRows(form, "customFields");
  return (
    <div ref={boxRef} className="contents">
      {rows.map((row, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a row is nothing but its place and its texts.
        <TypedRow key={index} fault={PARTS.map(({ part }) => faultOf(index, part)).find(Boolean)}>
          {PARTS.map(({ part, labelKey }) => (
            <TextInput
              key={part}
              className="min-w-0 flex-1"
              aria-label={translate(labelKey)}
              placeholder={translate(labelKey)}
              invalid={faultOf(index, part) !== undefined}
              value={row[part]}
              onChange={(event) => change(rows.with(index, { ...row, [part]: event.target.value }))}
            />
          ))}
          <RemoveRowButton onClick={() => change(rows.toSpliced(index, 1))} />
        </TypedRow>
      ))}
      <Button
        type="button"
        variant="ghost"
        className="self-start"
        leftIcon={<Icon name="plus" />}
        disabled={rows.length >= CUSTOM_FIELD_LIMIT}
        onClick={() => change([...rows, { label: "", value: "" }])}
        {...guideId("suppliers.supplier-form.add-custom-field-btn")}
      >
        {translate("suppliers.form.addCustomField")}
      </Button>
    </div>
  );
}
