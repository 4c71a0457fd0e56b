/*
 * Tests how the points chosen for a bill are held to what the server's quote allows. `Bill` runs
 * the hook and leaves its result in `redemption`, which the tests poll. The replaced fetch answers
 * from `redeemable` by the bill's total and counts the quotes in `asked`.
 */
import { useState } from "react";
import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { apiConfig } from "#ui/api/client.ts";
import { useLoyaltyRedemption } from "#ui/data/loyalty-points.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";

/** The most points that a bill of this total may take. */
let redeemable: Record<string, number | Promise<number>>;
let asked = 0;
beforeEach(() => {
  asked = 0;
  apiConfig.fetch = async (input) => {
    const { pathname, searchParams } = new URL(String(input), location.origin);
    if (pathname !== "/api/v1/loyalty/quote") return new Response("{}", { status: 404 });
    asked += 1;
    // An entry may be a promise, which lets a test hold its answer back. A total without an entry
    // gives undefined and so a 502.
    const redeemablePoints = await redeemable[searchParams.get("total") ?? ""];
    if (redeemablePoints === undefined) return new Response("", { status: 502 });
    // Blocks of 100 points are worth 10.00, so 150 points come to 15.00 and 200 to 20.00.
    const data = {
      enabled: true,
      balance: 500,
      redeemablePoints,
      redeemBlockPoints: 100,
      redeemBlockValue: "10.00",
    };
    return new Response(JSON.stringify({ success: true, data }));
  };
});
let redemption: ReturnType<typeof useLoyaltyRedemption> & {
  choose: (points: number) => void;
};
function Bill({ total, isInvoice = true }: { total: string; isInvoice?: boolean }) {
  const [points, choose] = useState(0);
  const bare = { taxable: total, afterTaxDiscount: "0.00", total, pointsBase: total };
  redemption = { ...useLoyaltyRedemption("c1", bare, points, isInvoice), choose };
  return null;
}
const open = (bill: React.ReactElement) => render(bill, { wrapper: onPlatform(testPlatform()) });

test("more points than a bill may take are cut, but only by the answer for this very bill", async () => {
  // Stands in until the promise below is made; its executor runs at once and puts the real
  // `resolve` here.
  let answer = (_: number) => {};
  const larger = new Promise<number>((resolve) => {
    answer = resolve;
  });
  redeemable = { "1000.00": 150, "2000.00": larger };
  const { rerender } = await open(<Bill total="1000.00" />);
  await expect.poll(() => redemption.max).toBe(150);
  redemption.choose(200);
  await expect.poll(() => [redemption.points, redemption.value]).toEqual([150, "15.00"]);

  await rerender(<Bill total="2000.00" />);
  redemption.choose(200);
  await expect.poll(() => redemption.value).toBe("20.00");
  // The answer for 2000.00 is still held back: `max` shows the 150 of the bill before, yet the 200
  // points are not cut to it.
  expect([redemption.max, redemption.points]).toEqual([150, 200]);
  answer(300);
  await expect.poll(() => [redemption.max, redemption.points]).toEqual([300, 200]);

  // Those that were typed count again as far as the bill bears them.
  await rerender(<Bill total="1000.00" />);
  // The choice of 200 is kept underneath: this bill shows 150 of it, and the larger one shows 200
  // again without a new `choose`.
  await expect.poll(() => redemption.points).toBe(150);
  await rerender(<Bill total="2000.00" />);
  await expect.poll(() => redemption.points).toBe(200);
});

test("chosen points stay on a bill whose next quote fails", async () => {
  redeemable = { "1000.00": 150 };
  const { rerender } = await open(<Bill total="1000.00" />);
  await expect.poll(() => redemption.max).toBe(150);
  redemption.choose(100);
  // Forgets the quote for 1000.00, so the 2 below counts the calls for 2000.00 alone.
  asked = 0;
  await rerender(<Bill total="2000.00" />);
  // Asked once more, it fails for good.
  await expect.poll(() => asked).toBe(2);
  // The expected values hold already, so polling would pass at once; the pause gives the last
  // failure time to reach the hook.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect([redemption.show, redemption.points, redemption.value]).toEqual([true, 100, "10.00"]);
});

test("an estimate redeems nothing and asks nobody", async () => {
  await open(<Bill total="1000.00" isInvoice={false} />);
  redemption.choose(50);
  await expect.poll(() => redemption.points).toBe(50);
  // The chosen 50 is still reported as `points`, but it is worth nothing and no quote was fetched.
  expect([redemption.show, redemption.value, asked]).toEqual([false, "0", 0]);
});
