/*
 * Draws the table of a record kind's custom fields, with a second line under a row when its type
 * asks for more: a formula, the parts of an address or the choices of a list. The rows live in the
 * editor that is passed in; a change in any cell becomes a patch for one rowId, and the table is
 * drawn again from editor.rows. Without canEdit the same table shows plain texts and an inert
 * state control. ChoicesInput alone keeps something of its own, the text as it was typed.
 */
import { type ReactNode, useState } from "react";
import {
  CUSTOM_FIELD_TYPES,
  CustomFieldInputSchema,
  type CustomFieldType,
} from "#shared/rules/custom-fields.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { FIELD_STATE_OPTIONS, SHOWN_STATE_OPTIONS } from "../form-fields/field-state.ts";
import { SettingsSelectRow } from "../kit/controls.tsx";
import { RowIconButton, SettingsTable, TablePart } from "../kit/table-part.tsx";
import { textOptions } from "../kit/texts.ts";
import { AddressPartsEditor } from "./address-parts-editor.tsx";
import { type CustomFieldRow, numberRows } from "./custom-field-rows.ts";
import { FormulaBuilder } from "./formula-builder.tsx";
import type { CustomFieldEditor } from "./use-custom-field-editor.ts";

interface CustomFieldsTableProps {
  /**
   * Owns the rows, the row with a problem and the kind of record; nothing here changes a row
   * directly.
   */
  editor: CustomFieldEditor;
  canEdit: boolean;
  /** Begins the guide ids: "settings.item-fields". */
  guide: string;
  title?: string;
  hint?: string;
  /** Built-in item fields that the shop has switched off. */
  hiddenFields?: readonly string[];
}

/** The fields that the shop adds to a kind of record. */
export function CustomFieldsTable(props: CustomFieldsTableProps) {
  const { editor, canEdit, guide, hint, hiddenFields = [] } = props;
  const { title = translate("settings.itemFields.customFields") } = props;
  // Rows are keyed by rowId and not by id, which is null for every new row. The fourth, empty
  // heading stands over the delete button, and the detail line spans the same four columns, so a
  // new column has to change both.
  return (
    <TablePart
      title={title}
      intro={hint}
      action={
        canEdit && (
          <Button variant="ghost" onClick={editor.addRow} guide={`${guide}.add-field-btn`}>
            {translate("settings.itemFields.addCustomField")}
          </Button>
        )
      }
    >
      {editor.rows.length === 0 ? (
        <p className="text-ink-2">{translate("settings.itemFields.noCustomFields")}</p>
      ) : (
        <SettingsTable
          columns={[
            translate("settings.itemFields.colName"),
            translate("settings.itemFields.colType"),
            translate("settings.itemFields.colState"),
            "",
          ]}
        >
          {editor.rows.map((row) => (
            <CustomFieldRowEditor
              key={row.rowId}
              row={row}
              editor={editor}
              canEdit={canEdit}
              hiddenFields={hiddenFields}
            />
          ))}
        </SettingsTable>
      )}
    </TablePart>
  );
}

interface CustomFieldRowEditorProps {
  row: CustomFieldRow;
  editor: CustomFieldEditor;
  canEdit: boolean;
  hiddenFields: readonly string[];
}

