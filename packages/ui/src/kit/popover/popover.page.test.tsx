import "#ui/kit/theme/index.css";
import { useRef, useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { EnterKeyNavigator } from "#ui/kit/fields/enter-key-navigator.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { scan, typeAtOnce } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { SCAN_KEY_GAP_MS } from "#ui/kit/shortcuts/scanner-keys.ts";
import { GstRateOptionElements, gstRateOptions } from "./gst-rates.tsx";
import { NativeSelectHost } from "./native-select-host.tsx";
import { useDismissOnOutside } from "./popups.ts";
import { RowMenu } from "./row-menu.tsx";
import { SelectDropdown } from "./select-dropdown.tsx";

const press = (keys: string) => userEvent.keyboard(keys);
const options = () =>
  [...document.querySelectorAll('button[role="option"]')].map((option) => option.textContent);
const activeOption = () => document.querySelector(".menu-row-active")?.textContent;

test("a select at the window's corner opens upwards and inside the window", async () => {
  await render(
    <div style={{ position: "fixed", right: 0, bottom: 0, width: 60 }}>
      <SelectDropdown
        ariaLabel="GST"
        value="18"
        onChange={() => {}}
        options={gstRateOptions()}
        menuWidth={200}
      />
    </div>,
  );
  await page.getByRole("combobox").click();
  const menu = page.getByRole("listbox").element().parentElement?.getBoundingClientRect();
  const trigger = page.getByRole("combobox").element().getBoundingClientRect();
  expect(menu?.bottom).toBe(trigger.top - 4);
  expect(menu?.right).toBe(window.innerWidth - 8);
});

test("the less used options unfold and stay open", async () => {
  await render(<SelectDropdown ariaLabel="GST" value="18" onChange={() => {}} options={gstRateOptions()} />);
  await page.getByRole("combobox").click();
  await expect.poll(options).toEqual(["0%", "5%", "18%", "40%", "More…"]);
  await press("{End}{Enter}");
  await expect.poll(() => [options().length, activeOption()]).toEqual([13, "0.1%"]);
  await press("{Home}{ArrowUp}");
  await expect.poll(activeOption).toBe("0%");
});

test("a search without a match says so, and Enter then does nothing", async () => {
  const onChange = vi.fn();
  await render(
    <SelectDropdown ariaLabel="GST" value="18" onChange={onChange} options={gstRateOptions()} searchable />,
  );
  await page.getByRole("combobox").click();
  await press("x{Enter}");
  await expect.element(page.getByText("No matches")).toBeVisible();
  expect(onChange).not.toHaveBeenCalled();
});

test("a search that a letter opens has the focus before the next letter", async () => {
  await render(
    <SelectDropdown ariaLabel="GST" value="18" onChange={() => {}} options={gstRateOptions()} searchable />,
  );
  (page.getByRole("combobox").element() as HTMLElement).focus();
  const focused = new Promise((resolve) => {
    // Heard last, so that the control's own wait ends just before this one.
    const look = () => setTimeout(() => resolve(document.activeElement?.tagName), 2 * SCAN_KEY_GAP_MS);
    window.addEventListener("keydown", look, { once: true });
  });
  await press("2");
  expect(await focused).toBe("INPUT");
});

test("two words typed quickly on a closed search all arrive in it", async () => {
  const parties = ["Bhumit Adhikaran", "Nivrit Bolarkar"].map((label) => ({ value: label, label }));
  await render(
    <SelectDropdown ariaLabel="Customer" value="" onChange={() => {}} options={parties} searchable />,
  );
  (page.getByRole("combobox").element() as HTMLElement).focus();
  const typedAt = performance.now();
  // Faster than the list opens, slower than a scanner.
  for (const [index, key] of [..."nivrit b", "Enter"].entries())
    typeAtOnce([key], typedAt + index * (SCAN_KEY_GAP_MS + 10));
  await expect.element(page.getByPlaceholder("Search…")).toHaveValue("nivrit b");
  await expect.poll(options).toEqual(["Nivrit Bolarkar"]);
});

test("a name that was begun on a closed search is not left out of what is saved right after it", async () => {
  const onSave = vi.fn();
  await render(
    <FormDialog title="New bill" onClose={() => {}} onSave={onSave}>
      <SelectDropdown
        ariaLabel="Customer"
        value=""
        onChange={() => {}}
        options={[{ value: "c1", label: "Nivrit Bolarkar" }]}
        searchable
      />
    </FormDialog>,
  );
  await expect.element(page.getByRole("combobox")).toHaveFocus();
  await press("niv");
  await expect.element(page.getByPlaceholder("Search…")).toHaveValue("niv");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByRole("combobox")).toHaveTextContent("niv");
  expect(onSave).not.toHaveBeenCalled();
});

function RateSelect({ onChange }: { onChange: (rate: string) => void }) {
  const [rate, setRate] = useState("5");
  return (
    <SelectInput
      aria-label="GST"
      value={rate}
      onChange={(event) => {
        onChange(event.target.value);
        setRate(event.target.value);
      }}
    >
      <GstRateOptionElements omit={["40"]} />
    </SelectInput>
  );
}

