import { useRef, useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { EnterKeyNavigator } from "#ui/kit/fields/enter-key-navigator.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { ScanGuard } from "#ui/kit/fields/scan-guard.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { rest, scan, typeAtOnce } from "#ui/kit/shortcuts/scanner.fixture.ts";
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
  await render(<Till onScan={onScan} />, { wrapper: ToastProvider });
  const cash = page.getByLabelText("Cash");
  await cash.click();
  const start = performance.now();
  for (const [place, keys] of bursts.entries()) typeAtOnce(keys, start + place * 120);
  expect(onScan.mock.calls.map(([code]) => code)).toEqual(["8901234567894"]);
  await expect.element(cash).toHaveValue("2000");
});

test("a number that a quick hand types right behind a scan is no part of the code", async () => {
  await render(
    <>
      <ScanGuard />
      <Till onScan={() => {}} />
    </>,
    { wrapper: ToastProvider },
  );
  const cash = page.getByLabelText("Cash");
  await cash.click();
  const start = performance.now();
  typeAtOnce(CODE, start);
  for (const [place, key] of ["1", "6", "Enter"].entries()) typeAtOnce([key], start + 150 + place * 60);
  await expect.element(cash).toHaveValue("16");
});

function GoodsSearch({ onLeave }: { onLeave: (text: string) => void }) {
  const ownerRef = useRef<HTMLInputElement>(null);
  useScanner(() => {}, { ownerRef });
  return <input ref={ownerRef} aria-label="Item" onBlur={({ target }) => onLeave(target.value)} />;
}

test("who types fast and clicks elsewhere leaves the whole text behind", async () => {
  const onLeave = vi.fn();
  await render(<GoodsSearch onLeave={onLeave} />, { wrapper: ToastProvider });
  const search = page.getByLabelText("Item");
  await search.click();
  typeAtOnce([..."sugar"]);
  (search.element() as HTMLElement).blur();
  expect(onLeave).toHaveBeenCalledExactlyOnceWith("sugar");
});

test("who types fast and presses a result, or goes on with an input method, has typed it before", async () => {
  await render(<GoodsSearch onLeave={() => {}} />, { wrapper: ToastProvider });
  const search = page.getByLabelText("Item");
  await search.click();
  typeAtOnce([..."ri"]);
  document.body.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  expect(search.element()).toHaveValue("ri");
  typeAtOnce(["c"]);
  const init = { key: "n", keyCode: 229, bubbles: true, cancelable: true };
  const isLeftToIt = search.element().dispatchEvent(new KeyboardEvent("keydown", init));
  expect(isLeftToIt).toBe(true);
  expect(search.element()).toHaveValue("ric");
});

test("a search shows what a hand types there, and nothing of a code", async () => {
  await render(<GoodsSearch onLeave={() => {}} />, { wrapper: ToastProvider });
  const search = page.getByLabelText("Item");
  await search.click();
  const shown: string[] = [];
  search.element().addEventListener("input", ({ target }) => shown.push((target as HTMLInputElement).value));
  await userEvent.keyboard("t");
  await expect.element(search).toHaveValue("t");
  await rest();
  scan("8901234567894");
  await rest();
  expect(shown).toEqual(["t"]);
  await userEvent.keyboard("{Control>}z{/Control}");
  await expect.element(search).toHaveValue("");
});

function PriceForm({ onSave }: { onSave: () => void }) {
  const [price, setPrice] = useState("48");
  const [day, setDay] = useState("2026-12-05");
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
      <PhoneInput aria-label="Phone" />
      <TextInput aria-label="Email" type="email" />
      <DateInput ariaLabel="From" value={day} onChange={setDay} />
      <output>{day}</output>
      <button type="submit">Save</button>
      <ScanGuard />
    </form>
  );
}

test("where nobody listens, a barcode is no price, no date and no address, and its Enter saves nothing", async () => {
  const onSave = vi.fn();
  await render(<PriceForm onSave={onSave} />);
  const price = page.getByLabelText("Price");
  await price.click();
  scan("40170725");
  await expect.element(price).toHaveValue("48");
  for (const name of ["Phone", "Email", "Day"]) {
    [...document.querySelectorAll("input")].find(({ ariaLabel }) => ariaLabel === name)?.focus();
    const start = performance.now();
    for (const key of CODE) {
      typeAtOnce([key], start);
      // Between two keys the screen follows: the code runs on through the parts of a date.
      await new Promise((later) => setTimeout(later));
    }
  }
  await expect.element(page.getByLabelText("Phone")).toHaveValue("");
  await expect.element(page.getByLabelText("Email")).toHaveValue("");
  await expect.element(page.getByRole("status")).toHaveTextContent("2026-12-05");
  expect(onSave).not.toHaveBeenCalled();
  await price.click();
  // A number that fills itself in is as fast, but the Enter comes from a hand.
  typeAtOnce([..."125000"], performance.now() - 1_000);
  await userEvent.keyboard("{Enter}");
  expect(onSave).toHaveBeenCalledOnce();
});

