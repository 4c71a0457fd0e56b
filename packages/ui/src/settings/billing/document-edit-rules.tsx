/*
 * Shows the editing rules for one kind of document and writes changes back to the billing draft.
 * The rule on display is derived from the draft, while a change is merged into the stored entry,
 * so a single switch never overwrites the rest. Which rows appear depends on both the kind and the
 * current rule.
 */
import {
  type DocumentEditRule,
  type DocumentEditType,
  documentEditRuleFor,
  INVOICE_EDIT_WINDOWS,
} from "#shared/settings/billing.ts";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { textOptions } from "../kit/texts.ts";
import type { BillingTabProps } from "./billing-draft.ts";

/**
 * Exported as the list of kinds to render one group for; its order sets theirs.
 */
export const DOCUMENT_EDIT_PANEL_TYPES = [
  "payment",
  "salesReturn",
  "purchaseReturn",
  "purchase",
  "voucher",
] as const satisfies readonly DocumentEditType[];
type PanelType = (typeof DOCUMENT_EDIT_PANEL_TYPES)[number];

interface DocumentEditRulesProps extends BillingTabProps {
  type: PanelType;
}

/** Whether documents of one kind may be changed once they are recorded, and for how long. */
export function DocumentEditRules({ type, billing }: DocumentEditRulesProps) {
  const { documentEditing } = billing.draft;
  // Derived anew from the draft at each render, so the dependent rows, such as the time window,
  // appear or vanish right after a switch is flipped.
  const rule = documentEditRuleFor(documentEditing, type);
  // Starts from the stored entry and not from the derived rule, so only the option the user
  // touched is added to the draft. Changing "voucher" leaves "payment" and the others as they
  // were.
  const change = (changed: DocumentEditRule) =>
    billing.set("documentEditing", {
      ...documentEditing,
      [type]: { ...documentEditing[type], ...changed },
    });
  const guide = `settings.billing.doc-edit-${kebabCase(type)}`;
  return (
    <>
      <SettingsToggleRow
        label={`settings.billing.docEdit.${type}.allowEdit`}
        checked={rule.allowEdit}
        onChange={(allowEdit) => change({ allowEdit })}
        guide={`${guide}-allow`}
      />
      {type === "purchase" && rule.allowEdit && (
        <SettingsToggleRow
          label="settings.billing.docEdit.purchase.allowEditPaid"
          checked={rule.allowEditPaid}
          onChange={(allowEditPaid) => change({ allowEditPaid })}
          guide={`${guide}-paid`}
        />
      )}
      {type !== "purchase" && type !== "voucher" && (
        <SettingsToggleRow
          label={`settings.billing.docEdit.${type}.allowDelete`}
          checked={rule.allowDelete}
          onChange={(allowDelete) => change({ allowDelete })}
          guide={`${guide}-delete`}
        />
      )}
      {(rule.allowEdit || rule.allowDelete) && (
        <SettingsPillRow
          label="settings.billing.editWindow"
          desc={`settings.billing.docEdit.${type}.windowDesc`}
          value={rule.window}
          onChange={(window) => change({ window })}
          options={textOptions(INVOICE_EDIT_WINDOWS, "settings.billing.editWindow_")}
          guide={`${guide}-window`}
        />
      )}
    </>
  );
}
