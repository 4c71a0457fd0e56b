/*
 * Draws the settings table of price tiers and the dialog that names them. One query feeds the
 * table: without data the pending part stands in for it, an empty list gives a plain text, and
 * otherwise each tier gets a row. Status and default changes go from a row through `change` to the
 * update mutation, and a failure appears below the table. Adding and renaming share one dialog,
 * opened by the `named` state, while deleting asks first and sends its own request. Controls that
 * write need `canEdit`, and a tier that is builtin or the default loses some of them.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import {
  PRICE_TIER_NAME_MAX,
  type PriceTierResponse,
  type UpdatePriceTier,
} from "#shared/commerce/price-tiers.ts";
import { api } from "#ui/api/endpoints.ts";
import { PRICE_TIER_QUERY_KEYS, useCreatePriceTier, useUpdatePriceTier } from "#ui/data/price-tiers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { turned } from "#ui/kit/record/changes.ts";
import { useAttempt } from "../kit/attempt.ts";
import { SettingsSelectRow } from "../kit/controls.tsx";
import { SettingsError } from "../kit/notice.tsx";
import { SettingsContent, TitledPanelFrame } from "../kit/panel.tsx";
import { RowButton, RowIconButton, SettingsTable, TablePart, TablePending } from "../kit/table-part.tsx";
import { textOptions } from "../kit/texts.ts";
import { WriteDialog } from "../kit/write-dialog.tsx";
import type { SettingsPanelProps } from "../panels.ts";

/**
 * The order must match the cells of each row below. The last column holds the row buttons, so it
 * has no heading text.
 */
const COLUMNS = [
  translate("settings.priceTiers.colTier"),
  { label: translate("settings.priceTiers.colItems"), align: "right" },
  translate("settings.priceTiers.colStatus"),
  "",
] as const;

/** From the server alone: the counter's own copy does not say which prices would go with a tier. */
const useEveryPriceTier = () =>
  useQuery({
    queryKey: [...PRICE_TIER_QUERY_KEYS.all, "settings"],
    // The key above starts with the shared price tier key, so invalidating that prefix also
    // reaches this list. The extra "settings" part gives it a cache entry of its own.
    queryFn: () => api.priceTiers.list(false),
  });

/**
 * Puts the number of item prices that go with the tier into the question. A tier with 12 of them
 * adds a bold "12" and the suffix; one with 0 adds nothing. The comparison with 0 matters, because
 * React would print a bare 0 left of `&&`.
 */
const askDelete = ({ id, itemPriceCount }: PriceTierResponse) =>
  askDeed({
    title: translate("settings.priceTiers.deleteTitle"),
    text: (
      <p>
        {translate("settings.priceTiers.deleteBody")}
        {itemPriceCount > 0 && (
          <strong>
            {" "}
            {itemPriceCount} {translate("settings.priceTiers.deleteItemsSuffix")}
          </strong>
        )}
      </p>
    ),
    // Passed as a function, so building the question deletes nothing yet.
    run: () => api.priceTiers.delete(id),
    moves: "settings",
    failed: "settings.priceTiers.saveError",
    guide: "settings.price-tiers.delete-modal",
  });

