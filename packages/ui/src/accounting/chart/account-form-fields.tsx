import { translate } from "#ui/i18n/translate.ts";
import { SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { Field, Text } from "#ui/kit/record/fields.tsx";
import { ACCOUNT_TYPE_LABELS } from "../labels.ts";
import { MoneyDetailFields } from "../money/detail-fields.tsx";
import { MoneyKindField } from "../money/kind-field.tsx";
import { SwitchRow } from "../money/switch-row.tsx";
import type { AccountForm } from "./use-account-form.ts";

const EM_SPACE = "\u2003";

interface AccountFormFieldsProps {
  form: AccountForm;
  /** A new account may be a group of others. */
  allowGroup?: boolean;
}

export function AccountFormFields({ form, allowGroup }: AccountFormFieldsProps) {
  const { values, change, field, isEdit, isRoot, parent, moneyKind } = form;
  return (
    <div ref={form.frame} className="grid gap-3">
      <Field
        {...field("code")}
        required={isEdit}
        hint={translate(isEdit ? "accounting.coa.codeHint" : "accounting.coa.codeAutoHint")}
      >
        {(control) => (
          <TextInput
            {...control}
            className="max-w-40"
            inputMode="numeric"
            placeholder={isEdit ? undefined : translate("accounting.coa.codeAuto")}
          />
        )}
      </Field>
      <Text {...field("name")} required error={form.nameError} autoFocus={!isEdit} />
      {!isRoot && (
        <SelectField
          label={translate("accounting.coa.parent")}
          required
          hint={
            parent
              ? `${translate("accounting.coa.typeFromGroup")} ${ACCOUNT_TYPE_LABELS[parent.type]}`
              : translate("accounting.coa.parentHint")
          }
          value={form.chosenParent ?? ""}
          onChange={(parentId) => change({ parentId })}
          guide="accounting.coa.form-parent"
        >
          {!parent && <option value={form.chosenParent ?? ""} />}
          {form.groups.map(({ account, depth }) => (
            <option key={account.id} value={account.id}>
              {EM_SPACE.repeat(depth) + account.name}
            </option>
          ))}
        </SelectField>
      )}
      {allowGroup && (
        <SwitchRow
          label={translate("accounting.coa.isGroup")}
          hint={translate("accounting.coa.isGroupHint")}
          checked={values.isGroup}
          onChange={(isGroup) => change({ isGroup })}
          guide="accounting.coa.form-is-group"
        />
      )}
      {moneyKind && (
        <>
          <p className="text-label text-ink-3">{translate("accounting.coa.moneyHint")}</p>
          {form.moneyKinds.length > 1 && (
            <MoneyKindField
              value={moneyKind}
              kinds={form.moneyKinds}
              onChange={(picked) => change({ moneyKind: picked })}
              guide="accounting.coa.form-money-kind"
            />
          )}
          <MoneyDetailFields
            kind={moneyKind}
            value={values.details}
            onChange={(typed) => change(({ details }) => ({ details: { ...details, ...typed } }))}
          />
        </>
      )}
      <Field {...field("description")}>
        {(control) => <TextArea {...control} rows={2} minHeight={52} />}
      </Field>
      {form.canRest && (
        <SwitchRow
          label={translate("accounting.coa.active")}
          hint={translate("accounting.coa.activeHint")}
          checked={values.isActive}
          onChange={(isActive) => change({ isActive })}
        />
      )}
      {form.error && <Note tone="danger">{form.error}</Note>}
    </div>
  );
}