/** A field's name, type and state, and below them what its type asks for. */
function CustomFieldRowEditor({ row, editor, canEdit, hiddenFields }: CustomFieldRowEditorProps) {
  const change = (changes: Partial<CustomFieldRow>) => editor.patchRow(row.rowId, changes);
  // At most one row is marked at a time. Its name box turns invalid whatever the reason is, while
  // the inputs for choices and parts also look at whether their list is empty.
  const isProblem = editor.problemRow === row.rowId;
  // Nobody is stopped at the counter for a line that was scanned.
  const canBeRequired = row.fieldType !== "formula" && editor.entity !== "bill_line";
  // Shared by the address and the list editor, because both keep their values in row.options.
  const options = { isProblem, onChange: (changed: string[]) => change({ options: changed }) };
  // Only the entry for the row's own type is put on the screen. Without canEdit the address and
  // list entries are false, so those rows get no second line, while a formula can still be seen.
  const details: Partial<Record<CustomFieldType, ReactNode>> = {
    formula: (
      <FormulaBuilder
        row={row}
        canEdit={canEdit}
        entity={editor.entity}
        numbers={numberRows(editor.rows)}
        hiddenFields={hiddenFields}
        onChange={(formula) => change({ formula })}
      />
    ),
    address: canEdit && <AddressPartsEditor parts={row.options} {...options} />,
    select: canEdit && <ChoicesInput choices={row.options} {...options} />,
  };

  // A new row without a name takes the focus when it appears, so typing can begin at once. The
  // address type is offered for bills only. Where a field cannot be required, a stored "required"
  // is shown as "optional", but the row itself keeps its value until somebody picks a state.
  return (
    <>
      <TableRow>
        <TableCell className="w-1/3">
          {canEdit ? (
            <TextInput
              autoFocus={row.id === null && row.label === ""}
              value={row.label}
              maxLength={textLimit(CustomFieldInputSchema, "label")}
              invalid={isProblem}
              aria-label={translate("settings.itemFields.colName")}
              placeholder={translate("settings.itemFields.namePlaceholder")}
              onChange={(event) => change({ label: event.target.value })}
            />
          ) : (
            <span className="font-medium">{row.label}</span>
          )}
        </TableCell>
        <TableCell>
          {canEdit ? (
            <SettingsSelectRow
              ariaLabel={translate("settings.itemFields.colType")}
              value={row.fieldType}
              options={textOptions(
                CUSTOM_FIELD_TYPES.filter((type) => type !== "address" || editor.entity === "bill"),
                "settings.itemFields.type_",
              )}
              onChange={(fieldType) => change(asType(row, fieldType))}
            />
          ) : (
            <ToneBadge>{translate(`settings.itemFields.type_${row.fieldType}`)}</ToneBadge>
          )}
        </TableCell>
        <TableCell>
          <SegmentedControl
            ariaLabel={`${row.label}: ${translate("settings.itemFields.colState")}`}
            value={row.state === "required" && !canBeRequired ? "optional" : row.state}
            onChange={(state) => change({ state })}
            options={canBeRequired ? FIELD_STATE_OPTIONS : SHOWN_STATE_OPTIONS}
            inert={!canEdit}
          />
        </TableCell>
        <TableCell align="right">
          {canEdit && (
            <RowIconButton
              icon="trash"
              label={`${translate("common.delete")} ${row.label}`}
              onClick={() => void editor.removeRow(row)}
              isDanger
              guide="settings.item-fields.delete-field-btn"
            />
          )}
        </TableCell>
      </TableRow>
      {details[row.fieldType] && (
        <TableRow>
          <TableCell colSpan={4} className="py-2 whitespace-normal">
            {details[row.fieldType]}
          </TableCell>
        </TableRow>
      )}
    </>
  );
}

/** What belongs to the old type goes; a value that is worked out cannot be asked for. */
const asType = (row: CustomFieldRow, fieldType: CustomFieldType): Partial<CustomFieldRow> => ({
  fieldType,
  options: [],
  formula: fieldType === "formula" ? row.formula : "",
  state: fieldType === "formula" && row.state === "required" ? "optional" : row.state,
});

/**
 * Blanks and empty pieces fall away: "Red, , Blue," gives Red and Blue. A choice typed twice stays
 * twice.
 */
const readChoices = (text: string) =>
  text
    .split(",")
    .map((choice) => choice.trim())
    .filter(Boolean);

interface ChoicesInputProps {
  choices: readonly string[];
  /**
   * Whether this row has the problem, whatever it is; the box turns invalid only if there are no
   * choices as well.
   */
  isProblem: boolean;
  onChange: (choices: string[]) => void;
}

function ChoicesInput({ choices, isProblem, onChange }: ChoicesInputProps) {
  // Kept beside the choices because they cannot give back the raw text: "Red," and "Red" both read
  // as the one choice Red.
  const [typed, setTyped] = useState("");
  const list = choices.join(", ");
  // A comma at the end is the beginning of the next choice.
  const shown = readChoices(typed).join(", ") === list ? typed : list;
  return (
    <TextInput
      value={shown}
      invalid={isProblem && choices.length === 0}
      aria-label={translate("settings.itemFields.choices")}
      placeholder={translate("settings.itemFields.choicesPlaceholder")}
      onChange={(event) => {
        setTyped(event.target.value);
        // Has to go along with setTyped in the same event: were the choices not updated too, the
        // typed text would no longer match them and the box would jump back to the old list.
        onChange(readChoices(event.target.value));
      }}
    />
  );
}
