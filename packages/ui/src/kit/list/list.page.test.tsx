/*
 * Tries the list's parts in a browser page, with real key presses and real focus. `Items`,
 * `Columns` and `Goods` are small screens built from those parts; the tests render them, press
 * keys or click, and then look at the focus, the callbacks or the text. New `names` passed on a
 * rerender play the part of a server's answer. Where focus or text may settle a little later, the
 * checks poll for it.
 */
import "#ui/kit/theme/index.css";
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { ColumnsPopover } from "./columns-popover.tsx";
import { ListCreateButton } from "./list-create-button.tsx";
import { ListSearchBox } from "./list-search-box.tsx";
import { Table, TableBody, TableCell, TableRow, TableScroll, TableSkeletonRows } from "./table.tsx";
import { TickAllHead, type Ticks, turnTick, useIsTicked, useTicks } from "./ticks.tsx";
import { useColumnPrefs } from "./use-column-prefs.ts";

const press = (keys: string) => userEvent.keyboard(keys);
/**
 * Says where the focus is: the label of an input, which has no text of its own, or else the
 * element's text. For a row that is just its name, since the price input adds no text.
 */
const place = () => {
  const focused = document.activeElement;
  return focused instanceof HTMLInputElement ? focused.ariaLabel : focused?.textContent;
};

// The column choices outlast a component in localStorage, so one test's choice would otherwise be
// the next one's start.
beforeEach(() => localStorage.clear());

function Items({
  names,
  busy,
  onOpen,
}: {
  /** None for a list that a notice has taken the place of. */
  names: string[] | null;
  busy?: boolean;
  onOpen?: (name: string) => void;
}) {
  // Typing changes only this text. The rows follow `names` alone, so a test decides when the
  // result arrives.
  const [search, setSearch] = useState("");
  return (
    <div>
      <ListSearchBox label="Search items" value={search} onChange={setSearch} />
      {names && (
        <TableScroll style={{ height: 90 }}>
          <Table>
            <TableBody>
              {busy && <TableSkeletonRows cols={3} />}
              {names.map((name) => (
                <TableRow key={name} onClick={() => onOpen?.(name)}>
                  <TableCell>{name}</TableCell>
                  <TableCell>
                    <input aria-label={`Price of ${name}`} className="w-8" />
                  </TableCell>
                </TableRow>
              ))}
              {names.length === 0 && !busy && (
                <tr>
                  <td colSpan={2}>No items yet</td>
                </tr>
              )}
            </TableBody>
          </Table>
        </TableScroll>
      )}
    </div>
  );
}

test("the arrow keys lead from the search through the rows and back", async () => {
  const onOpen = vi.fn();
  await render(<Items names={["Dal", "Rice", "Salt", "Soap"]} onOpen={onOpen} />);
  await page.getByRole("searchbox").click();
  // Each step starts where the one before it ended. ArrowUp on the first row and Escape both lead
  // back to the search.
  for (const [key, leadsTo] of [
    ["Enter", "Dal"],
    ["ArrowDown", "Rice"],
    ["ArrowUp", "Dal"],
    ["ArrowUp", "Search items"],
    ["ArrowDown", "Dal"],
    ["Escape", "Search items"],
  ]) {
    await press(`{${key}}`);
    await expect.poll(place).toBe(leadsTo);
  }

  // Five presses for four rows: the first enters at Dal, the fourth reaches Soap, and the fifth
  // has to stay there instead of wrapping round.
  await press("{ArrowDown}{ArrowDown}{ArrowDown}{ArrowDown}{ArrowDown}{Enter}");
  await expect.poll(() => onOpen.mock.calls).toEqual([["Soap"]]);
  const row = document.activeElement;
  const scroller = row?.closest(".table-scroll");
  // The last row must have been scrolled into view, not just focused: its lower edge may not lie
  // below that of the 90 pixel high scroller.
  expect(row?.getBoundingClientRect().bottom).toBeLessThanOrEqual(
    scroller?.getBoundingClientRect().bottom ?? 0,
  );
});

test("a field in a row keeps its own keys", async () => {
  const onOpen = vi.fn();
  await render(<Items names={["Dal", "Rice"]} onOpen={onOpen} />);
  await page.getByRole("searchbox").click();
  // Tab goes from Dal's row into its price input. There ArrowDown must not move on to Rice, nor
  // Enter open the record.
  await press("{ArrowDown}{Tab}{ArrowDown}{Enter}");
  await expect.poll(() => [place(), onOpen.mock.calls.length]).toEqual(["Price of Dal", 0]);
});

// Covers both bodies without records: the skeleton rows while loading, and the plain "No items
// yet" line.
test.each([false, true])("a table without real rows is not entered (loading: %s)", async (busy) => {
  await render(<Items names={[]} busy={busy} />);
  await page.getByRole("searchbox").click();
  await press("{ArrowDown}{Enter}");
  await expect.poll(place).toBe("Search items");
});

const COLUMNS = ["code", "stock", "price"];
const LABELS = { code: "Code", stock: "Stock", price: "Price" };

function Columns() {
  // Stock has a place in the order but starts switched off, so "code,price" is shown at first.
  const columns = useColumnPrefs("items", COLUMNS, { order: COLUMNS, visible: ["code", "price"] });
  return (
    <>
      <p data-testid="shown">{columns.order.filter((id) => columns.visible.includes(id)).join()}</p>
      <ColumnsPopover columns={columns} labels={LABELS} guide="test" />
    </>
  );
}

