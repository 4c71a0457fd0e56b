/*
 * Lays out an edit page for one item: a bar with title and status, the form sections, and the
 * activity trail at the side. Nothing is saved or checked; the error texts are fixed, and the
 * fields keep their own values because they are given only a `defaultValue`. Each FormField hands
 * its input properties to a function, which spreads them onto the input. The trail sits in a
 * MemoryRouter because one entry has a link, and router links need a router around them; this kind
 * leaves the page's address alone.
 */
import { useState } from "react";
import { MemoryRouter } from "react-router";
import { ActivityList } from "#ui/activity/activity-list.tsx";
import type { TimelineEntry } from "#ui/activity/entry.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { FieldGrid, FormBody, SectionCard } from "#ui/kit/record/sections.tsx";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";

/**
 * Written newest first. The entries differ on purpose in what they carry: the first has a link,
 * the second has null for its actor, and the last has no details. Each time states its offset of
 * +05:30, so it means the same moment in whatever time zone the browser runs.
 */
const TRAIL: TimelineEntry[] = [
  {
    tone: "green",
    title: "Payment received",
    details: ["REC-902 · ₹4,000.00 · UPI"],
    link: { to: "/customers/ledger", label: "Open" },
    actor: "Asha Rao",
    at: "2026-06-10T10:42:00+05:30",
  },
  {
    tone: "amber",
    title: "Updated",
    details: ["Selling price: 164 → 168", "Rack location: not set → A-04"],
    actor: null,
    at: "2026-06-06T18:05:00+05:30",
  },
  {
    tone: "red",
    title: "Invoice voided",
    details: ["Billed twice"],
    actor: "Ravi",
    at: "2026-06-03T09:15:00+05:30",
  },
  { tone: "green", title: "Created", actor: "Asha Rao", at: "2026-04-01T08:00:00+05:30" },
];

/** A whole record page, as its parts stand together, with the record's trail beside it. */
export function Records() {
  // Only the first pill follows this and can be clicked. The archived one beside it gets no
  // handler, to show a status that is fixed here.
  const [active, setActive] = useState(true);
  // Without `preventDefault`, submitting the form would load the page again and replace the query,
  // losing the chosen group and what was typed. The height leaves out 2.25rem for the gallery's
  // bar. Inside it, `min-h-0` lets the lower part shrink below its content, so the trail scrolls
  // by itself and the title bar stays in view.
  return (
    <form
      className="col-span-2 flex h-[calc(100vh-2.25rem)] min-w-0 flex-col"
      onSubmit={(event) => event.preventDefault()}
    >
      <RecordLayout onBack={() => {}} backLabel="Back">
        <RecordTitle title="Edit Item" subtitle="Chana dal, premium 1 kg" />
        <StatusPill
          tone={active ? "active" : "inactive"}
          label={active ? "Active" : "Inactive"}
          title="Click to change status"
          onClick={() => setActive(!active)}
        />
        <StatusPill tone="archived" label="Archived" title="Cannot be changed here" />
        <span className="flex-1" />
        <Button type="button" variant="ghost">
          Cancel
        </Button>
        <Button>
          Save <ShortcutKey id="save" />
        </Button>
      </RecordLayout>
      <div className="flex min-h-0 flex-1">
        <FormBody>
          <Note tone="danger" className="mt-3 max-w-[58rem]">
            Not saved. Correct 2 fields: <a href="#hsn">HSN code</a>, <a href="#price">Selling price</a>
          </Note>
          <SectionCard title="Item" subtitle="The name prints on bills and labels." density="default">
            <FormField label="Name" required>
              {(field) => <TextInput {...field} defaultValue="Chana dal, premium 1 kg" />}
            </FormField>
            <FieldGrid cols={3}>
              <FormField label="Code" hint="Filled for you. You can change it.">
                {(field) => <TextInput {...field} defaultValue="DL-109" />}
              </FormField>
              <FormField label="Barcode">
                {(field) => <TextInput {...field} placeholder="Scan now" />}
              </FormField>
              <FormField label="HSN code" error="Use 4, 6 or 8 digits. This has 5.">
                {(field) => <TextInput {...field} defaultValue="07132" />}
              </FormField>
            </FieldGrid>
          </SectionCard>
          <SectionCard title="Prices" action={<a href="#fields">Manage fields →</a>} density="default">
            <FieldGrid cols={4}>
              {["Cost", "Selling price", "MRP", "Margin"].map((label) => (
                <FormField key={label} label={label}>
                  {(field) => (
                    <PrefixedInput {...field} prefix="₹" className="text-right" defaultValue="92.00" />
                  )}
                </FormField>
              ))}
            </FieldGrid>
          </SectionCard>
          <SectionCard title="Stock" subtitle="Comes with the next delivery" inert />
        </FormBody>
        <aside className="w-80 flex-none overflow-y-auto border-l border-line p-4">
          <MemoryRouter>
            <ActivityList entries={TRAIL} />
          </MemoryRouter>
        </aside>
      </div>
    </form>
  );
}
