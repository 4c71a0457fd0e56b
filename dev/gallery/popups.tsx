/*
 * Shows the menu and the select dropdown in their states. One set of entries feeds both the menu
 * hung on a button and the row menu, so the two can be compared. The address can open the menu or
 * the searchable select at the start; afterwards the menu follows local state, while the select is
 * only told to open by itself.
 */
import { useRef, useState } from "react";
import { Button } from "#ui/kit/button/button.tsx";
import { gstRateOptions } from "#ui/kit/popover/gst-rates.tsx";
import { type MenuEntry, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { Specimen, States } from "./specimen.tsx";

/** `&open=menu` or `&open=select` opens one at once, for pictures. */
const opened = new URLSearchParams(location.search).get("open");

/**
 * Stands in where a handler is required but the specimen has nothing to do.
 */
const nothing = () => {};

/**
 * Mixes the kinds a menu can hold: plain, long, inert and dangerous entries, a separator and a
 * heading.
 */
const ENTRIES: MenuEntry[] = [
  { label: "Edit", icon: "edit", onSelect: nothing },
  { label: "Adjust stock", icon: "sliders", onSelect: nothing },
  { label: "Print barcode label with a long name", icon: "barcode", onSelect: nothing },
  { label: "View history", icon: "clock", inert: true, onSelect: nothing },
  { kind: "separator" },
  { kind: "heading", label: "Remove" },
  { label: "Archive", icon: "snData", onSelect: nothing },
  { label: "Delete", icon: "trash", danger: true, onSelect: nothing },
];

/**
 * The hint is the position plus 10, so Assam gets "10", Goa "12" and Tamil Nadu "18"; a name put
 * in the middle shifts those after it. Goa is disabled to show an option that cannot be chosen.
 */
const STATES = [
  "Assam",
  "Bihar",
  "Goa",
  "Gujarat",
  "Kerala",
  "Maharashtra",
  "Odisha",
  "Punjab",
  "Tamil Nadu",
].map((label, index) => ({ value: label, label, hint: String(index + 10), disabled: label === "Goa" }));

export function Popups() {
  // Shared by the button and the popover, which gets the button as its anchor.
  const anchorRef = useRef<HTMLButtonElement>(null);
  // Controlled from here: the button flips it, and the popover reports back through `onClose`.
  const [menuOpen, setMenuOpen] = useState(opened === "menu");
  const [rate, setRate] = useState("18");
  const [state, setState] = useState("");
  return (
    <>
      <Specimen title="Menu">
        <States>
          <Button
            ref={anchorRef}
            type="button"
            variant="ghost"
            aria-expanded={menuOpen}
            onClick={() => setMenuOpen(!menuOpen)}
          >
            Actions
          </Button>
          <MenuPopover
            anchorRef={anchorRef}
            open={menuOpen}
            onClose={() => setMenuOpen(false)}
            label="Actions"
            items={ENTRIES}
          />
          <RowMenu items={ENTRIES} />
        </States>
        <div className="h-64" />
      </Specimen>
      <Specimen title="Select">
        <div className="grid grid-cols-2 gap-3">
          <SelectDropdown ariaLabel="GST rate" value={rate} onChange={setRate} options={gstRateOptions()} />
          <SelectDropdown
            ariaLabel="Place of supply"
            value={state}
            onChange={setState}
            options={STATES}
            searchable
            autoOpen={opened === "select"}
          />
          <SelectDropdown ariaLabel="Disabled" value="" onChange={nothing} options={[]} disabled />
          <SelectDropdown ariaLabel="Wrong" value="" onChange={nothing} options={[]} aria-invalid />
        </div>
      </Specimen>
    </>
  );
}
