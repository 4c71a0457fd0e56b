import type { GuideRow } from "./registry.ts";
import { billingSettingsGuides } from "./settings/billing.ts";
import { branchesSettingsGuides } from "./settings/branches.ts";
import { counterSettingsGuides } from "./settings/counter.ts";
import { formFieldsSettingsGuides } from "./settings/form-fields.ts";
import { inventorySettingsGuides } from "./settings/inventory.ts";
import { modulesSettingsGuides } from "./settings/modules.ts";
import { numberingSettingsGuides } from "./settings/numbering.ts";
import { recordSettingsGuides } from "./settings/records.ts";
import { sharingSettingsGuides } from "./settings/sharing.ts";
import { shopSettingsGuides } from "./settings/shop.ts";
import { supportGuides } from "./settings/support.ts";
import { teamSettingsGuides } from "./settings/team.ts";

/** One file a panel, or a few small ones together. */
export const settingsGuides: GuideRow[] = [
  ...shopSettingsGuides,
  ...billingSettingsGuides,
  ...modulesSettingsGuides,
  ...inventorySettingsGuides,
  ...sharingSettingsGuides,
  ...teamSettingsGuides,
  ...branchesSettingsGuides,
  ...numberingSettingsGuides,
  ...formFieldsSettingsGuides,
  ...recordSettingsGuides,
  ...counterSettingsGuides,
  ...supportGuides,
];
