/*
 * Shows the tabs of the configurable forms and, below them, the panel of the active one. The
 * `panel` name drives both: it marks the tab and finds the form, and a click navigates to another
 * name. Items and bills also carry custom fields, so their panels hand those editors as `further`
 * to `FieldVisibilityPanel`, which saves and discards everything with one bar.
 */
import { useNavigate } from "react-router";
import { useFieldSetting } from "#ui/data/field-config.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { useModuleChecker } from "#ui/session/modules.ts";
import { CustomFieldsTable } from "../custom-fields/custom-fields-table.tsx";
import { useCustomFieldEditor } from "../custom-fields/use-custom-field-editor.ts";
import type { SettingsPanelProps } from "../panels.ts";
import { FieldVisibilityPanel } from "./field-visibility-panel.tsx";
import { CONFIGURABLE_FORMS, type ConfigurableForm } from "./forms.ts";

/** The forms of the application, one a tab. */
export function FormFieldsPanel({ panel, canEdit }: SettingsPanelProps) {
  // An unknown panel name finds no form; then only the tabs are drawn.
  const form = CONFIGURABLE_FORMS.find((candidate) => candidate.panel === panel);
  return (
    <>
      <FormFieldsTabStrip active={panel} />
      {form && <FormPanel form={form} canEdit={canEdit} />}
    </>
  );
}

function FormFieldsTabStrip({ active }: { active: string }) {
  // `replace` below keeps tab changes out of the browser history, so Back leaves the tabs instead
  // of stepping through them.
  const navigate = useNavigate();
  const hasModule = useModuleChecker();
  return (
    <section aria-label={translate("settings.nav.formFields")}>
      <ListTabBar>
        {CONFIGURABLE_FORMS.filter(({ module }) => hasModule(module)).map(({ panel, entity }) => (
          <TabPill
            key={panel}
            label={translate(`settings.formFields.entity.${entity}`)}
            active={panel === active}
            onClick={() => navigate(SETTINGS_PATHS.panel(panel), { replace: true })}
            guide={`settings.form-fields.tab-${panel}`}
          />
        ))}
      </ListTabBar>
    </section>
  );
}

interface FormPanelProps {
  form: ConfigurableForm;
  canEdit: boolean;
}

/**
 * Chooses between components, since React forbids calling the editor hooks under a condition; the
 * other forms thus start no custom field editor here.
 */
function FormPanel(props: FormPanelProps) {
  if (props.form.entity === "item") return <ItemFieldsPanel {...props} />;
  if (props.form.entity === "bill") return <BillFieldsPanel {...props} />;
  return <FieldVisibilityPanel {...props} />;
}

function ItemFieldsPanel({ form, canEdit }: FormPanelProps) {
  const editor = useCustomFieldEditor("item");
  // From the stored setting, not the draft: a field just switched off above is not in it yet.
  // Undefined until the setting is read.
  const hiddenFields = useFieldSetting("item").data?.hidden;
  const further = {
    ...editor,
    reads: [editor.read],
    content: (
      <CustomFieldsTable
        editor={editor}
        canEdit={canEdit}
        guide="settings.item-fields"
        hiddenFields={hiddenFields}
      />
    ),
  };
  return <FieldVisibilityPanel form={form} canEdit={canEdit} further={further} />;
}

/** Fields of the bill as a whole, and of each of its lines. */
function BillFieldsPanel({ form, canEdit }: FormPanelProps) {
  const bill = useCustomFieldEditor("bill");
  const lines = useCustomFieldEditor("bill_line");
  const further = {
    reads: [bill.read, lines.read],
    dirty: bill.dirty || lines.dirty,
    // Both run before `save` is called, so an incomplete line field also stops the fields of the
    // bill.
    check() {
      bill.check();
      lines.check();
    },
    async save() {
      // One after the other: if saving the bill's fields fails, those of the lines are not tried.
      await bill.save();
      await lines.save();
    },
    discard() {
      bill.discard();
      lines.discard();
    },
    content: (
      <>
        <CustomFieldsTable
          editor={bill}
          canEdit={canEdit}
          guide="settings.bill-fields"
          hint={translate("settings.billFields.customFieldsHint")}
        />
        <CustomFieldsTable
          editor={lines}
          canEdit={canEdit}
          guide="settings.bill-line-fields"
          title={translate("settings.billFields.lineFieldsTitle")}
          hint={translate("settings.billFields.lineFieldsHint")}
        />
      </>
    ),
  };
  return <FieldVisibilityPanel form={form} canEdit={canEdit} further={further} />;
}
