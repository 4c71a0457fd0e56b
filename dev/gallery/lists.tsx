/*
 * Puts the parts of a list screen together over the sample items, with working search, sorting,
 * column choice and ticks. On each render the items are filtered by the search text, sorted, and
 * drawn with the visible columns, so nothing derived is kept in state. Ticks and the current row
 * are remembered by item code and therefore survive searching and sorting. The `state` option in
 * the address replaces the rows with a skeleton or a notice.
 */
import { useRef, useState } from "react";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { ListFilterBar, ListFooter, ListPane, ListTabBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { BulkSelectionBar } from "#ui/kit/list/selection-bar.tsx";
import { SortControl, type SortOption, type SortOrder } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { formatAmount } from "#ui/lib/money-format.ts";
import { type GalleryItem, ITEMS } from "./items.ts";

/** `&open=sort` or `&open=filter` opens a panel at once, `&state=busy`, `empty` or `failed` shows the list so. */
const query = new URLSearchParams(location.search);

/**
 * The columns that can be hidden or moved. Name and price are not among them because the table
 * draws those two itself, at fixed places. A new column needs an entry in COLUMNS, LABELS and
 * WIDTHS.
 */
type Column = "code" | "category" | "gst" | "stock" | "mrp";
type Sort = "name" | "stock" | "price";

const COLUMNS: Column[] = ["code", "category", "gst", "stock", "mrp"];
const LABELS = { code: "Code", category: "Category", gst: "GST", stock: "Stock", mrp: "MRP" };
/**
 * With all five shown these add up to 56%, and Price takes another 12%. That leaves 32% for the
 * item name and the two narrow columns for the tick box and the row menu.
 */
const WIDTHS = { code: "10%", category: "14%", gst: "8%", stock: "11%", mrp: "13%" };
/**
 * Aligned right in both the header and the body, so the two must go on reading this same list.
 */
const NUMBERS: readonly Column[] = ["gst", "stock", "mrp"];
/**
 * Each `field` is also a property of GalleryItem, since the sorting below reads `a[sort]`
 * directly.
 */
const SORTS: SortOption<Sort>[] = [
  { field: "name", labelKey: "words.name" },
  { field: "stock", labelKey: "common.activity.field.stock" },
  { field: "price", labelKey: "common.activity.field.sellingPrice" },
];

/**
 * Text of one cell in a movable column. Wheat atta gives "5%" for gst and "12" for stock, while
 * mrp goes through the money format as the price cell does.
 */
function cellText(item: GalleryItem, column: Column): string {
  if (column === "gst") return `${item.gst}%`;
  return column === "mrp" ? formatAmount(item.mrp) : String(item[column]);
}

/** A whole list screen, as its parts stand together. */
export function Lists() {
  const filterRef = useRef<HTMLButtonElement>(null);
  // COLUMNS serves as both the default order and the default selection, so every movable column
  // starts out visible.
  const columns = useColumnPrefs("gallery", COLUMNS, { order: COLUMNS, visible: COLUMNS });
  const [search, setSearch] = useState("");
  // The address gives only the starting value. From then on the sort panel opens and closes
  // through `setOpen`.
  const [open, setOpen] = useState(query.get("open"));
  // Moves the highlight between the pills; the rows do not depend on it.
  const [tab, setTab] = useState("all");
  const [sorting, setSorting] = useState<{ sort: Sort; order: SortOrder }>({ sort: "stock", order: "asc" });
  // Codes, not row positions. In the starting order, lowest stock first, these three are the
  // second, fourth and sixth rows, so ticked and unticked rows alternate. The header box compares
  // the length of this list with ITEMS, so a code must not be in it twice. That box ticks all
  // items, including those the search hides.
  const [ticked, setTicked] = useState<readonly string[]>(["DL-101", "SP-031", "FL-010"]);
  // Code of the row clicked last. The tick box cell stops its clicks from reaching the row, so
  // ticking leaves this alone.
  const [shown, setShown] = useState<string | null>(null);
  const { sort, order } = sorting;

  // Any non-empty value empties the rows and hides the selection bar, even one that has no notice
  // of its own.
  const state = query.get("state");
  // Matches any part of the name, whatever its case: "DAL" finds Toor dal. The text is not
  // trimmed, so a space typed at the end counts.
  const found = state ? [] : ITEMS.filter((item) => item.name.toLowerCase().includes(search.toLowerCase()));
  const rows = found.toSorted((a, b) => {
    // Names need a text comparison, as subtracting strings would give NaN. For price, Toor dal
    // less Leaf tea is 168 - 145 = 23, so the tea comes first when ascending.
    const difference = sort === "name" ? a.name.localeCompare(b.name) : a[sort] - b[sort];
    // Turning the sign, rather than reversing the sorted list, keeps items that compare equal in
    // their ITEMS order both ways.
    return order === "asc" ? difference : -difference;
  });
  // The sequence comes from `order`; `visible` only says which ids stay in. Header and body both
  // map this array, which keeps cells under their headings. The skeleton adds 4 for the tick box,
  // name, price and menu, so five visible columns make 9.
  const visible = columns.order.filter((id) => columns.visible.includes(id));
  // Adds the code or takes it out, always as a new array, so that React sees a change and no code
  // is entered twice.
  const toggle = (code: string) =>
    setTicked(ticked.includes(code) ? ticked.filter((other) => other !== code) : [...ticked, code]);
  // Only a second click on the field already sorted ascending turns it to descending. From stock
  // ascending, clicking Stock gives descending and clicking it again ascending, while clicking
  // Price starts at ascending.
  const sortBy = (field: Sort) =>
    setSorting({ sort: field, order: field === sort && order === "asc" ? "desc" : "asc" });

  // The height leaves out 2.25rem for the gallery's own bar above, so the list fills the rest of
  // the window. The counts on the tabs and the total in the footer are fixed sample figures; only
  // the number of rows shown is computed. The notice about the search appears only when no `state`
  // is set, so it never joins one of the others.
  return (
    <div className="col-span-2 flex h-[calc(100vh-2.25rem)] min-w-0 flex-col">
      <ListTabBar>
        <TabPill label="All" count={1248} active={tab === "all"} onClick={() => setTab("all")} />
        <TabPill
          label="Low stock"
          count={37}
          tone="amber"
          active={tab === "low"}
          onClick={() => setTab("low")}
        />
        <TabPill
          label="Out of stock"
          count={4}
          tone="red"
          active={tab === "out"}
          onClick={() => setTab("out")}
        />
        <TabPill label="Archived" inert onClick={() => {}} />
        <ListCreateButton label="New item" onClick={() => {}} />
      </ListTabBar>
      <ListFilterBar>
        <ListSearchBox value={search} onChange={setSearch} label="Search items" placeholder="Search items" />
        <ToolbarDivider />
        <FilterChip ref={filterRef} icon="filter" label="Filter" dot onClick={() => {}} />
        <SortControl
          options={SORTS}
          sort={sort}
          order={order}
          onChange={(field, direction) => setSorting({ sort: field, order: direction })}
          open={open === "sort"}
          onOpenChange={(opens) => setOpen(opens ? "sort" : null)}
        />
        <span className="flex-1" />
        <ColumnsPopover
          columns={columns}
          labels={LABELS}
          fixed={[{ key: "name", label: "Item" }]}
          guide="gallery.list"
        />
      </ListFilterBar>
      <ListPane>
        <TableScroll>
          <Table className="table-fixed">
            <TableHead>
              <tr>
                <TableHeadCell className="w-11">
                  <CheckboxInput
                    aria-label="Select all items"
                    className="align-middle"
                    checked={ticked.length === ITEMS.length}
                    onChange={(event) =>
                      setTicked(event.target.checked ? ITEMS.map((item) => item.code) : [])
                    }
                  />
                </TableHeadCell>
                <SortableHeader label="Item" field="name" sort={sort} order={order} onSort={sortBy} />
                {visible.map((column) =>
                  column === "stock" ? (
                    <SortableHeader
                      key={column}
                      label={LABELS[column]}
                      field="stock"
                      sort={sort}
                      order={order}
                      onSort={sortBy}
                      align="right"
                      width={WIDTHS[column]}
                    />
                  ) : (
                    <TableHeadCell
                      key={column}
                      align={NUMBERS.includes(column) ? "right" : "left"}
                      style={{ width: WIDTHS[column] }}
                    >
                      {LABELS[column]}
                    </TableHeadCell>
                  ),
                )}
                <SortableHeader
                  label="Price"
                  field="price"
                  sort={sort}
                  order={order}
                  onSort={sortBy}
                  align="right"
                  width="12%"
                />
                <TableHeadCell className="w-14" />
              </tr>
            </TableHead>
            <TableBody>
              {state === "busy" && <TableSkeletonRows cols={visible.length + 4} />}
              {rows.map((item) => (
                <TableRow
                  key={item.code}
                  selected={ticked.includes(item.code)}
                  current={shown === item.code}
                  onClick={() => setShown(item.code)}
                >
                  <TableCell onClick={(event) => event.stopPropagation()}>
                    <CheckboxInput
                      aria-label={`Select ${item.name}`}
                      className="align-middle"
                      checked={ticked.includes(item.code)}
                      onChange={() => toggle(item.code)}
                    />
                  </TableCell>
                  <TableCell className="font-medium" title={item.name}>
                    {item.name}
                  </TableCell>
                  {visible.map((column) => (
                    <TableCell
                      key={column}
                      align={NUMBERS.includes(column) ? "right" : "left"}
                      className={
                        column === "stock" && item.stock < item.low
                          ? "font-medium text-warning-ink"
                          : column === "code" || column === "mrp"
                            ? "text-ink-3"
                            : undefined
                      }
                    >
                      {cellText(item, column)}
                    </TableCell>
                  ))}
                  <TableCell align="right" className="font-medium">
                    {formatAmount(item.price)}
                  </TableCell>
                  <TableCell align="right">
                    <RowMenu items={[{ label: "Edit", icon: "edit", onSelect: () => {} }]} />
                  </TableCell>
                </TableRow>
              ))}
            </TableBody>
          </Table>
          {state === "empty" && (
            <ListNotice icon="itemBox" title="No items yet" hint="Add your first items to start billing" />
          )}
          {state === "failed" && <ListNotice failed title="Could not load items" />}
          {!state && rows.length === 0 && <ListNotice title="No items match your search" />}
        </TableScroll>
        <ListFooter>Showing {rows.length} of 1248 items</ListFooter>
        {ticked.length > 0 && !state && (
          <BulkSelectionBar
            count={ticked.length}
            onEdit={() => {}}
            onClear={() => setTicked([])}
            guide="gallery.list"
          />
        )}
      </ListPane>
    </div>
  );
}
