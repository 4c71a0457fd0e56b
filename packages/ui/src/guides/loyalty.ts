import { type GuideRow, type GuideType, guide } from "./registry.ts";

const row = (name: string, type: GuideType, label: string, description: string): GuideRow =>
  guide(`loyalty.loyalty-dashboard.${name}`, type, label, description);

export const loyaltyGuides: GuideRow[] = [
  row(
    "program-settings",
    "nav",
    "Program settings",
    "Opens the loyalty panel in Settings, where the earn and redeem rules live.",
  ),
  row(
    "kpi-liability",
    "panel",
    "Points liability",
    "What the outstanding points are worth at the current redemption rate - the balance of the Loyalty Points Liability account.",
  ),
  row(
    "kpi-issued",
    "panel",
    "Points issued",
    "Points earned across the last 30 days, against the 30 before that.",
  ),
  row(
    "kpi-redeemed",
    "panel",
    "Points redeemed",
    "Points spent by customers in the last 30 days, and what that discount was worth.",
  ),
  row("kpi-members", "panel", "Active members", "Customers currently holding a non-zero points balance."),
  row(
    "tier-strip",
    "panel",
    "Tier distribution",
    "How many members sit in each tier. A tier is set by lifetime spend.",
  ),
  row("member-search", "input", "Search members", "Filters the member table by name or phone."),
];
