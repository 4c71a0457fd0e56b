/*
 * Adds or edits a unit of measure: its code, its name and, if it measures something, a family with
 * a factor. The fields keep their own state, and read() checks them from top to bottom and turns
 * them into what is saved. PropertyDialog calls read() at the start for an existing unit and again
 * on saving, and sends only the difference. Family and factor are declared as one group there,
 * since a factor says nothing without its family.
 */
import { useRef, useState } from "react";
import {
  UNIT_FAMILIES,
  type UnitFamily,
  UnitFamilySchema,
  type UnitResponse,
} from "#shared/commerce/units.ts";
import { api } from "#ui/api/endpoints.ts";
import { useNewUnit } from "#ui/data/properties.ts";
import { useUpdate } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Options, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { PropertyDialog } from "../property-dialog.tsx";
import { RequiredTextField, useRequiredText } from "../required-text.tsx";

/**
 * Limits both what can be typed and what is taken over from the name a new unit is called by.
 */
const CODE_LENGTH = 12;
const NAME_LENGTH = 60;

interface UnitDialogProps {
  /** Null adds one. */
  unit: UnitResponse | null;
  /** What a new one is called where it is missing. */
  called?: string;
  onSaved?: (unit: UnitResponse) => void;
  onClose: () => void;
}

/** Draw it while it is open. */
export function UnitDialog({ unit, called = "", onSaved, onClose }: UnitDialogProps) {
  // A long name is cut to fit: "Kilogram packet" proposes the code "Kilogram pac", while the name
  // below keeps it whole.
  const code = useRequiredText(unit?.code ?? called.slice(0, CODE_LENGTH));
  const name = useRequiredText(unit?.name ?? called.slice(0, NAME_LENGTH));
  const factorRef = useRef<HTMLInputElement>(null);
  // Without a size it measures nothing, as the list has it.
  const [family, setFamily] = useState<UnitFamily | null>((unit?.baseFactor && unit.family) || null);
  // Kept here and not in the field, so the number is still there when the family is set to none
  // and then picked again.
  const [factor, setFactor] = useState(stripTrailingZeros(unit?.baseFactor ?? ""));
  const [isFactorWrong, setFactorWrong] = useState(false);

  const read = () => {
    // The code of an existing unit is locked, so it is not read from its disabled field.
    const typedCode = unit ? unit.code : code.take();
    // The name is looked at only once the code is there. Otherwise both would be marked, and the
    // focus would end on the second.
    const typedName = typedCode && name.take();
    if (!typedName) return null;
    // Put as "not above zero" so that text which is no number fails too: "" counts as 0 and "abc"
    // as NaN, and neither is greater than 0.
    if (family && !(Number(factor) > 0)) {
      setFactorWrong(true);
      factorRef.current?.focus();
      return null;
    }
    // Without a family this is null, whatever is left in the hidden field. The zeros are stripped
    // here as at the start, so an untouched factor does not look changed.
    const baseFactor = family && stripTrailingZeros(factor.trim());
    return { code: typedCode, name: typedName, family, baseFactor };
  };

  return (
    <PropertyDialog
      title={translate(unit ? "inventory.units.editUnit" : "inventory.units.newUnit")}
      entry={unit}
      read={read}
      groups={[["family", "baseFactor"]]}
      create={useNewUnit()}
      update={useUpdate(api.units.update)}
      done={translate("inventory.units.saved")}
      onSaved={onSaved}
      onClose={onClose}
      saveGuide="inventory.units.save-btn"
    >
      <RequiredTextField
        label={translate("inventory.units.codeLabel")}
        placeholder={translate("inventory.units.codePlaceholder")}
        hint={translate(unit ? "inventory.units.codeLockedHint" : "inventory.units.codeHint")}
        disabled={unit !== null}
        text={code}
        maxLength={CODE_LENGTH}
        guide="inventory.units.code-input"
      />
      <RequiredTextField
        label={translate("inventory.units.nameLabel")}
        placeholder={translate("inventory.units.namePlaceholder")}
        text={name}
        maxLength={NAME_LENGTH}
        guide="inventory.units.name-input"
      />
      <SelectField
        label={translate("inventory.units.familyLabel")}
        hint={translate("inventory.units.familyHint")}
        value={family ?? ""}
        onChange={(picked) => setFamily(UnitFamilySchema.safeParse(picked).data ?? null)}
        guide="inventory.units.family-select"
      >
        <option value="">{translate("inventory.units.familyNone")}</option>
        <Options of={UNIT_FAMILIES} text={(key) => translate(`inventory.units.family.${key}`)} />
      </SelectField>
      {family && (
        <TextField
          label={translate("inventory.units.factorLabel")}
          required
          hint={translate(`inventory.units.factorHint.${family}`)}
          error={isFactorWrong ? translate("inventory.units.factorPositive") : undefined}
          ref={factorRef}
          inputMode="decimal"
          placeholder="1"
          value={factor}
          onChange={(text) => {
            setFactor(text);
            // Any typing takes the error away; the number is checked again on the next save.
            setFactorWrong(false);
          }}
          guide="inventory.units.factor-input"
        />
      )}
    </PropertyDialog>
  );
}
