import "#ui/kit/theme/index.css";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { LoyaltySummary } from "#shared/settings/loyalty.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { LoyaltyDashboardScreen } from "./dashboard-screen.tsx";

const summary: LoyaltySummary = {
  rules: {
    earningMethod: "per_amount",
    earnPerAmount: 100,
    earnPercent: 2,
    redeemBlockPoints: 100,
    redeemBlockValue: "50.00",
    expiryMonths: 0,
    pointName: "point",
  },
  pointsOutstanding: 1200,
  liabilityValue: "600.00",
  pointsIssued: 70,
  pointsIssuedPrevious: 80,
  pointsRedeemed: 0,
  redeemedValue: "0.00",
  activeMembers: 3,
  redeemedThisMonth: 0,
  tierCounts: [],
};

test("a summary that cannot be read is not told as a shop without a programme", async () => {
  const answers = {
    "GET /api/v1/me": { ...signedIn, permissions: ["loyalty.view"] },
    "GET /api/v1/settings": settingsBundleFrom({ loyalty: { enabled: true } }, ""),
    "GET /api/v1/loyalty/summary": new Refused(500, "INTERNAL_ERROR"),
    "GET /api/v1/loyalty/members": { rows: [], total: 0 },
    "GET /api/v1/loyalty/activity": [],
  };
  const server = testServer(answers);
  await openPage("/", undefined, [{ path: "/", Component: LoyaltyDashboardScreen }]);
  await expect.element(page.getByRole("alert")).toHaveTextContent("could not be loaded");
  await expect.element(page.getByText("No loyalty program is running yet.")).not.toBeInTheDocument();

  server.answers = { ...answers, "GET /api/v1/loyalty/summary": summary };
  await page.getByRole("button", { name: "Retry" }).click();
  await expect.element(page.getByText("Earn ₹100 = 1 point")).toBeVisible();
  await expect.element(page.getByText("₹600.00")).toBeVisible();
});
