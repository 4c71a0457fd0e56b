import { useRef, useState } from "react";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { Lookup, LookupRow, Matched } from "#ui/kit/popover/lookup.tsx";
import { Specimen } from "./specimen.tsx";

const ITEMS = [
  ["Toor dal, unpolished 1 kg", "DL-101", "6", "168.00"],
  ["Toor dal, unpolished 5 kg", "DL-105", "11", "815.00"],
  ["Toor dal, oily 1 kg", "DL-112", "20", "176.00"],
  ["Toor dal, loose", "DL-100", "42.500 kg", "158.00"],
] as const;

export function Figures() {
  const searchRef = useRef<HTMLInputElement>(null);
  const [open, setOpen] = useState(true);
  const [current, setCurrent] = useState(0);
  const [search, setSearch] = useState("toor da");
  return (
    <>
      <Specimen title="Plate">
        <div className="flex w-67 flex-col gap-3">
          <Plate
            label="Total"
            note="GST 149.92 included"
            amount="2,399.00"
            rest={{ label: "Still to pay", amount: "399.00", tone: "due" }}
          />
          <Plate
            label="Total"
            amount="1,27,34,658.00"
            rest={{ label: "Change to return", amount: "101.00", tone: "ok" }}
          />
        </div>
      </Specimen>
      <Specimen title="Lookup">
        <TextInput
          ref={searchRef}
          aria-label="Item"
          autoFocus
          value={search}
          onFocus={() => setOpen(true)}
          onChange={(event) => setSearch(event.target.value)}
        />
        <Lookup anchorRef={searchRef} open={open} onClose={() => setOpen(false)} label="Items">
          {ITEMS.map(([name, code, stock, price], index) => (
            <LookupRow
              key={code}
              current={index === current}
              onPoint={() => setCurrent(index)}
              onChoose={() => setOpen(false)}
            >
              <span className="min-w-0 flex-1 truncate">
                <Matched text={name} search={search} />
              </span>
              <span className="text-ink-3">{code}</span>
              <span className="w-24 text-right">{stock}</span>
              <span className="w-20 text-right font-medium">{price}</span>
            </LookupRow>
          ))}
        </Lookup>
        <div className="h-56" />
        <Note tone="danger">
          Not saved. Correct 2 fields: <a href="#hsn">HSN code</a>, <a href="#price">Selling price</a>
        </Note>
        <Note tone="warning">The printer is off. Bills are saved and can be printed later.</Note>
      </Specimen>
    </>
  );
}
