/*
 * Describes the loyalty dashboard's figures, tiers and member search in one guidesOf call, whose
 * result the catalog spreads unchanged.
 */
import { guidesOf } from "./registry.ts";

/**
 * The liability text multiplies outstanding points by the current redemption rate: 500 points at
 * 0.50 come to 250. A member counts as active by holding points, not by a recent purchase.
 */
export const loyaltyGuides = guidesOf("loyalty.loyalty-dashboard", [
  ["program-settings", "nav", "Program settings", "Opens the loyalty panel in Settings, where the earn and redeem rules live."],
  ["kpi-liability", "panel", "Points liability", "What the outstanding points are worth at the current redemption rate - the balance of the Loyalty Points Liability account."],
  ["kpi-issued", "panel", "Points issued", "Points earned across the last 30 days, against the 30 before that."],
  ["kpi-redeemed", "panel", "Points redeemed", "Points spent by customers in the last 30 days, and what that discount was worth."],
  ["kpi-members", "panel", "Active members", "Customers currently holding a non-zero points balance."],
  ["tier-strip", "panel", "Tier distribution", "How many members sit in each tier. A tier is set by lifetime spend."],
  ["member-search", "input", "Search members", "Filters the member table by name or phone."],
]);
