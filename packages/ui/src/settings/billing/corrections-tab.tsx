/*
 * Gathers the settings for changing documents after they are recorded: invoice editing, rules per
 * document kind, how an edit is recorded, returns, and a note on permissions. The parts that edit
 * settings share the one billing draft passed down from the tab. Most write single fields, while
 * the rules per document kind live together in one nested field and are merged there. Switching to
 * rewriting is the exception, as it goes through a confirmation before the draft changes.
 */
import {
  type DocumentEditRule,
  type DocumentEditType,
  documentEditRuleFor,
  EDIT_RECORD_MODES,
  INVOICE_EDIT_WINDOWS,
} from "#shared/settings/billing.ts";
import { useHasMultipleBranches } from "#ui/data/branches.ts";
import { translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { choiceOf, fieldOf, switchOf } from "../kit/draft.ts";
import { SettingsNumberRow, SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { BillingTabProps } from "./billing-draft.ts";

/**
 * Uses components and a list declared further down as constants. That works because this body runs
 * at render time, after the module has loaded; reading them at module level up here would throw.
 * The invoice options are removed while invoice editing is off, but their draft values stay and
 * return with the switch.
 */
export const CorrectionsTab = ({ billing }: BillingTabProps) => (
  <>
    <SettingsSection title="settings.billing.corrections">
      <SettingsToggleRow {...switchOf(billing, "allowSaveDraft")} />
      <SettingsToggleRow {...switchOf(billing, "allowInvoiceEditing")} />
      {billing.draft.allowInvoiceEditing && <InvoiceEditing billing={billing} />}
      {DOCUMENT_EDIT_PANEL_TYPES.map((type) => (
        <DocumentEditRules key={type} type={type} billing={billing} />
      ))}
      <EditRecordMode billing={billing} />
    </SettingsSection>
    <Returns billing={billing} />
    <InvoicePermissions />
  </>
);

/**
 * The label and guide come after the spread so that they replace what the helper derives from the
 * field name.
 */
const InvoiceEditing = ({ billing }: BillingTabProps) => (
  <>
    <SettingsPillRow
      {...choiceOf(billing, "invoiceEditWindow", INVOICE_EDIT_WINDOWS, "editWindow_")}
      label="settings.billing.editWindow"
      guide="settings.billing.edit-window"
    />
    <SettingsToggleRow
      {...switchOf(billing, "allowEditPaidInvoices")}
      label="settings.billing.allowEditPaid"
      guide="settings.billing.allow-edit-paid"
    />
    <SettingsToggleRow
      {...switchOf(billing, "allowEditInvoicePayments")}
      guide="settings.billing.allow-edit-payments"
    />
  </>
);

/** Rewriting takes something away from the books, so it asks first. */
function EditRecordMode({ billing }: BillingTabProps) {
  // Takes onChange out of the field's props so that the spread below cannot pass the unguarded
  // handler to the row.
  const { onChange, ...mode } = fieldOf(billing, "editRecordMode");
  const askRewrite = () =>
    askDeed({
      title: translate("settings.billing.rewriteTitle"),
      text: translate("settings.billing.rewriteBody"),
      confirmLabel: translate("settings.billing.editRecordMode_rewrite"),
      // Only the draft is touched here. The stored setting still waits for the save bar, like the
      // other edits on this tab.
      run: async () => onChange("rewrite"),
      moves: "nothing",
      guide: "settings.billing.rewrite-confirm",
    });
  return (
    <SettingsPillRow
      {...mode}
      onChange={(chosen) => {
        // Other modes apply at once. Choosing "rewrite" asks first, and until the answer the row
        // keeps showing the old mode, since its value comes from the draft. Choosing it when it is
        // already set does nothing, which spares a pointless question.
        if (chosen !== "rewrite") onChange(chosen);
        else if (mode.value !== chosen) void askRewrite();
      }}
      options={textOptions(EDIT_RECORD_MODES, "settings.billing.editRecordMode_")}
      guide="settings.billing.edit-record-mode"
    />
  );
}

function Returns({ billing }: BillingTabProps) {
  // With a single branch the cross-branch row is left out, though its value in the draft is not
  // reset.
  const hasMultipleBranches = useHasMultipleBranches();
  return (
    <SettingsSection title="settings.billing.returns">
      <SettingsToggleRow
        {...switchOf(billing, "requireReasonOnReturn")}
        guide="settings.billing.require-reason-return"
      />
      <SettingsNumberRow
        {...fieldOf(billing, "returnWindowDays")}
        label="settings.billing.returnWindow"
        min={0}
        max={3650}
        unit={translate("settings.billing.days")}
      />
      <SettingsToggleRow
        {...switchOf(billing, "allowStoreCreditOnReturn")}
        guide="settings.billing.store-credit-on-return"
      />
      {hasMultipleBranches && (
        <SettingsToggleRow
          {...switchOf(billing, "allowCrossBranchReturns")}
          label="settings.billing.crossBranchReturns"
          guide="settings.billing.cross-branch-returns"
        />
      )}
    </SettingsSection>
  );
}

/**
 * Pairs of permission key and text key. The first is printed as it stands, so it must match the
 * real permission name; the second is translated.
 */
const INVOICE_PERMISSION_NOTES = [
  ["billing.invoice.void", "settings.billing.permission.void"],
  ["billing.invoice.edit_others", "settings.billing.permission.editOthers"],
  ["billing.discount.override", "settings.billing.permission.discount"],
  ["returns.create", "settings.billing.permission.returns"],
] as const;

/**
 * Purely informative: it takes no draft and grants nothing, so it looks the same whatever is set
 * above.
 */
const InvoicePermissions = () => (
  <SettingsSection title="settings.billing.invoicePermissions">
    <div className="flex flex-col gap-1 py-3">
      <p>{translate("settings.billing.permissionsMovedNote")}</p>
      <ul className="text-ink-2">
        {INVOICE_PERMISSION_NOTES.map(([permission, text]) => (
          <li key={permission}>
            {translate(text)} -{" "}
            <code className="input-mono text-label text-ink-3 [font-family:inherit]">{permission}</code>
          </li>
        ))}
      </ul>
    </div>
  </SettingsSection>
);

/**
 * The order is the order of the rule groups on screen. "as const" keeps the literal names for
 * PanelType, and "satisfies" makes the compiler reject a name that is not a DocumentEditType.
 */
const DOCUMENT_EDIT_PANEL_TYPES = [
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
function DocumentEditRules({ type, billing }: DocumentEditRulesProps) {
  const { documentEditing } = billing.draft;
  // The effective rule, used for display only. Not every kind offers every option: paid documents
  // are a question for purchases alone and appear once editing is allowed, while purchases and
  // vouchers have no delete switch. The time window shows as soon as the rule allows editing or
  // deleting.
  const rule = documentEditRuleFor(documentEditing, type);
  // Merges on two levels, because set receives the whole documentEditing value. The outer spread
  // keeps the other kinds and the inner one keeps this kind's other options: { allowEdit: true }
  // changed by { allowDelete: true } holds both. A kind with no entry yet is fine, as spreading
  // undefined adds nothing.
  const change = (changed: DocumentEditRule) =>
    billing.set("documentEditing", {
      ...documentEditing,
      [type]: { ...documentEditing[type], ...changed },
    });
  // Turns a camel-case kind into a guide name, so "salesReturn" gives
  // "settings.billing.doc-edit-sales-return", to which each row adds its own ending.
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
