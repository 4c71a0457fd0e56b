import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SettingsTable, TablePart } from "../kit/table-part.tsx";
import { CustomFieldRowEditor } from "./custom-field-row-editor.tsx";
import type { CustomFieldEditor } from "./use-custom-field-editor.ts";

interface CustomFieldsTableProps {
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
