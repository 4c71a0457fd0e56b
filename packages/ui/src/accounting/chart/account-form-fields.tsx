import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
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
  const { isEdit, isRoot, parent, moneyKind } = form;
  const [isCodeLeft, setCodeLeft] = useState(false);
  return (
    <div className="grid gap-3">
      <FormField
        label={translate("accounting.coa.code")}
        required={isEdit}
        error={isCodeLeft ? form.codeError : undefined}
        hint={translate(isEdit ? "accounting.coa.codeHint" : "accounting.coa.codeAutoHint")}
      >
        {(field) => (
          <TextInput
            {...field}
            className="max-w-40"
            inputMode="numeric"
            autoComplete="off"
            placeholder={isEdit ? undefined : translate("accounting.coa.codeAuto")}
            value={form.code}
            onChange={(event) => form.setCode(event.target.value)}
            onBlur={() => setCodeLeft(true)}
            {...guideId("accounting.coa.form-code")}
          />
        )}
      </FormField>
      <TextField
        label={translate("accounting.coa.name")}
        required
        error={form.nameError}
        autoFocus={!isEdit}
        maxLength={120}
        autoComplete="off"
        value={form.name}
        onChange={form.setName}
        guide="accounting.coa.form-name"
      />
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
          onChange={form.setParentId}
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
          checked={form.isGroup}
          onChange={form.setIsGroup}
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
              onChange={form.setPickedKind}
              guide="accounting.coa.form-money-kind"
            />
          )}
          <MoneyDetailFields kind={moneyKind} value={form.details} onChange={form.setDetails} />
        </>
      )}
      <FormField label={translate("accounting.coa.description")}>
        {(field) => (
          <TextArea
            {...field}
            rows={2}
            minHeight={52}
            maxLength={500}
            value={form.description}
            onChange={(event) => form.setDescription(event.target.value)}
            {...guideId("accounting.coa.form-description")}
          />
        )}
      </FormField>
      {isEdit && form.setIsActive && (
        <SwitchRow
          label={translate("accounting.coa.active")}
          hint={translate("accounting.coa.activeHint")}
          checked={form.isActive}
          onChange={form.setIsActive}
        />
      )}
      {form.error && <Note tone="danger">{errorText(form.error)}</Note>}
    </div>
  );
}
