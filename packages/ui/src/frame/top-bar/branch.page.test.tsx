import "#ui/kit/theme/index.css";
import { useQuery } from "@tanstack/react-query";
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { branchForRequest, branchViewStore } from "#ui/data/branch-view.ts";
import { clerk, openFrame, twoBranches } from "#ui/frame/test-frame.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { counterAuth } from "#ui/testing/test-page.tsx";

const enrolled = {
  enrolled: true,
  branchId: "b2",
  sync: {
    outbox: { pending: 0, quarantined: 0, oldestPendingAt: null },
    lastCompletedAt: new Date().toISOString(),
  },
};
const counter = {
  auth: counterAuth,
  device: { state: () => Promise.resolve(enrolled as never), onStateChanged: () => () => {} },
};

beforeEach(() => {
  branchViewStore.clearSelection();
  branchViewStore.setDeviceBranch(null);
});

/** Shows for which branch its data was read. */
function Stock() {
  const { data } = useQuery({ queryKey: ["stock"], queryFn: () => branchForRequest("GET") });
  return <p>stock of {data}</p>;
}

const NewItem = () => (
  <>
    <RecordTitle title="New item" />
    <Stock />
  </>
);

test("another branch is chosen, and what is on the screen is read again for it", async () => {
  branchViewStore.setSelection("closed-branch");
  const { screen } = await openFrame("/stock", { screens: { "/stock": Stock } });
  await expect.element(screen.getByText("stock of b1")).toBeVisible();
  await userEvent.click(screen.getByRole("button", { name: "Market Road" }));
  await userEvent.click(screen.getByRole("button", { name: "All branches" }));
  await expect.element(screen.getByText("stock of all")).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "All branches" })).toHaveFocus();
});

test("what is written for the counter's own branch is written with that one in view, and named", async () => {
  branchViewStore.setSelection("b1");
  const { screen, router } = await openFrame("/stock", {
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: [...clerk.permissions, "inventory.item.manage"] },
    },
    platform: counter,
    screens: { "/stock": Stock, "/items/new": NewItem, "/billing": Stock, "/settings": Stock },
  });
  await expect.element(screen.getByText("stock of b1")).toBeVisible();
  await expect.poll(() => branchForRequest("POST")).toBe("b2");
  await router.navigate("/items/new");
  await expect.element(screen.getByText("stock of b2")).toBeVisible();
  await expect.element(screen.getByText("for Station Road")).toBeVisible();
  await router.navigate("/billing");
  await expect.element(screen.getByText("stock of b2")).toBeVisible();
  await expect
    .element(screen.getByTitle("This counter bills at its own branch"))
    .toHaveTextContent("Station Road");
  await router.navigate("/settings");
  await expect.element(screen.getByText("stock of b1")).toBeVisible();
});

test.each([
  [
    "works at another branch",
    ["b1"],
    true,
    "This counter belongs to Station Road, and you don't work there.",
  ],
  ["worked at a closed branch", ["b1"], false, "Station Road, the branch of this counter, has been closed."],
  ["has no branch left", [], false, "Station Road, the branch of this counter, has been closed."],
])("whoever %s reads why nothing can be made here", async (_, branchIds, isActive, why) => {
  const [market, station] = twoBranches;
  const { screen, router } = await openFrame("/stock", {
    answers: {
      "GET /api/v1/me": { ...clerk, branchIds },
      "GET /api/v1/branches": { branches: [market, { ...station, isActive }], registrations: [] },
    },
    platform: counter,
    screens: { "/stock": Stock, "/billing": Stock },
  });
  await expect.element(screen.getByText(/^stock of/)).toBeVisible();
  await expect.poll(() => screen.getByRole("button", { name: "New Bill" }).query()).toBeNull();
  await router.navigate("/billing");
  await expect.element(screen.getByText(why)).toBeVisible();
});

test("a shop with one branch has nothing to choose", async () => {
  branchViewStore.setSelection("b1");
  const [only] = twoBranches;
  const { screen } = await openFrame("/stock", {
    answers: { "GET /api/v1/branches": { branches: [only], registrations: [] } },
  });
  await expect.poll(() => branchViewStore.getState().selection).toBeNull();
  expect(screen.getByTitle("Branch").query()).toBeNull();
});
