import { useRef, useState } from "react";
import { Button } from "#ui/kit/button/button.tsx";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { DateRangePicker } from "#ui/kit/dates/date-range-picker.tsx";
import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { ITEMS } from "./items.ts";
import { Specimen, States } from "./specimen.tsx";

/** `&open=filters` or `&open=range` opens a panel at once, for pictures. */
const opened = new URLSearchParams(location.search).get("open");

const EMPTY = { stock: "all", categories: [] as string[], since: "" };
const STOCKS = [
  { value: "all", label: "All" },
  { value: "in", label: "In Stock", dot: "var(--success-ink)" },
  { value: "low", label: "Low Stock", dot: "var(--warning-ink)" },
  { value: "out", label: "Out of Stock", dot: "var(--danger-ink)" },
  { value: "shelf", label: "On its shelf", inert: true },
];
const CATEGORIES = [...new Set(ITEMS.map((item) => item.category))].map((name) => ({ id: name, name }));

export function Filters() {
  return (
    <>
      <Panel />
      <Ranges />
      <Dates />
    </>
  );
}

function Panel() {
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(opened === "filters");
  const [applied, setApplied] = useState({ ...EMPTY, stock: "low", categories: ["Pulses", "Rice"] });
  const [value, save] = useState<typeof EMPTY | null>(null);
  const { draft, choose, panel } = useFilterDraft({
    applied,
    empty: EMPTY,
    onApply: setApplied,
    onClose: () => setOpen(false),
  });
  const { stock, categories, since } = draft;
  const toggle = (id: string) =>
    choose({
      categories: categories.includes(id) ? categories.filter((other) => other !== id) : [...categories, id],
    });
  return (
    <Specimen title="Filter panel">
      <States>
        <Button ref={buttonRef} type="button" variant="ghost" onClick={() => setOpen(!open)}>
          Filter
        </Button>
        <code>{JSON.stringify(applied)}</code>
      </States>
      <FilterPanel
        anchorRef={buttonRef}
        open={open}
        {...panel}
        activeCount={Number(stock !== "all") + Number(categories.length > 0) + Number(since !== "")}
        guide="gallery.filters"
        initialOpenRow={opened === "filters" ? "category" : undefined}
        save={filterSaveState({ value, resting: EMPTY, save }, draft)}
      >
        <FilterRow
          id="stock"
          label="Stock Status"
          value={STOCKS.find((option) => option.value === stock)?.label ?? ""}
          isSet={stock !== "all"}
        >
          <OptionChips options={STOCKS} selected={stock} onSelect={(option) => choose({ stock: option })} />
        </FilterRow>
        <FilterRow
          id="category"
          label="Category"
          value={categories.length > 0 ? `${categories.length} selected` : "All"}
          isSet={categories.length > 0}
        >
          <MultiSelectList
            items={CATEGORIES}
            selected={categories}
            onToggle={toggle}
            searchPlaceholder="Search categories…"
            noneLabel="None selected - showing all"
          />
        </FilterRow>
        <FilterRow id="since" label="Sold since" value={since || "All"} isSet={since !== ""}>
          <DateInput
            dense
            value={since}
            onChange={(date) => choose({ since: date })}
            ariaLabel="Sold since"
          />
        </FilterRow>
        <FilterRow id="brand" label="Brand" value="All" isSet={false} inert>
          Needs a connection
        </FilterRow>
      </FilterPanel>
      <div className="h-96" />
    </Specimen>
  );
}

function Ranges() {
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(opened === "range" || opened === "custom");
  const [value, setValue] = useState<DateRangeValue>(
    opened === "custom" ? { preset: "custom", from: "2026-03-05", to: "2026-03-20" } : { preset: "month" },
  );
  const { from, to } = resolveDateRange(value);
  return (
    <Specimen title="Date range">
      <States>
        <Button ref={buttonRef} type="button" variant="ghost" onClick={() => setOpen(!open)}>
          Period
        </Button>
        {from} – {to}
      </States>
      <DateRangePicker
        anchorRef={buttonRef}
        open={open}
        value={value}
        onChange={setValue}
        onClose={() => setOpen(false)}
        guide="gallery.range"
      />
    </Specimen>
  );
}

function Dates() {
  const [date, setDate] = useState("2026-06-12");
  const [empty, setEmpty] = useState("");
  return (
    <Specimen title="Date">
      <div className="grid grid-cols-3 gap-3">
        <FormField label="Received on" required>
          {(field) => <DateInput {...field} value={date} onChange={setDate} />}
        </FormField>
        <FormField label="Expires on" optionalNote="optional">
          {(field) => <DateInput {...field} value={empty} onChange={setEmpty} min="2026-06-10" />}
        </FormField>
        <FormField label="Wrong" error="This day is before the bill">
          {(field) => <DateInput {...field} value={date} onChange={setDate} />}
        </FormField>
        <FormField label="Disabled">
          {(field) => <DateInput {...field} value={date} onChange={setDate} disabled />}
        </FormField>
        <FormField label="Dense">
          {(field) => <DateInput {...field} value={date} onChange={setDate} dense />}
        </FormField>
      </div>
    </Specimen>
  );
}