test("a list that answers after the Enter keeps the keys on what it found", async () => {
  const onOpen = vi.fn();
  const { rerender } = await render(<Items names={["Dal", "Rice"]} onOpen={onOpen} />);
  await page.getByRole("searchbox").click();
  // Enter is pressed while Dal and Rice still stand there. When Salt replaces them, the focus has
  // to land on the new first row.
  await press("salt{Enter}");
  await rerender(<Items names={["Salt", "Salt, fine"]} onOpen={onOpen} />);
  await expect.poll(place).toBe("Salt");
  await press("{Enter}");
  // Exactly once, so the Enter in the search only led to the rows and opened nothing.
  expect(onOpen).toHaveBeenCalledExactlyOnceWith("Salt");
  await rerender(<Items names={[]} />);
  await expect.poll(place).toBe("Search items");
});

test("the search has the keys when a notice takes the place of the whole list", async () => {
  const { rerender } = await render(<Items names={["Dal", "Rice"]} />);
  await page.getByRole("searchbox").click();
  await press("{ArrowDown}");
  await rerender(<Items names={null} />);
  await expect.poll(place).toBe("Search items");
});

test("a screen reader hears what the row with the focus is about", async () => {
  await render(<Items names={["Dal", "Rice"]} />);
  await page.getByRole("searchbox").click();
  await press("{ArrowDown}");
  // An exact name: the label of the price input inside must not become part of what the row is
  // called.
  await expect.element(page.getByRole("row", { name: "Dal", exact: true })).toHaveFocus();
});

test("when the row with the focus goes, its neighbour has the keys", async () => {
  const { rerender } = await render(<Items names={["Dal", "Rice", "Salt", "Soap"]} />);
  await page.getByRole("searchbox").click();
  await press("{ArrowDown}{ArrowDown}{ArrowDown}");
  // The focus was on Salt, the third row. Soap moves up into its place and takes the focus.
  await rerender(<Items names={["Dal", "Rice", "Soap"]} />);
  await expect.poll(place).toBe("Soap");
});

test("columns are switched and put in order from the keyboard, and stay so until they are reset", async () => {
  const screen = await render(<Columns />);
  const shown = () => page.getByTestId("shown").element().textContent;
  await page.getByRole("button", { name: "Columns" }).click();
  await page.getByRole("button", { name: "Reorder column Price" }).click();
  // Past the stock, which is off and stands elsewhere in the picker.
  await press("{ArrowUp}");
  await expect.poll(shown).toBe("price,code");
  // Price is already first among the shown columns, so ArrowUp changes nothing here and ArrowDown
  // puts it behind code again.
  await press("{ArrowUp}{ArrowDown}");
  await expect.poll(shown).toBe("code,price");
  await page.getByRole("switch", { name: "Stock" }).click();
  await press("{Escape}");
  await expect.element(page.getByRole("button", { name: "Columns" })).toHaveFocus();

  // A fresh mount has no React state to fall back on, so what it shows must come from storage.
  await screen.unmount();
  await render(<Columns />);
  // Sorted before comparing, because the place of the newly shown stock is not what is checked.
  await expect.poll(() => shown()?.split(",").toSorted()).toEqual(["code", "price", "stock"]);
  await page.getByRole("button", { name: "Columns" }).click();
  await page.getByText("Reset to default").click();
  // The reset removes the stored entry altogether instead of storing the defaults.
  await expect.poll(() => [shown(), localStorage.length]).toEqual(["code,price", 0]);
});

test("the caret beside a create button has the keys again after its menu", async () => {
  const items = [{ label: "Receive goods", onSelect: () => {} }];
  const caret = { label: "More options", items, guide: "test.caret", menuGuide: "test.menu" };
  await render(<ListCreateButton label="New order" onClick={() => {}} caret={caret} />);
  const more = page.getByRole("button", { name: "More options" });
  await more.click();
  await press("{ArrowDown}");
  await expect.element(page.getByRole("menuitem")).toHaveFocus();
  await press("{Escape}");
  await expect.element(more).toHaveFocus();
});

const goods = ["Rice", "Salt", "Tea"].map((id) => ({ id }));

function Goods({ onDraw }: { onDraw: (id: string) => void }) {
  const ticks = useTicks();
  return (
    <>
      <TickAllHead label="All" ticks={ticks} rows={goods} />
      {goods.map(({ id }) => (
        <TickedRow key={id} id={id} ticks={ticks} onDraw={onDraw} />
      ))}
    </>
  );
}

/**
 * Reports each render through `onDraw`, and reads its own tick through `useIsTicked`, so a tick
 * elsewhere need not draw it.
 */
function TickedRow({ id, ticks, onDraw }: { id: string; ticks: Ticks; onDraw: (id: string) => void }) {
  onDraw(id);
  const isTicked = useIsTicked(ticks, id);
  return <input type="checkbox" aria-label={id} checked={isTicked} onChange={() => turnTick(ticks, id)} />;
}

test("a tick draws its own row, and the head ticks them all", async () => {
  const drawn: string[] = [];
  await render(<Goods onDraw={(id) => drawn.push(id)} />);
  const tick = (name: string) => userEvent.click(page.getByRole("checkbox", { name }));
  const ticked = () => [...document.querySelectorAll("input")].map(({ checked }) => checked);
  // Forgets the first render of the three rows, so that only what the tick causes is counted.
  drawn.length = 0;
  await tick("Salt");
  // The head's checkbox comes first in the document, then Rice, Salt and Tea. It stays unticked
  // while only some rows are ticked.
  expect([drawn, ticked()]).toEqual([["Salt"], [false, false, true, false]]);
  await tick("All");
  expect(ticked()).toEqual([true, true, true, true]);
  await tick("Tea");
  // Taking one tick away clears the head too, and leaves the other rows as they were.
  expect(ticked()).toEqual([false, true, true, false]);
});
