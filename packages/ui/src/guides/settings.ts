import type { GuideRow } from "./registry.ts";
import { billingSettingsGuides } from "./settings/billing.ts";
import { counterSettingsGuides } from "./settings/counter.ts";
import { inventorySettingsGuides } from "./settings/inventory.ts";
import { modulesSettingsGuides } from "./settings/modules.ts";
import { sharingSettingsGuides } from "./settings/sharing.ts";
import { shopSettingsGuides } from "./settings/shop.ts";
import { supportGuides } from "./settings/support.ts";

/** One file a panel, or a few small ones together. */
export const settingsGuides: GuideRow[] = [
  ...shopSettingsGuides,
  ...billingSettingsGuides,
  ...modulesSettingsGuides,
  ...inventorySettingsGuides,
  ...sharingSettingsGuides,
  ...counterSettingsGuides,
  ...supportGuides,
];
