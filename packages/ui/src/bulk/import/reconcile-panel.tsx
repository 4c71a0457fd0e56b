/*
 * Lets the user settle, column by column, what the names of a file that match no record shall
 * stand for. The panel is controlled: `resolution` comes in, each decision leaves through
 * `onChoose` with its column and name, and a row shows the change only when the new `resolution`
 * arrives. `GroupSection` draws the names of one column, `ReferenceChoiceRow` the choices for one
 * name, and `NewUnitLink` takes the place of the create button where a name alone is not enough
 * for a record.
 */
import { useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { UnitDialog } from "#ui/properties/units/unit-dialog.tsx";
import { columnLabel, type ReferenceOptions } from "../columns.ts";
import { isLongList } from "../grid/choices.ts";
import { IMPORT_UNMATCHED_SHOWN } from "../limits.ts";
import type { ReferenceChoice, ReferenceMatchGroup, ReferenceResolution } from "./references.ts";

interface ReconcilePanelProps {
  guide: string;
  groups: readonly ReferenceMatchGroup[];
  /** Columns whose unknown names can become new records here. The others name units. */
  creatable: ReadonlySet<string>;
  /**
   * Looked up by column key. A column without an entry gets an empty list, so its rows offer only
   * to leave the cell blank, beside making a new record.
   */
  references: ReferenceOptions;
  /**
   * Looked up by column key, then by the name exactly as the group has it. A name without an entry
   * is shown as blank.
   */
  resolution: ReferenceResolution;
  onChoose: (columnKey: string, value: string, choice: ReferenceChoice) => void;
}

/** What becomes of the names that the shop does not know yet. */
export function ReconcilePanel({ groups, ...rest }: ReconcilePanelProps) {
  return groups.map((group) => <GroupSection key={group.column.key} group={group} {...rest} />);
}

function GroupSection({
  group,
  ...rest
}: Omit<ReconcilePanelProps, "groups"> & { group: ReferenceMatchGroup }) {
  const { guide, creatable, references, resolution, onChoose } = rest;
  const { column, matched, unmatched } = group;
  // Zero or less when all names fit, and then no notice appears. With a limit of 10, 12 names
  // would leave 2 hidden. Names with a suggestion are sorted to the front, so those without one
  // are cut first. `initialResolution` uses the same limit and never links a name beyond it to an
  // existing record, so the two must keep sharing it.
  const hidden = unmatched.length - IMPORT_UNMATCHED_SHOWN;
  return (
    <section {...guideId(`${guide}.reconcile-group`)}>
      <h3 className="mb-1 text-read font-semibold">
        {columnLabel(column)}{" "}
        <span className="font-normal text-ink-3">
          {matched.length} {translate("inventory.csv.reconcileMatched")}
          {unmatched.length > 0 && ` · ${unmatched.length} ${translate("inventory.csv.reconcileNew")}`}
        </span>
      </h3>
      {unmatched.length === 0 && (
        <p className="flex items-center gap-1.5 text-ink-2">
          <Icon name="check" className="text-success-ink" />
          {translate("inventory.csv.reconcileAllMatched")}
        </p>
      )}
      <ul>
        {unmatched.slice(0, IMPORT_UNMATCHED_SHOWN).map(({ value, suggestion }) => (
          <ReferenceChoiceRow
            key={value}
            guide={guide}
            value={value}
            suggestion={suggestion?.label}
            canCreate={creatable.has(column.key)}
            options={references[column.key] ?? []}
            choice={resolution[column.key]?.[value] ?? { kind: "blank" }}
            onChoose={(choice) => onChoose(column.key, value, choice)}
          />
        ))}
      </ul>
      {hidden > 0 && (
        <p className="mt-2 text-warning-ink">
          {hidden} {translate("inventory.csv.reconcileOverflow")}
        </p>
      )}
    </section>
  );
}

interface ReferenceChoiceRowProps {
  guide: string;
  value: string;
  /**
   * Shown as a hint only. Taking it up means picking that record in the dropdown, unless `choice`
   * already points there.
   */
  suggestion: string | undefined;
  canCreate: boolean;
  options: ReferenceOptions[string];
  choice: ReferenceChoice;
  onChoose: (choice: ReferenceChoice) => void;
}

function ReferenceChoiceRow(props: ReferenceChoiceRowProps) {
  const { guide, value, suggestion, canCreate, options, choice, onChoose } = props;
  // Pressing the button again sends "create" once more and does not undo it; the way back is
  // through the dropdown, which is dimmed but still works.
  const isNew = choice.kind === "create";
  // The empty value stands for "blank" in both directions: it is selected for each choice that is
  // not "existing", and picking it sends "blank". A record's id must therefore never be empty.
  const choices = [
    { value: "", label: translate("inventory.csv.reconcileLeaveBlank") },
    ...options.map(({ id, label }) => ({ value: id, label })),
  ];
  return (
    <li className="flex min-h-11 items-center gap-2 border-b border-line-soft py-1.5">
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium" title={value}>
          {value}
        </span>
        {suggestion && (
          <span className="block truncate text-label text-ink-3">
            {translate("inventory.csv.reconcileDidYouMean")} {suggestion}
          </span>
        )}
      </span>
      {canCreate ? (
        <Button
          variant="ghost"
          aria-pressed={isNew}
          className={classList("h-8!", isNew && "border-accent! bg-accent-soft! text-accent-ink!")}
          icon={isNew ? "check" : "plus"}
          onClick={() => onChoose({ kind: "create" })}
          guide={`${guide}.reconcile-create`}
        >
          {translate("inventory.csv.reconcileCreate")}
        </Button>
      ) : (
        <NewUnitLink called={value} onSaved={(id) => onChoose({ kind: "existing", id })} />
      )}
      <SelectDropdown
        ariaLabel={`${value} - ${translate("inventory.csv.reconcileUseExisting")}`}
        guide={`${guide}.reconcile-existing`}
        // One of the two is chosen: the other steps back.
        className={classList("w-52! flex-none", isNew && "border-line! text-ink-3!")}
        searchable={isLongList(choices)}
        options={choices}
        value={choice.kind === "existing" ? choice.id : ""}
        onChange={(id) => onChoose(id ? { kind: "existing", id } : { kind: "blank" })}
      />
    </li>
  );
}

/** A unit has a code and perhaps a size: it is made in its own dialog, over the import. */
function NewUnitLink({ called, onSaved }: { called: string; onSaved: (id: string) => void }) {
  // Only `onClose` sets this back: saving passes on the new id, which makes the row's choice
  // "existing", but does not itself close the dialog. The dialog is mounted only while open, so
  // each opening starts afresh with the name from the file. The new unit is among the row's
  // options once `references` hold it.
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <LinkButton className="text-label" onClick={() => setOpen(true)}>
        {translate("inventory.csv.reconcileNotCreatable")}
      </LinkButton>
      {isOpen && (
        <UnitDialog
          unit={null}
          called={called}
          onSaved={({ id }) => onSaved(id)}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  );
}
