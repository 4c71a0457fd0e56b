/*
 * Lists the loyalty tiers without any way to edit them: a coloured dot, the name, and a sentence
 * derived from the spend and the multiplier of the tier.
 */
import type { LoyaltyTier } from "#shared/settings/loyalty.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SettingsSection } from "../kit/section.tsx";

/** The dot of a tier without a colour of its own. */
const DEFAULT_TIER_COLOUR = "var(--line-strong)";

/**
 * Indian grouping: 10000 becomes 10,000 and 100000 becomes 1,00,000.
 */
const grouped = new Intl.NumberFormat("en-IN", { maximumFractionDigits: 2 });

export function tierRule({ minLifetimeSpend, earnMultiplier }: LoyaltyTier): string {
  // The spend is converted first, because both the comparison and the formatter need a number.
  const spend = Number(minLifetimeSpend);
  // A threshold of 0 is met by everybody, so the multiplier is left out of that sentence.
  if (spend <= 0) return translate("settings.loyalty.tierDefault");
  return translate("settings.loyalty.tierRule", { spend: grouped.format(spend), x: earnMultiplier });
}

export const TiersSection = ({ tiers }: { tiers: readonly LoyaltyTier[] }) => (
  <SettingsSection layout="stacked" title="settings.loyalty.tiers">
    <ul>
      {tiers.map((tier) => (
        <li key={tier.id} className="flex gap-2 border-b border-line-soft py-3 last:border-b-0">
          <span
            className="mt-1.5 size-2 flex-none rounded-full"
            style={{ background: tier.colour ?? DEFAULT_TIER_COLOUR }}
          />
          <span className="flex flex-col">
            <span className="font-medium">{tier.name}</span>
            <span className="text-label text-ink-3">{tierRule(tier)}</span>
          </span>
        </li>
      ))}
    </ul>
    <p className="pb-3 text-label text-ink-3">{translate("settings.loyalty.tiersReadOnly")}</p>
  </SettingsSection>
);
