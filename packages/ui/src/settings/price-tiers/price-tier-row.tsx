/*
 * Draws one price tier as a table row, with only the controls that its state and the person's
 * rights allow. The row holds no state: a status or default change goes up as a partial update,
 * and renaming and deleting are only announced to the parent. Without the right to edit, the
 * status is plain text and the last cell stays empty.
 */
import type { PriceTierResponse, UpdatePriceTier } from "#shared/commerce/price-tiers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { SettingsSelectRow } from "../kit/controls.tsx";
import { RowButton, RowIconButton } from "../kit/table-part.tsx";
import { textOptions } from "../kit/texts.ts";

/**
 * Both the choices of the status field and the endings of their translation keys.
 */
const STATUSES = ["active", "off"] as const;

interface PriceTierRowProps {
  tier: PriceTierResponse;
  canEdit: boolean;
  /**
   * Receives just the fields that change, such as { isActive: false } when an active tier is set
   * to off.
   */
  onChange: (changes: UpdatePriceTier) => void;
  onRename: () => void;
  onDelete: () => void;
}

export function PriceTierRow({ tier, canEdit, onChange, onRename, onDelete }: PriceTierRowProps) {
  const status = tier.isActive ? "active" : "off";
  // Every bill without a tier of its own falls back on the default one.
  const isOptional = !tier.isBuiltin && !tier.isDefault;
  // Two flags decide the controls. A built-in tier that is not the default offers only "make
  // default", a default tier of the shop's own offers only renaming, and one that is both offers
  // nothing. A tier that is neither gets the status field and all three buttons.
  return (
    <TableRow named={tier.name}>
      <TableCell className="w-1/2">
        <span className="flex items-center gap-2">
          <span className="truncate font-medium">{tier.name}</span>
          {tier.isDefault && <ToneBadge tone="success">{translate("settings.priceTiers.default")}</ToneBadge>}
          {tier.isBuiltin && <ToneBadge>{translate("settings.priceTiers.builtin")}</ToneBadge>}
        </span>
      </TableCell>
      <TableCell align="right">{tier.itemPriceCount}</TableCell>
      <TableCell>
        {canEdit && isOptional ? (
          <SettingsSelectRow
            size="small"
            ariaLabel={translate("settings.priceTiers.colStatus")}
            value={status}
            options={textOptions(STATUSES, "settings.priceTiers.")}
            onChange={(chosen) => {
              // Choosing the status that already holds sends nothing, so no needless update goes
              // out.
              if (chosen !== status) onChange({ isActive: chosen === "active" });
            }}
            guide="settings.price-tiers.status"
          />
        ) : (
          translate(`settings.priceTiers.${status}`)
        )}
      </TableCell>
      <TableCell>
        {canEdit && (
          <span className="flex items-center justify-end gap-1">
            {!tier.isDefault && (
              <RowButton
                label={translate("settings.priceTiers.makeDefault")}
                // Switched off, it could not be switched on again as the default.
                onClick={() => onChange({ isDefault: true, isActive: true })}
              />
            )}
            {!tier.isBuiltin && (
              <RowIconButton
                icon="edit"
                label={translate("settings.priceTiers.rename")}
                onClick={onRename}
                guide="settings.price-tiers.rename"
              />
            )}
            {isOptional && (
              <RowIconButton
                icon="trash"
                label={translate("common.delete")}
                onClick={onDelete}
                isDanger
                guide="settings.price-tiers.delete"
              />
            )}
          </span>
        )}
      </TableCell>
    </TableRow>
  );
}
