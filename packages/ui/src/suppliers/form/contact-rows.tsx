import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import type { SupplierFormControl } from "./field.tsx";
import { RemoveRowButton } from "./remove-row-button.tsx";
import { TypedRow, useRows } from "./use-rows.tsx";
import { BLANK_SUPPLIER_CONTACT } from "./values.ts";

const CONTACT_LIMIT = 10;
const PARTS = ["firstName", "lastName", "role", "contact"] as const;

/** Whom to call at a supplier. The first row is the primary contact, and stays. */
export function ContactRows({ form }: { form: SupplierFormControl }) {
  const { rows, change, faultOf, boxRef } = useRows(form, "contactPersons");
  return (
    <div ref={boxRef} className="contents">
      {rows.map((row, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a row is nothing but its place and its texts.
        <TypedRow key={index} fault={PARTS.map((part) => faultOf(index, part)).find(Boolean)}>
          <span className={classList("w-14 flex-none text-label font-medium", index > 0 && "text-ink-3")}>
            {translate(index === 0 ? "suppliers.form.contactPrimary" : "suppliers.form.contactOther")}
          </span>
          {PARTS.map((part) => {
            const label = translate(`suppliers.form.${part}`);
            return (
              <TextInput
                key={part}
                className="min-w-0 flex-1"
                aria-label={label}
                placeholder={label}
                invalid={faultOf(index, part) !== undefined}
                value={row[part]}
                onChange={(event) => change(rows.with(index, { ...row, [part]: event.target.value }))}
                {...(part === "firstName" && guideId("suppliers.supplier-form.contact-first-name-input"))}
              />
            );
          })}
          <RemoveRowButton hidden={index === 0} onClick={() => change(rows.toSpliced(index, 1))} />
        </TypedRow>
      ))}
      <Button
        type="button"
        variant="ghost"
        className="self-start"
        leftIcon={<Icon name="plus" />}
        disabled={rows.length >= CONTACT_LIMIT}
        onClick={() => change([...rows, BLANK_SUPPLIER_CONTACT])}
        {...guideId("suppliers.supplier-form.add-contact-btn")}
      >
        {translate("suppliers.form.addContact")}
      </Button>
    </div>
  );
}