/** The shop's rate lists: retail, wholesale, dealer. */
export function PriceTiersPanel({ canEdit }: SettingsPanelProps) {
  // The whole query result is kept, since the pending part below takes it spread as props.
  const tiers = useEveryPriceTier();
  const update = useUpdatePriceTier();
  // Shared by all rows: a status change and a new default report into the same `failure`. Deleting
  // does not pass through here and names its own error text.
  const { failure, attempt } = useAttempt("settings.priceTiers.saveError");
  // Hands `turned` the tier as listed next to the wanted fields, so `tier` has to be the row's
  // current record and not a copy edited beforehand. `mutateAsync` is used because its promise
  // rejects on failure, which gives `attempt` something to catch.
  const change = (tier: PriceTierResponse, fields: UpdatePriceTier) =>
    attempt(() => update.mutateAsync({ id: tier.id, input: turned(tier, fields) }));
  // Null keeps the dialog closed, "new" opens it empty, and a tier opens it to rename that tier.
  // "new" is turned into null on the way to the dialog, where null means create.
  const [named, setNamed] = useState<PriceTierResponse | "new" | null>(null);

  return (
    <TitledPanelFrame title={translate("settings.nav.priceTiers")}>
      <SettingsContent canEdit={canEdit}>
        <TablePart
          intro={translate("settings.priceTiers.intro")}
          action={
            canEdit && (
              <Button onClick={() => setNamed("new")} guide="settings.price-tiers.add">
                {translate("settings.priceTiers.add")}
              </Button>
            )
          }
        >
          {!tiers.data && <TablePending {...tiers} title={translate("settings.priceTiers.loadError")} />}
          {tiers.data?.length === 0 && <p>{translate("settings.priceTiers.empty")}</p>}
          {tiers.data && tiers.data.length > 0 && (
            <SettingsTable columns={COLUMNS}>
              {tiers.data.map((tier) => {
                // Serves both as the value of the select and as the end of a text key: an inactive
                // tier gives "off" and so "settings.priceTiers.off". A new status needs a text
                // under that prefix too.
                const status = tier.isActive ? "active" : "off";
                // Every bill without a tier of its own falls back on the default one.
                const isOptional = !tier.isBuiltin && !tier.isDefault;
                // What an editor gets depends on two flags. A plain tier has the status select and
                // the make default, rename and delete buttons. A builtin one that is not the
                // default keeps only make default, the default one that is not builtin keeps only
                // rename, and a builtin default has no buttons. In the last three cases the status
                // is plain text.
                return (
                  <TableRow key={tier.id} named={tier.name}>
                    <TableCell className="w-1/2">
                      <span className="flex items-center gap-2">
                        <span className="truncate font-medium">{tier.name}</span>
                        {tier.isDefault && (
                          <ToneBadge tone="success">{translate("settings.priceTiers.default")}</ToneBadge>
                        )}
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
                            // Choosing the status that is already shown sends nothing. Choosing
                            // "off" on an active tier sends `isActive: false`.
                            if (chosen !== status) change(tier, { isActive: chosen === "active" });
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
                              onClick={() => change(tier, { isDefault: true, isActive: true })}
                            />
                          )}
                          {!tier.isBuiltin && (
                            <RowIconButton
                              icon="edit"
                              label={translate("settings.priceTiers.rename")}
                              onClick={() => setNamed(tier)}
                              guide="settings.price-tiers.rename"
                            />
                          )}
                          {isOptional && (
                            <RowIconButton
                              icon="trash"
                              label={translate("common.delete")}
                              onClick={() => askDelete(tier)}
                              isDanger
                              guide="settings.price-tiers.delete"
                            />
                          )}
                        </span>
                      )}
                    </TableCell>
                  </TableRow>
                );
              })}
            </SettingsTable>
          )}
          {failure && <SettingsError>{failure}</SettingsError>}
        </TablePart>
      </SettingsContent>
      {named && <PriceTierDialog tier={named === "new" ? null : named} onClose={() => setNamed(null)} />}
    </TitledPanelFrame>
  );
}

/** Names a new tier, or renames one. */
function PriceTierDialog({ tier, onClose }: { tier: PriceTierResponse | null; onClose: () => void }) {
  // Both hooks run whatever `tier` is, because React needs the same hooks on each render. The
  // choice between them is made in `write`.
  const create = useCreatePriceTier();
  const update = useUpdatePriceTier();
  // Read only when the dialog mounts. The panel unmounts it on close, so the next opening starts
  // from the name of its own tier, or from an empty field.
  const [typed, setTyped] = useState(tier?.name ?? "");
  // The field keeps the raw text while saving uses the trimmed one: " Dealer " is sent as
  // "Dealer", and three blanks leave nothing, which disables saving.
  const name = typed.trim();

  return (
    <WriteDialog
      title={translate(tier ? "settings.priceTiers.renameTitle" : "settings.priceTiers.addTitle")}
      onClose={onClose}
      write={() =>
        tier
          ? update.mutateAsync({ id: tier.id, input: turned(tier, { name }) })
          : create.mutateAsync({ name })
      }
      failed="settings.priceTiers.saveError"
      canSave={name !== ""}
      guide="settings.price-tiers.edit-modal"
    >
      <TextField
        label={translate("settings.priceTiers.name")}
        value={typed}
        maxLength={PRICE_TIER_NAME_MAX}
        placeholder={translate("settings.priceTiers.namePlaceholder")}
        onChange={setTyped}
      />
    </WriteDialog>
  );
}

/**
 * Stands below the components that use it, which works because they read it while rendering, after
 * the module has loaded. The order is that of the options in the select.
 */
const STATUSES = ["active", "off"] as const;
