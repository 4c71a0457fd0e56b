import { useCallback, useState } from "react";
import { afterEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { addDays } from "#shared/rules/business-date.ts";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { typeAtOnce } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { holdRequests } from "#ui/testing/test-page.tsx";
import { rice } from "../lines/cart.fixture.ts";
import { ExpiryMark } from "../lines/expiry-mark.tsx";
import type { CartLine } from "../lines/line.ts";
import { BatchPickerModal } from "./batch-picker.tsx";
import { useBatchPricedAdd } from "./use-batch-priced-add.ts";

const batches = [
  {
    ...{ id: "b2", batchSeq: 2, qtyRemaining: "3", effectiveSellingPrice: "230.00", isPriced: true },
    ...{ mrp: "250", expiryDate: "2025-12-15" },
  },
  { id: "b5", batchSeq: 5, qtyRemaining: "10", effectiveSellingPrice: "280.00", expiryDate: "2099-01-31" },
];

const serverFetch = apiConfig.fetch;
afterEach(() => {
  apiConfig.fetch = serverFetch;
});
const answerWith = (data: object | null) => {
  apiConfig.fetch = async () => new Response(JSON.stringify({ success: data !== null, data }));
};

function Counter({ batchPricing = true }) {
  const [lines, setLines] = useState<readonly CartLine[]>([]);
  const change = useCallback(
    (next: (lines: readonly CartLine[]) => readonly CartLine[]) => setLines(next),
    [],
  );
  const { addItem, pending, resolvePending } = useBatchPricedAdd({ batchPricing, warnDays: 30 }, change);
  return (
    <>
      <button type="button" onClick={() => void addItem({ ...rice, trackInventory: true })}>
        scan
      </button>
      <output>
        {lines
          .map(
            (line) =>
              `${line.quantity} of ${line.batchSeq ?? ["any", line.expiryDate ?? []].flat().join(", ")}`,
          )
          .join(", ")}
      </output>
      {pending && (
        <BatchPickerModal
          itemName={pending.item.name}
          quantity={pending.quantity}
          batches={pending.batches}
          onPick={resolvePending}
        />
      )}
    </>
  );
}

const cart = () => document.querySelector("output")?.textContent;
async function scan(times: number) {
  const key = document.querySelector("button");
  for (let count = 0; count < times; count++) key?.click();
}

test("five quick scans share the batches out among them", async () => {
  answerWith({ policy: "oldest", hasPriceDivergence: true, batches });
  await render(<Counter />, { wrapper: onPlatform(testPlatform()) });
  await scan(5);
  await expect.poll(cart).toBe("3 of 2, 2 of 5");
});

test("in a shop with one price for all the goods come at once, and what expires is marked when it is known", async () => {
  answerWith({ policy: "ask", hasPriceDivergence: true, batches });
  const answer = holdRequests("batches");
  await render(<Counter batchPricing={false} />, { wrapper: onPlatform(testPlatform()) });
  await scan(2);
  await expect.poll(cart).toBe("2 of any");
  answer();
  await expect.poll(cart).toBe("2 of any, 2025-12-15");
});

test("what is left at a price of its own is sold at it, without a question", async () => {
  answerWith({ policy: "ask", hasPriceDivergence: false, batches: batches.slice(0, 1) });
  await render(<Counter />, { wrapper: onPlatform(testPlatform()) });
  await scan(2);
  await expect.poll(cart).toBe("2 of 2");
});

test("in a shop that asks, each scan is asked about in its turn", async () => {
  answerWith({ policy: "ask", hasPriceDivergence: true, batches });
  await render(<Counter />, { wrapper: onPlatform(testPlatform()) });
  await scan(3);
  await expect.element(page.getByRole("dialog", { name: "Which stock? · Rice" })).toBeVisible();
  await expect.element(page.getByText("Batch #2 · 3 left · MRP ₹250.00")).toBeVisible();
  await expect.element(page.getByText("Expired")).toBeVisible();
  await userEvent.keyboard("2");
  await expect.poll(cart).toBe("1 of 5");
  await userEvent.keyboard("{End}{ArrowDown}{ArrowUp}{Enter}");
  await expect.poll(cart).toBe("1 of 5, 1 of 2");
  // Whoever does not choose sells what the shop would sell first, at its price.
  await userEvent.keyboard("{Escape}");
  await expect.poll(cart).toBe("1 of 5, 2 of 2");
  expect(page.getByRole("dialog").elements()).toEqual([]);
});

test("a busy page that hears a digit and Enter at once sells the batch of the digit", async () => {
  answerWith({ policy: "ask", hasPriceDivergence: true, batches });
  await render(<Counter />, { wrapper: onPlatform(testPlatform()) });
  await scan(1);
  await expect.element(page.getByRole("listbox", { name: "Which stock?" })).toHaveFocus();
  const now = performance.now();
  typeAtOnce(["2"], now);
  typeAtOnce(["Enter"], now + 200);
  await expect.poll(cart).toBe("1 of 5");
});

test("the digits of the next scan choose no batch", async () => {
  answerWith({ policy: "ask", hasPriceDivergence: true, batches });
  await render(<Counter />, { wrapper: onPlatform(testPlatform()) });
  await scan(1);
  const list = page.getByRole("listbox", { name: "Which stock?" });
  await expect.element(list).toHaveFocus();
  typeAtOnce([..."2900000000117"]);
  await userEvent.keyboard("{Enter}");
  await expect.poll(cart).toBe("1 of 2");
});

test("a number that is being typed when the question comes chooses no batch", async () => {
  answerWith({ policy: "ask", hasPriceDivergence: true, batches });
  const answer = holdRequests("batches");
  const withPhone = (
    <>
      <input aria-label="Phone" />
      <Counter />
    </>
  );
  await render(withPhone, { wrapper: onPlatform(testPlatform()) });
  await scan(1);
  await page.getByRole("textbox", { name: "Phone" }).fill("98765");
  const typedAt = performance.now();
  answer();
  await expect.element(page.getByRole("listbox", { name: "Which stock?" })).toHaveFocus();
  typeAtOnce(["2"], typedAt);
  const enter = async () => {
    await userEvent.keyboard("{Enter}");
    return cart();
  };
  await expect.poll(enter).toBe("1 of 2");
});

test("a server that does not answer never holds up a sale", async () => {
  answerWith(null);
  await render(<Counter />, { wrapper: onPlatform(testPlatform()) });
  await scan(2);
  await expect.poll(cart).toBe("2 of any");
});

test.each([
  [30, ["Expired", "Expires", "Expires"]],
  [0, undefined],
])("a shop that wants to hear of it %i days before is told which goods expire", async (days, told) => {
  const today = itIsNoon();
  const dates = [-1, 0, 30, 31].map((ahead) => addDays(today, ahead));
  const settings = settingsBundleFrom({ inventory: { nearExpiryWarnDays: days } }, "");
  const { container } = await render(
    dates.map((date) => <ExpiryMark key={date} date={date} />),
    {
      wrapper: onPlatform(testPlatform(), settings),
    },
  );
  expect(container.textContent?.match(/Expire[ds]/g) ?? undefined).toEqual(told);
});
