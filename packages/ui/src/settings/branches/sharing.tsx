/*
 * Lets a user choose what branches share, and later change the one part that stays open, the item
 * price. BranchSharingChooser writes nothing itself: it hands each choice up as a whole new
 * sharing. BranchSharingCard shows the settled choices as text and saves a new price choice at
 * once, with a question before "synced". Both use PriceSelect, which is off while each branch has
 * its own items.
 */
import type { ReactNode } from "react";
import {
  type BranchSharing,
  ITEM_PRICE_SHARING,
  MASTER_SHARING,
  type UpdateBranchSharing,
} from "#shared/commerce/branches.ts";
import { useUpdateBranchSharing } from "#ui/data/branches.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useAttempt } from "../kit/attempt.ts";
import { SettingsSelectRow } from "../kit/controls.tsx";
import { SettingsFieldRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";

/**
 * Keys of BranchSharing as well as endings of text keys, so a new one needs a text of the same
 * name.
 */
const MASTERS = ["items", "customers", "suppliers"] as const;
/**
 * Goes before each option's value to make its text key; the chosen value is read the same way in
 * the card.
 */
const TEXTS = "settings.branches.sharing.";

interface BranchSharingChooserProps {
  value: BranchSharing;
  onChange: (sharing: BranchSharing) => void;
}

/** Asked once, with the shop's second branch. */
export function BranchSharingChooser({ value, onChange }: BranchSharingChooserProps) {
  // The control comes ready made and takes nothing from FormField, which is why the select rows
  // bring their own ariaLabel. The key is needed for the calls inside the map.
  const field = (label: string, control: ReactNode) => (
    <FormField key={label} label={label}>
      {() => control}
    </FormField>
  );
  return (
    <fieldset className="flex flex-col gap-3 border-y border-line py-3">
      <div>
        <h3 className="font-semibold">{translate("settings.branches.sharing.title")}</h3>
        <p className="text-label text-ink-3">{translate("settings.branches.sharing.firstChoice")}</p>
      </div>
      {MASTERS.map((master) => {
        const label = translate(`settings.branches.sharing.${master}`);
        // Choosing "separate" for items also sets itemPrice to "synced", in the same onChange, so
        // that the parent never holds separate items with prices per branch. The price spread adds
        // nothing for the other masters or choices.
        return field(
          label,
          <SettingsSelectRow
            ariaLabel={label}
            value={value[master]}
            options={textOptions(MASTER_SHARING, TEXTS)}
            onChange={(choice) =>
              onChange({
                ...value,
                [master]: choice,
                // A branch's own price stands beside the price that all branches share.
                ...(master === "items" && choice === "separate" && { itemPrice: "synced" }),
              })
            }
            guide={`settings.branches.sharing-${master}`}
          />,
        );
      })}
      {field(
        translate("settings.branches.sharing.price"),
        <PriceSelect sharing={value} onChange={(itemPrice) => onChange({ ...value, itemPrice })} />,
      )}
      <p className="text-label text-ink-3">{translate("settings.branches.sharing.priceHelp")}</p>
    </fieldset>
  );
}

interface PriceSelectProps {
  sharing: BranchSharing;
  onChange: (itemPrice: BranchSharing["itemPrice"]) => void;
  disabled?: boolean;
}

/**
 * Separate items switch this off whatever the caller says, since no shared item is left whose
 * price could differ by branch.
 */
const PriceSelect = ({ sharing, onChange, disabled = false }: PriceSelectProps) => (
  <SettingsSelectRow
    ariaLabel={translate("settings.branches.sharing.price")}
    value={sharing.itemPrice}
    options={textOptions(ITEM_PRICE_SHARING, TEXTS)}
    onChange={onChange}
    disabled={disabled || sharing.items === "separate"}
    guide="settings.branches.sharing-price"
  />
);

/** What the branches share, once that is settled: only the prices can still change. */
export function BranchSharingCard({ sharing }: { sharing: BranchSharing }) {
  // There is no draft here: the select shows the sharing that was passed in, so a cancelled
  // question or a failed write leaves the old choice standing.
  const update = useUpdateBranchSharing();
  const { failure, attempt } = useAttempt("settings.branches.sharing.priceError");
  // Its failure appears as the error of the price row, while the write behind the question reports
  // through askDeed.
  const save = (change: UpdateBranchSharing) => attempt(() => update.mutateAsync(change));
  // Going to "synced" is confirmed first; the other way is saved without a question.
  const askSynced = () =>
    askDeed({
      title: translate("settings.branches.sharing.confirmSyncedTitle"),
      text: translate("settings.branches.sharing.confirmSyncedBody"),
      confirmLabel: translate("settings.branches.sharing.confirmSynced"),
      // Sends the price alone, as the masters are fixed by now.
      run: () => update.mutateAsync({ itemPrice: "synced" }),
      moves: "nothing",
      failed: "settings.branches.sharing.priceError",
      guide: "settings.branches.sharing-synced-confirm",
    });

  return (
    <SettingsSection
      title="settings.branches.sharing.title"
      desc="settings.branches.sharing.fixedNote"
      guide="settings.branches.sharing-card"
    >
      {MASTERS.map((master) => (
        <SettingsFieldRow key={master} label={`settings.branches.sharing.${master}`}>
          {translate(`settings.branches.sharing.${sharing[master]}`)} ·{" "}
          {translate("settings.branches.sharing.fixed")}
        </SettingsFieldRow>
      ))}
      <SettingsFieldRow
        label="settings.branches.sharing.price"
        desc="settings.branches.sharing.priceHelp"
        error={failure ?? undefined}
      >
        <PriceSelect
          sharing={sharing}
          disabled={update.isPending}
          onChange={(itemPrice) => {
            // Picking the present choice again neither asks nor writes.
            if (itemPrice === sharing.itemPrice) return;
            if (itemPrice === "synced") void askSynced();
            else void save({ itemPrice });
          }}
        />
      </SettingsFieldRow>
    </SettingsSection>
  );
}