test.each([
  ["a phone number typed in a hurry", "9876543210", [28, 39, 31, 37, 25, 40, 33, 36, 30], 90, "9876543210"],
  ["a code that pauses behind its first digit", "8901234567894", [50], 5, ""],
])("%s", async (_, keys, gaps, beforeEnter, left) => {
  await render(<PriceForm onSave={() => {}} />);
  const phone = page.getByLabelText("Phone");
  await phone.click();
  let now = performance.now();
  for (const [place, key] of [...keys].entries()) {
    typeAtOnce([key], now);
    now += gaps[place] ?? 5;
  }
  typeAtOnce(["Enter"], now + beforeEnter);
  await expect.element(phone).toHaveValue(left);
});

test.each([
  [
    "a code is typed into an empty text, and its Enter saves nothing",
    "",
    "8901234567894",
    "8901234567894",
    0,
  ],
  ["a code writes over no name", "Godown 4", "8901234567894", "Godown 4", 0],
  ["a code is not added to another number", "560010", "8901234567894", "560010", 0],
  ["words are saved however fast they come", "", "Front counter", "Front counter", 1],
])("%s", async (_, before, typed, after, saves) => {
  const onSave = vi.fn((event: Event) => event.preventDefault());
  await render(
    <form onSubmit={(event) => onSave(event.nativeEvent)}>
      <TextInput aria-label="Name" defaultValue={before} />
      <ScanGuard />
      <EnterKeyNavigator />
    </form>,
  );
  const name = page.getByLabelText("Name");
  await name.click();
  // The Enter is a real one, and comes when a busy machine lets it: the keys before it are dated by then.
  typeAtOnce([...typed], performance.now() + 60_000);
  await userEvent.keyboard("{Enter}");
  await expect.element(name).toHaveValue(after);
  expect(onSave).toHaveBeenCalledTimes(saves);
});

function CodeForm() {
  const [barcode, setBarcode] = useState("");
  const [suffix, setSuffix] = useState("/A");
  return (
    <>
      <TextInput aria-label="Barcode" value={barcode} onChange={({ target }) => setBarcode(target.value)} />
      <TextInput
        aria-label="Suffix"
        value={suffix}
        onChange={({ target }) => setSuffix(target.value.slice(0, 5))}
      />
      <ScanGuard />
    </>
  );
}

test("a second code takes the place of the first, and no field keeps a piece of one", async () => {
  await render(<CodeForm />);
  for (const name of ["Barcode", "Suffix"]) {
    await page.getByLabelText(name).click();
    for (const code of ["8901234567894", "89012345"]) await scan(code);
  }
  await expect.element(page.getByLabelText("Barcode")).toHaveValue("89012345");
  await expect.element(page.getByLabelText("Suffix")).toHaveValue("/A");
});

function PriceList({ onOpen }: { onOpen: () => void }) {
  const [search, setSearch] = useState("");
  return (
    <>
      <ListSearchBox label="Search" value={search} onChange={setSearch} />
      <button type="button" data-kb-row="" onClick={onOpen}>
        Sugar
      </button>
      <ScanGuard />
    </>
  );
}

test("in a list one thing after the other is looked for by its code, and a scan opens none of them", async () => {
  const onOpen = vi.fn();
  await render(<PriceList onOpen={onOpen} />);
  const search = page.getByRole("searchbox");
  await search.click();
  for (const code of ["8901234567894", "89012345"]) {
    scan(code);
    await expect.element(search).toHaveValue(code);
    await expect.element(page.getByRole("button", { name: "Sugar" })).toHaveFocus();
  }
  // Behind a typed word, and with the focus nowhere.
  await search.click();
  await search.fill("");
  typeAtOnce([..."rice"], performance.now() - 1000);
  scan("2900000000025");
  await expect.element(search).toHaveValue("2900000000025");
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  scan("2900000000032");
  await expect.element(search).toHaveValue("2900000000032");
  expect(onOpen).not.toHaveBeenCalled();
});
