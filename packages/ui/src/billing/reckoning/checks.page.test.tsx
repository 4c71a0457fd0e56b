import type { ReactNode } from "react";
import { MemoryRouter } from "react-router";
import { expect, onTestFinished, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { noteServerAnswers } from "#ui/lib/online.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { useSalespersonFieldMode } from "#ui/session/modules.ts";
import { pinSession, testServer } from "#ui/testing/test-page.tsx";
import { rice } from "../lines/cart.fixture.ts";
import { cartLineFromItem } from "../lines/line.ts";
import { openBills } from "../sale/store.ts";
import { useOpenBill } from "../sale/use-open-bill.ts";
import { useBillWork } from "./use-bill-work.ts";

/** Signed in by PIN, in a shop that wants to know who sold what. */
const session = {
  ...pinSession,
  permissions: ["billing.invoice.create"],
  modules: { salespersonInBilling: "required" },
};

test.each([
  ["waits for its salesperson", true, "Pick a salesperson to save this bill"],
  ["does not wait for one whom nobody can choose, while the server is away", false, null],
])("a bill %s", async (_, isServerThere, reason) => {
  testServer(
    isServerThere
      ? { "GET /api/v1/salespersons": { items: [{ id: "s1", name: "Ravi" }], nextCursor: null } }
      : null,
  );
  noteServerAnswers(isServerThere);
  onTestFinished(() => noteServerAnswers(true));
  const Platform = onPlatform(testPlatform({ auth: { localSession: async () => session }, db: {} }));
  const { result } = await renderHook(
    () => ({ mode: useSalespersonFieldMode(), checks: useBillWork(useOpenBill("pos")).checks }),
    {
      wrapper: ({ children }: { children: ReactNode }) => (
        <MemoryRouter>
          <Platform>{children}</Platform>
        </MemoryRouter>
      ),
    },
  );
  await expect.poll(() => openBills.getState().tenantId).toBe("t1");
  openBills.patch(openBills.frontOn("pos")?.id ?? "", { lines: [cartLineFromItem(rice)] });
  onTestFinished(() => openBills.clear(openBills.frontOn("pos")?.id ?? ""));
  await expect.poll(() => result.current.mode).toBe("required");
  await expect.poll(() => result.current.checks.blockedReason).toBe(reason);
});
