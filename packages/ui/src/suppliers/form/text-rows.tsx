import { type ReactNode, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import type { SupplierFormControl } from "./fields.ts";

type Row = Readonly<Record<string, string>>;

interface TextRowsProps {
  form: SupplierFormControl;
  name: "contactPersons" | "customFields";
  /** The texts of a row, with their labels. */
  parts: Readonly<Record<string, string>>;
  limit: number;
  addLabel: string;
  /** Ends the guide id of the button that adds a row. */
  guide: string;
  /** Stands before the texts. */
  lead?: (index: number) => ReactNode;
  /** The first row cannot be removed. */
  keepsFirst?: boolean;
}

/** A list that is typed row by row. */
function TextRows(props: TextRowsProps) {
  const { form, name, parts, limit, addLabel, guide, lead, keepsFirst = false } = props;
  /** Whoever adds a row types into it next. */
  const [hasAdded, setAdded] = useState(false);
  const rows: readonly Row[] = form.values[name].map((row) => ({ ...row }));
  const change = (changed: readonly Row[]) => form.change({ [name]: changed });
  const blank = Object.fromEntries(Object.keys(parts).map((part) => [part, ""]));
  return (
    <>
      {rows.map((row, index) => {
        const faults = Object.keys(parts).map((part) => form.faultOf(`${name}.${index}.${part}`));
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a row is nothing but its place and its texts.
          <div key={index} className="grid gap-1">
            <div className="flex items-center gap-2">
              {lead?.(index)}
              {Object.entries(parts).map(([part, label], at) => (
                <TextInput
                  key={part}
                  className="min-w-0 flex-1"
                  aria-label={label}
                  placeholder={label}
                  invalid={faults[at] !== undefined}
                  value={row[part]}
                  autoFocus={hasAdded && at === 0}
                  onChange={({ target }) => change(rows.with(index, { ...row, [part]: target.value }))}
                  {...(part === "firstName" && guideId("suppliers.supplier-form.contact-first-name-input"))}
                />
              ))}
              <IconButton
                icon="close"
                label={translate("common.remove")}
                // It keeps its place, so that the fields of all rows line up.
                className={keepsFirst && index === 0 ? "invisible" : undefined}
                onClick={() => change(rows.toSpliced(index, 1))}
              />
            </div>
            {faults.some(Boolean) && <p className="text-label text-danger-ink">{faults.find(Boolean)}</p>}
          </div>
        );
      })}
      <Button
        variant="ghost"
        className="self-start"
        icon="plus"
        disabled={rows.length >= limit}
        onClick={() => {
          setAdded(true);
          change([...rows, blank]);
        }}
        guide={`suppliers.supplier-form.${guide}`}
      >
        {addLabel}
      </Button>
    </>
  );
}

/** Whom to call at a supplier. The first row is the primary contact, and stays. */
export const ContactRows = ({ form }: { form: SupplierFormControl }) => (
  <TextRows
    form={form}
    name="contactPersons"
    parts={{
      firstName: translate("suppliers.form.firstName"),
      lastName: translate("suppliers.form.lastName"),
      role: translate("suppliers.form.role"),
      contact: translate("suppliers.form.contact"),
    }}
    limit={10}
    addLabel={translate("suppliers.form.addContact")}
    guide="add-contact-btn"
    lead={(index) => (
      <span className={classList("w-14 flex-none text-label font-medium", index > 0 && "text-ink-3")}>
        {translate(index === 0 ? "suppliers.form.contactPrimary" : "suppliers.form.contactOther")}
      </span>
    )}
    keepsFirst
  />
);

/** Further facts of a supplier, each under a label of the shop's own. */
export const CustomFieldRows = ({ form }: { form: SupplierFormControl }) => (
  <TextRows
    form={form}
    name="customFields"
    parts={{
      label: translate("suppliers.form.customLabel"),
      value: translate("suppliers.form.customValue"),
    }}
    limit={20}
    addLabel={translate("suppliers.form.addCustomField")}
    guide="add-custom-field-btn"
  />
);
