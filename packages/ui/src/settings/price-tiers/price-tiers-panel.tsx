import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { PRICE_TIER_NAME_MAX, type PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import { api } from "#ui/api/endpoints.ts";
import { PRICE_TIER_QUERY_KEYS, useCreatePriceTier, useUpdatePriceTier } from "#ui/data/price-tiers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { turned } from "#ui/kit/record/changes.ts";
import { useAttempt } from "../kit/attempt.ts";
import { SettingsError } from "../kit/notice.tsx";
import { SettingsContent, TitledPanelFrame } from "../kit/panel.tsx";
import { SettingsTable, TablePart, TablePending } from "../kit/table-part.tsx";
import type { SettingsPanelProps } from "../panels.ts";
import { PriceTierRow } from "./price-tier-row.tsx";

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
    queryFn: () => api.priceTiers.list(false),
  });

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
    confirmLabel: translate("common.delete"),
    run: () => api.priceTiers.delete(id),
    moves: "settings",
    failed: "settings.priceTiers.saveError",
    guide: "settings.price-tiers.delete-modal",
  });

/** The shop's rate lists: retail, wholesale, dealer. */
export function PriceTiersPanel({ canEdit }: SettingsPanelProps) {
  const tiers = useEveryPriceTier();
  const update = useUpdatePriceTier();
  const { failure, attempt } = useAttempt("settings.priceTiers.saveError");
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
              {tiers.data.map((tier) => (
                <PriceTierRow
                  key={tier.id}
                  tier={tier}
                  canEdit={canEdit}
                  onChange={(fields) =>
                    attempt(() => update.mutateAsync({ id: tier.id, input: turned(tier, fields) }))
                  }
                  onRename={() => setNamed(tier)}
                  onDelete={() => askDelete(tier)}
                />
              ))}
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
  const create = useCreatePriceTier();
  const update = useUpdatePriceTier();
  const { failure, attempt } = useAttempt("settings.priceTiers.saveError");
  const [typed, setTyped] = useState(tier?.name ?? "");
  const name = typed.trim();

  async function save() {
    const change = () =>
      tier
        ? update.mutateAsync({ id: tier.id, input: turned(tier, { name }) })
        : create.mutateAsync({ name });
    if (await attempt(change)) onClose();
  }

  return (
    <FormDialog
      title={translate(tier ? "settings.priceTiers.renameTitle" : "settings.priceTiers.addTitle")}
      onClose={onClose}
      onSave={save}
      canSave={name !== ""}
      saving={create.isPending || update.isPending}
      failure={failure}
      guide="settings.price-tiers.edit-modal"
    >
      <TextField
        label={translate("settings.priceTiers.name")}
        value={typed}
        maxLength={PRICE_TIER_NAME_MAX}
        placeholder={translate("settings.priceTiers.namePlaceholder")}
        onChange={setTyped}
      />
    </FormDialog>
  );
}
