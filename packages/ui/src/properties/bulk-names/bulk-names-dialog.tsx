/*
 * Turns typed or pasted text into new entries, with a preview of what will happen to the names. At
 * every render the text is classified against the existing entries, and the ticks decide which
 * near matches join the new names. Saving creates these one after another; names that fail go back
 * into the text field for another try, or into a toast when the dialog was closed meanwhile. The
 * caller supplies the create function and the existing list.
 */
import { type ReactNode, useRef, useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import {
  type BulkNameFailure,
  type BulkNameRow,
  classifyBulkNames,
  createEachName,
  type ExistingName,
  namesToCreate,
} from "./classify.ts";

const BULK_NAMES_MIN_HEIGHT = 96;

interface BulkNamesDialogProps {
  title: string;
  label: string;
  placeholder: string;
  existing: readonly ExistingName[];
  /** How many letters one may have. */
  longest: number;
  /**
   * A rejected promise marks the name as failed; the resolved value is not used.
   */
  create: (name: string) => Promise<unknown>;
  onClose: () => void;
  /** "inventory.tags": the ids of the controls begin with it. */
  guide: string;
  /** What holds for all of the new names. */
  children?: ReactNode;
}

/** Creates many entries from a typed or pasted list of names. Draw it while it is open. */
export function BulkNamesDialog(props: BulkNamesDialogProps) {
  const { title, label, placeholder, existing, longest, create, onClose, guide, children } = props;
  const toast = useToast();
  const [text, setText] = useState("");
  // Holds names as typed, not in normalized form, so correcting a letter in the text leaves that
  // name unticked.
  const [ticked, setTicked] = useState<ReadonlySet<string>>(new Set());
  const [failures, setFailures] = useState<readonly BulkNameFailure[]>([]);
  const [isSaving, setSaving] = useState(false);
  // A ref, because save() goes on after its await with the values of an old render; a state
  // variable would still read false there.
  const isClosed = useRef(false);
  const rows = classifyBulkNames(text, existing);
  const names = namesToCreate(rows, ticked);
  // Looks at names about to be created, so a long name that exists already or is an unticked near
  // match does not block saving.
  const long = names.find((name) => name.length > longest);

  const close = () => {
    isClosed.current = true;
    onClose();
  };

  async function save() {
    setSaving(true);
    const failed = await createEachName(names, create);
    setSaving(false);
    // With 5 names and 2 failures this is 3; at 0 there is no success toast.
    const created = names.length - failed.length;
    if (created > 0) {
      const message = translate("inventory.properties.bulk.created", { n: created });
      toast({ tone: "success", message });
    }
    // After closing there is no dialog left to show the failures in, so a toast names them, and
    // onClose is not called a second time.
    if (isClosed.current) {
      if (failed.length > 0) toast({ tone: "error", message: failedLater(failed) });
      return;
    }
    if (failed.length === 0) return onClose();
    setFailures(failed);
    // Of Salt, Dal and Tea with Dal refused, just Dal stays in the field, so saving again does not
    // repeat the others. The field is read-only during saving, hence no typing is overwritten.
    setText(failed.map(({ name }) => name).join("\n"));
    setTicked(new Set());
  }

  const tick = (name: string) => {
    const next = new Set(ticked);
    // delete() tells whether the name was there, which makes this a toggle. It works on a copy, as
    // React may skip the render when state keeps the same Set.
    if (!next.delete(name)) next.add(name);
    setTicked(next);
  };

  return (
    <FormDialog
      title={title}
      onClose={close}
      onSave={() => void save()}
      canSave={names.length > 0 && !long}
      saving={isSaving}
      saveLabel={`${translate("common.save")} ${names.length || ""}`}
      saveGuide={`${guide}.bulk-save-btn`}
    >
      <FormField label={label} required hint={translate("inventory.properties.bulk.hint")}>
        {(field) => (
          <TextArea
            {...field}
            minHeight={BULK_NAMES_MIN_HEIGHT}
            placeholder={placeholder}
            readOnly={isSaving}
            value={text}
            onChange={({ target }) => setText(target.value)}
            guide={`${guide}.bulk-names-input`}
          />
        )}
      </FormField>
      {rows.length > 0 && (
        <div className="flex flex-col gap-2" {...guideId(`${guide}.bulk-preview`)}>
          <Preview rows={rows} count={names.length} ticked={ticked} onTick={tick} />
        </div>
      )}
      {long && (
        <Note tone="warning">
          {translate("inventory.properties.bulk.tooLong", { n: longest, name: long })}
        </Note>
      )}
      {failures[0] && (
        <Note tone="danger">
          {translate("inventory.properties.bulk.someFailed", { n: failures.length })}{" "}
          {errorText(failures[0].error)}
        </Note>
      )}
      {children}
    </FormDialog>
  );
}

/** For names that failed after the dialog was closed. */
const failedLater = (failures: readonly BulkNameFailure[]) =>
  translate("inventory.properties.bulk.failedLater", {
    n: failures.length,
    names: failures.map(({ name }) => name).join(", "),
  });

const counted = (text: "willCreate" | "alreadyExists" | "duplicated", n: number) =>
  translate(`inventory.properties.bulk.${text}`, { n });

interface PreviewProps {
  rows: readonly BulkNameRow[];
  count: number;
  ticked: ReadonlySet<string>;
  onTick: (name: string) => void;
}

function Preview({ rows, count, ticked, onTick }: PreviewProps) {
  const having = (status: BulkNameRow["status"]) => rows.filter((row) => row.status === status).length;
  const [exists, typedTwice] = [having("exists"), having("duplicate")];
  const skipped = rows.filter(({ status }) => status === "exists" || status === "duplicate");
  // Zero counts leave false in the list, which filter(Boolean) removes before joining; the first
  // part shows even at 0.
  const summary = [
    counted("willCreate", count),
    exists > 0 && counted("alreadyExists", exists),
    typedTwice > 0 && counted("duplicated", typedTwice),
  ];
  // A name works as key: a repeated one is classed as duplicate, so near rows do not share a name.
  return (
    <>
      <p role="status" className="font-medium">
        {summary.filter(Boolean).join(" · ")}
      </p>
      {rows.map(
        (row) =>
          row.status === "near" && (
            <CheckboxInput
              key={row.name}
              className="w-full items-start! rounded-(--radius) bg-warning-soft px-3 py-2 text-warning-ink"
              label={translate("inventory.properties.bulk.nearMatch", {
                name: row.name,
                existing: row.match.label,
              })}
              checked={ticked.has(row.name)}
              onChange={() => onTick(row.name)}
            />
          ),
      )}
      {skipped.length > 0 && (
        <p className="text-label text-ink-3">
          {translate("inventory.properties.bulk.skipped")}: {skipped.map(({ name }) => name).join(", ")}
        </p>
      )}
    </>
  );
}