test("a native select is worked through the kit's menu", async () => {
  const onChange = vi.fn();
  await render(
    <>
      <RateSelect onChange={onChange} />
      <NativeSelectHost />
    </>,
  );
  const select = page.getByRole("combobox");
  await select.click();
  await expect.poll(options).toEqual(["0%", "5%", "18%", "More…"]);
  await press("{ArrowDown}{Enter}");
  await expect.poll(() => onChange.mock.calls).toEqual([["18"]]);
  await expect.element(select).toHaveFocus();
  await press(" ");
  await expect.poll(activeOption).toBe("18%");
  await select.click();
  await expect.poll(options).toEqual([]);
});

test("typed letters lead to an option of an open list, and change nothing before Enter", async () => {
  const onChange = vi.fn();
  await render(
    <>
      <RateSelect onChange={onChange} />
      <NativeSelectHost />
    </>,
  );
  await page.getByRole("combobox").click();
  const typedAt = performance.now();
  typeAtOnce(["1"], typedAt);
  await expect.poll(activeOption).toBe("1%");
  typeAtOnce(["2"], typedAt + 300);
  await expect.poll(activeOption).toBe("12%");
  await press("{Enter}");
  await expect.poll(() => onChange.mock.calls).toEqual([["12"]]);
});

test("a scanned code changes no select, a typed letter does", async () => {
  const onChange = vi.fn();
  await render(
    <form>
      <RateSelect onChange={onChange} />
      <SelectDropdown ariaLabel="Rate" value="18" onChange={onChange} options={gstRateOptions()} />
      <SelectDropdown
        ariaLabel="Found"
        value="18"
        onChange={onChange}
        options={gstRateOptions()}
        searchable
      />
      <NativeSelectHost />
      <EnterKeyNavigator />
    </form>,
  );
  const [native, dropdown, searched] = page.getByRole("combobox").elements() as HTMLElement[];
  for (const control of [searched, native]) {
    control?.focus();
    scan("1800123");
  }
  dropdown?.focus();
  scan("1800123");
  await press("{ArrowDown}");
  scan("5000123");
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(onChange).not.toHaveBeenCalled();
  await press("{Escape}");
  native?.focus();
  // What was typed whole, and not the first that begins so.
  await press("0");
  await expect.poll(() => onChange.mock.calls).toEqual([["0"]]);
  searched?.focus();
  await press("40");
  await expect.element(page.getByPlaceholder("Search…")).toHaveValue("40");
});

test("after a choice Enter leads on to the next field", async () => {
  await render(
    <form>
      <SelectDropdown ariaLabel="Rate" value="18" onChange={() => {}} options={gstRateOptions()} />
      <input aria-label="Note" />
      <button type="submit">Save</button>
      <EnterKeyNavigator />
    </form>,
  );
  const rate = page.getByRole("combobox");
  await rate.click();
  await press("{ArrowDown}");
  const active = rate.element().getAttribute("aria-activedescendant") ?? "";
  expect(document.getElementById(active)?.textContent).toBe("40%");
  await press("{Enter}{Enter}");
  await expect.element(page.getByLabelText("Note")).toHaveFocus();
});

test("the arrow keys go through a menu and not through the rows behind it", async () => {
  const walkRows = vi.fn();
  await render(
    // biome-ignore lint/a11y/noStaticElementInteractions: stands for a table that is walked by arrows.
    <div onKeyDown={walkRows}>
      <RowMenu items={["Edit", "Copy", "Delete"].map((label) => ({ label, onSelect: () => {} }))} />
    </div>,
  );
  await page.getByRole("button").click();
  const focused = () => document.activeElement?.textContent;
  for (const [key, entry] of Object.entries({
    ArrowDown: "Edit",
    End: "Delete",
    ArrowUp: "Copy",
    Home: "Edit",
  })) {
    await press(`{${key}}`);
    expect(focused()).toBe(entry);
  }
  expect(walkRows).not.toHaveBeenCalled();
});

test("a menu in a row keeps its clicks from the row", async () => {
  const openRow = vi.fn();
  const edit = vi.fn();
  await render(
    <table>
      <tbody>
        <tr onClick={openRow}>
          <td>
            <RowMenu items={[{ label: "Edit", onSelect: edit }]} />
          </td>
        </tr>
      </tbody>
    </table>,
  );
  await page.getByRole("button").click();
  await page.getByText("Edit").click();
  await expect.poll(() => [edit.mock.calls.length, openRow.mock.calls.length]).toEqual([1, 0]);
});

function Filters() {
  const panelRef = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(true);
  useDismissOnOutside(open, () => setOpen(false), [panelRef]);
  return (
    <>
      <button type="button">Elsewhere</button>
      {open && (
        <div ref={panelRef} data-testid="panel">
          <SelectDropdown
            ariaLabel="GST"
            value="18"
            onChange={() => {}}
            options={gstRateOptions()}
            autoOpen
          />
        </div>
      )}
    </>
  );
}

test("a popup stays open while something opened from inside it is used", async () => {
  await render(<Filters />);
  await page.getByText("40%").click();
  await expect.element(page.getByTestId("panel")).toBeVisible();
  await press("{Enter}");
  await press("{Escape}");
  await expect.poll(options).toEqual([]);
  await expect.element(page.getByTestId("panel")).toBeVisible();
  await page.getByText("Elsewhere").click();
  await expect.element(page.getByTestId("panel")).not.toBeInTheDocument();
});
