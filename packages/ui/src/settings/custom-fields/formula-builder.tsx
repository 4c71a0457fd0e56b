/*
 * Shows one row's formula as plain readable text to those who may not edit, and as a small editor
 * to everyone else. The component keeps no state: the formula comes in with the row, and each
 * click or keystroke hands the complete new text to onChange. Buttons append to the end, while
 * typing replaces the text as it stands.
 */
import type { CustomFieldEntity } from "#shared/rules/custom-fields.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import type { CustomFieldRow } from "./custom-field-rows.ts";
import { formulaColumns, formulaProblem, readableFormula, withToken } from "./formula.ts";

/**
 * The sign goes into the formula and the label is only what the button shows, so a click on "×"
 * stores "*".
 */
const OPERATORS = [
  { sign: "+", label: "+" },
  { sign: "-", label: "-" },
  { sign: "*", label: "×" },
  { sign: "/", label: "÷" },
  { sign: "(", label: "(" },
  { sign: ")", label: ")" },
];

interface FormulaBuilderProps {
  row: CustomFieldRow;
  canEdit: boolean;
  /**
   * Picks the built-in columns, the hint and the placeholder.
   */
  entity: CustomFieldEntity;
  /** The shop's own number fields in the same table. */
  numbers: readonly CustomFieldRow[];
  /**
   * Narrows the buttons only; a formula that already names a hidden column is still checked and
   * read against the full set.
   */
  hiddenFields: readonly string[];
  onChange: (formula: string) => void;
}

/** Builds a formula by clicks; it can also be typed. */
export function FormulaBuilder(props: FormulaBuilderProps) {
  const { row, canEdit, entity, numbers, hiddenFields, onChange } = props;
  const { formula } = row;
  const readable = `= ${readableFormula(formula, entity, numbers)}`;
  // Leaves before the check, so a reader without edit rights sees no problem text.
  if (!canEdit) return <p className="text-ink-2">{readable}</p>;

  const problem = formulaProblem(formula, entity, numbers);
  const hint = formula.trim() ? readable : translate(`settings.itemFields.formulaHints.${entity}`);
  // Appends wherever the cursor stands: "{mrp}" and a click on "÷" give "{mrp} /".
  const token = (text: string, label: string, guide: string) => (
    <Button
      key={text}
      variant="ghost"
      size="sm"
      onClick={() => onChange(withToken(formula, text))}
      guide={`settings.item-fields.${guide}`}
    >
      {label}
    </Button>
  );
  return (
    <div
      className={classList(
        "flex flex-col gap-2 rounded-lg border p-3",
        problem ? "border-danger" : "border-line",
      )}
      {...guideId("settings.item-fields.formula")}
    >
      <p className="text-label font-medium text-ink-2">{translate("settings.itemFields.formulaColumns")}</p>
      <div className="flex flex-wrap gap-1">
        {formulaColumns(entity, numbers, hiddenFields).map(({ ref, label }) =>
          token(`{${ref}}`, label, "formula-column"),
        )}
      </div>
      <div className="flex gap-1">
        {OPERATORS.map(({ sign, label }) => token(sign, label, "formula-operator"))}
      </div>
      <TextInput
        mono
        value={formula}
        aria-label={translate("settings.itemFields.formula")}
        placeholder={translate(`settings.itemFields.formulaPlaceholders.${entity}`)}
        onChange={(event) => onChange(event.target.value)}
        guide="settings.item-fields.formula-input"
      />
      <p className={classList("text-label", problem ? "text-danger-ink" : "text-ink-3")}>{problem ?? hint}</p>
    </div>
  );
}
