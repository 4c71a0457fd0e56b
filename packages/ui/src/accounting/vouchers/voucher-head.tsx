/*
 * Draws the bar above the voucher form, with the way back, the title, the picker for the type and
 * the switch for the mode. It keeps no state of its own: type and mode come in as props, and
 * choices go out through onType and onMode. One entry of the picker is no voucher type and opens
 * another page instead.
 */
import { useNavigate } from "react-router";
import { VOUCHER_TYPES, type VoucherType } from "#shared/accounting/vouchers.ts";
import { useHeldBranchName } from "#ui/data/branch-view.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import type { VoucherMode } from "./mode.ts";

/**
 * Stands among the voucher types in the picker, so its value must differ from all of them.
 */
const GST_SETTLEMENT_CHOICE = "gst_settlement";
/**
 * Keyed by type, so each option can show its key as a hint. The editor screen binds the same ids,
 * and a change here has to be made there too.
 */
const SHORTCUTS = {
  contra: "voucherContra",
  payment: "voucherPayment",
  receipt: "voucherReceipt",
  journal: "voucherJournal",
} as const;

interface VoucherHeadProps {
  title: string;
  /**
   * Locks the type picker, hides the mode switch and shows the badge.
   */
  isEditing: boolean;
  type: VoucherType;
  onType: (type: VoucherType) => void;
  mode: VoucherMode;
  onMode: (mode: VoucherMode) => void;
}

/** What is entered, and how. An edited voucher keeps both. */
export function VoucherHead({ title, isEditing, type, onType, mode, onMode }: VoucherHeadProps) {
  const navigate = useNavigate();
  const branch = useHeldBranchName();
  // The picker hands over a plain string. The settlement entry is caught first and leaves the page
  // without calling onType. Looking the rest up in VOUCHER_TYPES narrows it to a VoucherType
  // without a cast, and an unknown value does nothing.
  const choose = (value: string) => {
    if (value === GST_SETTLEMENT_CHOICE) return void navigate(ACCOUNTING_ROUTES.gstSettlement);
    const chosen = VOUCHER_TYPES.find((one) => one === value);
    if (chosen) onType(chosen);
  };
  // The types keep the order of VOUCHER_TYPES, and the settlement follows under a group heading of
  // its own. Without a branch name the title stands alone.
  return (
    <RecordLayout
      onBack={() => void navigate(ACCOUNTING_ROUTES.entries)}
      backLabel={translate("accounting.voucher.back")}
      backGuide="accounting.voucher.back"
    >
      <h1 className="text-title whitespace-nowrap">
        <span className="text-ink-3">{translate("accounting.entries.title")} / </span>
        <span className="font-semibold">{title}</span>
        {branch && (
          <span className="ml-2 text-label text-ink-3">{translate("common.forBranch", { branch })}</span>
        )}
      </h1>
      {isEditing && (
        <span title={translate("accounting.voucher.editNote")} {...guideId("accounting.voucher.edit-badge")}>
          <ToneBadge tone="warning" dot>
            {translate("accounting.voucher.editing")}
          </ToneBadge>
        </span>
      )}
      <span className="flex-1" />
      <SelectDropdown
        value={type}
        onChange={choose}
        ariaLabel={translate("accounting.voucher.type")}
        disabled={isEditing}
        className="h-7! w-36!"
        menuWidth={200}
        align="right"
        options={[
          ...VOUCHER_TYPES.map((value) => ({
            value,
            label: translate(`accounting.voucher.typeLabel.${value}`),
            hint: shortcutLabel(SHORTCUTS[value]),
          })),
          {
            value: GST_SETTLEMENT_CHOICE,
            label: translate("accounting.gstSettle.title"),
            group: translate("accounting.voucher.otherEntries"),
          },
        ]}
        guide="accounting.voucher.type"
      />
      {!isEditing && (
        <SegmentedControl
          size="sm"
          className="self-center"
          ariaLabel={translate("accounting.voucher.mode")}
          value={mode}
          onChange={onMode}
          options={(["simple", "accountant"] as const).map((value) => ({
            value,
            label: translate(`accounting.voucher.modes.${value}`),
          }))}
          guide="accounting.voucher.mode"
        />
      )}
    </RecordLayout>
  );
}
