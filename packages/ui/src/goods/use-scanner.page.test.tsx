import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { scan, typeAtOnce } from "./scanner.fixture.ts";
import { useScanner } from "./use-scanner.ts";

function Till({ onScan }: { onScan: (code: string) => void }) {
  useScanner(onScan);
  return <input aria-label="Cash" />;
}

const CODE = [..."8901234567894", "Enter"];

test.each([
  ["a key for 000", [["2"], ["0", "0", "0"], CODE]],
  ["Ctrl in the middle", [["2", "0"], ["0", "Control", "0"], CODE]],
  ["an arrow before the code", [["2", "0", "0", "0", "ArrowLeft"], ["ArrowRight"], CODE]],
])("%s: the field keeps what a hand typed before the scan", async (_, bursts) => {
  const onScan = vi.fn();
  await render(<Till onScan={onScan} />);
  const cash = page.getByLabelText("Cash");
  await cash.click();
  const start = performance.now();
  for (const [place, keys] of bursts.entries()) typeAtOnce(keys, start + place * 120);
  expect(onScan.mock.calls.map(([code]) => code)).toEqual(["8901234567894"]);
  await expect.element(cash).toHaveValue("2000");
});

function PriceForm({ onSave }: { onSave: () => void }) {
  const [price, setPrice] = useState("48");
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        onSave();
      }}
    >
      <TextInput
        aria-label="Price"
        inputMode="decimal"
        value={price}
        onChange={({ target }) => setPrice(target.value)}
      />
      <button type="submit">Save</button>
    </form>
  );
}

test("where nobody listens, a barcode is no price all the same, and its Enter saves nothing", async () => {
  const onSave = vi.fn();
  await render(<PriceForm onSave={onSave} />);
  const price = page.getByLabelText("Price");
  await price.click();
  scan("40170725");
  await expect.element(price).toHaveValue("48");
  expect(onSave).not.toHaveBeenCalled();
  await userEvent.keyboard("{Enter}");
  expect(onSave).toHaveBeenCalledOnce();
});
