/*
 * Drives the filter panel in a real browser, by keyboard and mouse, through a small component that
 * joins stored filters, a draft and the panel. Choices go into the draft first and show in the
 * `applied` paragraph only after Apply or Save, so the tests read that paragraph to tell the two
 * apart. Local storage and the query client are renewed before each test, so nothing kept by one
 * reaches the next.
 */
import "#ui/kit/theme/index.css";
import { QueryClientProvider } from "@tanstack/react-query";
import { type ComponentProps, useRef, useState } from "react";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { createQueryClient } from "#ui/data/query-client.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { FilterPanel } from "./filter-panel.tsx";
import { FilterRow } from "./filter-row.tsx";
import { MultiSelectList } from "./multi-select-list.tsx";
import { filterSaveState } from "./saved-filters.ts";
import { useFilterDraft } from "./use-filter-draft.ts";
import { useFiltersUnder } from "./use-saved-filters.ts";

const press = (keys: string) => userEvent.keyboard(keys);
/**
 * Both the list's defaults and what the draft takes as empty. Being one constant, it stays the
 * same object from render to render.
 */
const EMPTY = { brands: [] as string[], since: "" };
const BRANDS = ["Asha", "Bharat", "Chandan"].map((name) => ({ id: name, name }));

function Filters({ user = "u1", keepsOnClose }: { user?: string; keepsOnClose?: boolean }) {
  const chipRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  // The user is part of the key, so a new `user` prop switches to the filters of another user
  // without a remount.
  const { filters, setFilters, saved } = useFiltersUnder(`tobrenk.filters.t1.${user}.items`, EMPTY);
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: EMPTY,
    onApply: setFilters,
    onClose: () => setOpen(false),
    keepsOnClose,
  });
  const { brands, since } = draft;
  return (
    <>
      <button ref={chipRef} type="button" onClick={() => setOpen(!open)}>
        Filter
      </button>
      <p data-testid="applied">{[...filters.brands, filters.since].join()}</p>
      <FilterPanel
        anchorRef={chipRef}
        open={open}
        {...panel}
        activeCount={brands.length}
        guide="test"
        save={filterSaveState(saved, draft)}
      >
        <FilterRow id="brand" label="Brand" value={`${brands.length} chosen`} isSet={brands.length > 0}>
          <MultiSelectList
            items={BRANDS}
            selected={brands}
            onToggle={(id) =>
              choose({
                brands: brands.includes(id) ? brands.filter((brand) => brand !== id) : [...brands, id],
              })
            }
            searchPlaceholder="Search brands…"
            noneLabel="None"
          />
        </FilterRow>
        <FilterRow id="since" label="Since" value={since || "All"} isSet={since !== ""}>
          <DateInput value={since} onChange={(date) => choose({ since: date })} min="2026-03-02" />
        </FilterRow>
      </FilterPanel>
    </>
  );
}

let queryClient = createQueryClient();
/**
 * Reads `queryClient` when it renders, so each test gets the client that `beforeEach` has just
 * made.
 */
const List = (props: ComponentProps<typeof Filters>) => (
  <QueryClientProvider client={queryClient}>
    <Filters {...props} />
  </QueryClientProvider>
);

/**
 * The brand ids and the date, joined by commas: `Bharat,` is one brand without a date, and an
 * empty text means that nothing is applied.
 */
const applied = () => page.getByTestId("applied").element().textContent;
const openPanel = () => page.getByRole("button", { name: "Filter", exact: true }).click();

beforeEach(() => {
  localStorage.clear();
  queryClient = createQueryClient();
});

test("a calendar opened inside the panel leaves it open, and Escape closes one after the other", async () => {
  await render(<List />);
  await openPanel();
  // Focus starts on the Brand row, so Tab reaches Since, Enter opens it, and the next Tab enters
  // its date field.
  await press("{Tab}{Enter}{Tab}");
  // Read as day, month and year: 5 March 2026, three days after the `min` of the input.
  await press("05032026");
  await page.getByRole("button", { name: "Open calendar" }).click();
  await press("{ArrowUp}{ArrowRight}{Enter}");
  // 26 February lies before the first day that is offered, so only the step to the right counted.
  await expect.element(page.getByLabelText("Day")).toHaveValue("06");

  // The focus is back on the calendar button by now, so Enter opens the calendar again; the two
  // dialogs are the panel and the calendar.
  await press("{Enter}");
  await expect.poll(() => document.querySelectorAll('[role="dialog"]')).toHaveLength(2);
  await press("{Escape}");
  await expect.poll(() => document.querySelectorAll('[role="dialog"]')).toHaveLength(1);
  await expect.element(page.getByRole("button", { name: "Open calendar" })).toHaveFocus();
  await press("{Escape}");
  await expect.poll(() => document.querySelectorAll('[role="dialog"]')).toHaveLength(0);
  await expect.element(page.getByRole("button", { name: "Filter", exact: true })).toHaveFocus();
  // The date was only in the draft, and Escape doesn't apply it.
  await expect.poll(applied).toBe("");
});

test("brands are searched, ticked and applied without the mouse", async () => {
  const screen = await render(<List />);
  await openPanel();
  // Enter opens the Brand row, Tab enters the search, `bha` leaves only Bharat, the arrow moves to
  // that row and the space ticks it.
  await press("{Enter}{Tab}bha{ArrowDown} ");
  await expect.element(page.getByRole("button", { name: "Brand 1 chosen" })).toBeVisible();
  await page.getByRole("button", { name: "Apply filters" }).click();
  await expect.poll(applied).toBe("Bharat,");

  // A look elsewhere costs nobody his choice, saved or not.
  await screen.unmount();
  // The component is new but the query client and the storage are the same, so the choice must
  // have been kept outside the component.
  await render(<List />);
  await expect.poll(applied).toBe("Bharat,");
});

test("no more can be ticked than a list can be narrowed to, and one can be taken out again", async () => {
  // Ids 0 to 49 are chosen, which fills the list. Brand 50 is the only one left unticked and is
  // locked, while Brand 49 is ticked and must stay free to be taken out.
  const items = Array.from({ length: 51 }, (_, index) => ({ id: String(index), name: `Brand ${index}` }));
  const chosen = items.slice(0, 50).map(({ id }) => id);
  const list = { items, searchPlaceholder: "Search", noneLabel: "None", onToggle: () => {} };
  await render(<MultiSelectList {...list} selected={chosen} />);
  await expect.element(page.getByRole("checkbox", { name: "Brand 50" })).toBeDisabled();
  await expect.element(page.getByRole("checkbox", { name: "Brand 49" })).toBeEnabled();
});

// The flag decides only whether the draft outlives an Escape: reopened, the panel shows 0 or 1
// chosen. In neither case is the choice applied.
test.each([
  [false, "0 chosen"],
  [true, "1 chosen"],
])("closed from outside, the panel keeps what was chosen: %s", async (keepsOnClose, chosen) => {
  await render(<List keepsOnClose={keepsOnClose} />);
  await openPanel();
  await press("{Enter}");
  await page.getByRole("checkbox", { name: "Asha" }).click();
  await press("{Escape}");
  await openPanel();
  await expect.element(page.getByText(chosen)).toBeVisible();
  await expect.poll(applied).toBe("");
});

test("saved filters are applied at once and open the list of their user alone", async () => {
  const screen = await render(<List />);
  await openPanel();
  await press("{Enter}");
  await page.getByRole("checkbox", { name: "Asha" }).click();
  // One press stores the draft and applies it, with no need for the Apply button.
  await page.getByRole("button", { name: "Save" }).click();
  await expect.poll(applied).toBe("Asha,");

  // The second user has nothing stored and gets the defaults; going back to the first must bring
  // Asha again.
  await screen.rerender(<List user="u2" />);
  await expect.poll(applied).toBe("");
  await screen.rerender(<List />);
  await expect.poll(applied).toBe("Asha,");
  await openPanel();
  await expect.element(page.getByRole("button", { name: "Saved" })).toHaveAttribute("aria-pressed", "true");
  // The cleared draft differs from the saved filters, so the toggle reads Save again. Saving the
  // defaults leaves no entry in storage, hence the length of 0.
  await page.getByText("Clear all").click();
  await page.getByRole("button", { name: "Save" }).click();
  await expect.poll(() => [applied(), localStorage.length]).toEqual(["", 0]);
});
