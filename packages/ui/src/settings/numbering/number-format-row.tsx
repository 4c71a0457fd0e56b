/*
 * Draws the table row in which one kind of document gets its prefix, first number, digits and
 * suffix, with a live preview at the end. Nothing is stored here: edits go up through the
 * callbacks and come back as props, so the preview follows what is typed. The start cell changes
 * with the state of the series, from a waiting sign through an input to a locked number once
 * something was issued. An error takes a second row that spans the six columns.
 */
import { previewDocumentNumber } from "#shared/rules/number-preview.ts";
import {
  type DocumentNumberFormat,
  type NumberedDocument,
  type NumberingSettings,
  PREFIX_MAX_LENGTH,
  SEQUENCE_PADDING_MAX,
  SEQUENCE_PADDING_MIN,
  SEQUENCE_PADDING_NONE,
  type SeriesState,
  SUFFIX_MAX_LENGTH,
} from "#shared/rules/numbering.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { SettingsInput, SettingsSelectRow } from "../kit/controls.tsx";
import { SettingsError } from "../kit/notice.tsx";
import { startNumber } from "./checks.ts";

/**
 * The choice without padding comes first, then each width from the minimum to the maximum. The + 1
 * keeps the maximum in: a range of 3 to 6 needs four entries.
 */
const SEQUENCE_PADDING_CHOICES = [
  SEQUENCE_PADDING_NONE,
  ...Array.from(
    { length: SEQUENCE_PADDING_MAX - SEQUENCE_PADDING_MIN + 1 },
    (_, more) => SEQUENCE_PADDING_MIN + more,
  ),
];

interface NumberFormatRowProps {
  doc: NumberedDocument;
  settings: NumberingSettings;
  onFormatChange: (changes: Partial<DocumentNumberFormat>) => void;
  /** None while no one branch is looked at. */
  state: SeriesState | undefined;
  /**
   * The text as typed, kept as a string so that an empty field can be told from a number.
   */
  start: string;
  onStartChange: (typed: string) => void;
  /** Writes would go to another branch than the one that is shown. */
  startsElsewhere: boolean;
  branchCode: string | null;
  formatError: string | null;
  startError: string | null;
}

/** How one kind of document is numbered, and what that prints. */
export function NumberFormatRow(props: NumberFormatRowProps) {
  // The two remaining props are passed on to the start cell unopened.
  const { doc, settings, onFormatChange, state, start, branchCode, formatError, startError } = props;
  const { prefix, suffix, sequencePadding } = settings.formats[doc];
  const name = translate(`settings.numbering.doc.${doc}`);
  // The inputs have no visible label of their own, so each is named by its document and its
  // column.
  const nameOf = (column: "prefix" | "digits" | "suffix") =>
    `${name}: ${translate(`settings.numbering.col.${column}`)}`;
  // One message at a time, the format's first; a start error waits until the format is in order.
  // The fields are still marked separately.
  const error = formatError ?? startError;
  // The preview counts from the typed start if it is usable, else from the next number of the
  // series, else from 1 while the state is unknown. With nothing typed and nextSeq 42 it shows
  // number 42.
  const seq = startNumber(start) ?? state?.nextSeq ?? 1;

  return (
    <>
      <TableRow>
        <TableCell className="font-medium">{name}</TableCell>
        <TableCell>
          <SettingsInput
            value={prefix}
            onChange={(typed) => onFormatChange({ prefix: typed.toUpperCase().slice(0, PREFIX_MAX_LENGTH) })}
            placeholder={doc === "invoice" ? translate("settings.numbering.noAffix") : undefined}
            ariaLabel={nameOf("prefix")}
            invalid={formatError !== null}
            width="narrow"
            mono
            guide="settings.numbering.prefix"
          />
        </TableCell>
        <TableCell>
          <NumberStartCell
            doc={doc}
            state={state}
            typed={start}
            invalid={startError !== null}
            onChange={props.onStartChange}
            disabled={props.startsElsewhere}
          />
        </TableCell>
        <TableCell>
          {doc === "draft" ? (
            <span className="text-ink-3">{translate("settings.numbering.digitsOfInvoices")}</span>
          ) : (
            <SettingsSelectRow
              size="small"
              ariaLabel={nameOf("digits")}
              value={String(sequencePadding)}
              options={SEQUENCE_PADDING_CHOICES.map((digits) => ({
                value: String(digits),
                label: digitsLabel(digits),
              }))}
              onChange={(digits) => onFormatChange({ sequencePadding: Number(digits) })}
              guide="settings.numbering.digits"
            />
          )}
        </TableCell>
        <TableCell>
          <SettingsInput
            value={suffix}
            onChange={(typed) => onFormatChange({ suffix: typed.toUpperCase().slice(0, SUFFIX_MAX_LENGTH) })}
            placeholder={translate("settings.numbering.noAffix")}
            ariaLabel={nameOf("suffix")}
            invalid={formatError !== null && suffix !== ""}
            width="narrow"
            mono
            guide="settings.numbering.suffix"
          />
        </TableCell>
        <TableCell className="input-mono font-medium">
          {previewDocumentNumber(settings, doc, { seq, branchCode })}
        </TableCell>
      </TableRow>
      {error && (
        <TableRow>
          <TableCell colSpan={6} className="whitespace-normal">
            <SettingsError>{error}</SettingsError>
          </TableCell>
        </TableRow>
      )}
    </>
  );
}

/**
 * No padding gets words of its own, since a count of digits would say nothing there.
 */
const digitsLabel = (digits: number) =>
  digits === SEQUENCE_PADDING_NONE
    ? translate("settings.numbering.noZeros")
    : translate("settings.numbering.digits", { n: digits });

interface NumberStartCellProps {
  doc: NumberedDocument;
  state: SeriesState | undefined;
  typed: string;
  /**
   * Receives digits alone, as other characters are stripped before it is called: "12a" arrives as
   * "12".
   */
  onChange: (typed: string) => void;
  invalid: boolean;
  disabled: boolean;
}

/** The first number of a series, for as long as nothing was issued from it. */
function NumberStartCell({ doc, state, typed, onChange, invalid, disabled }: NumberStartCellProps) {
  // A draft gets its number from the counter that saves it.
  if (doc === "draft") return <span className="text-ink-3">—</span>;
  // Missing while the series isn't known, so neither an input nor a lock can be shown yet.
  if (!state) return <span className="text-ink-3">…</span>;
  // Once a number was issued the start is fixed, and the cell shows the next number behind a lock
  // instead of an input.
  if (state.issued) {
    return (
      <span
        className="flex items-center gap-1 text-ink-2"
        title={translate("settings.numbering.startLocked")}
      >
        <Icon name="lockSmall" size={14} />
        {translate("settings.numbering.startNext", { n: state.nextSeq })}
      </span>
    );
  }
  // The title sits on the wrapping span, so the reason for the disabled input can still be read by
  // hovering.
  const elsewhere = disabled ? translate("settings.numbering.startElsewhere") : undefined;
  return (
    <span title={elsewhere}>
      <SettingsInput
        value={typed}
        onChange={(text) => onChange(text.replace(/\D/g, ""))}
        placeholder={String(state.nextSeq)}
        inputMode="numeric"
        ariaLabel={`${translate(`settings.numbering.doc.${doc}`)}: ${translate("settings.numbering.col.start")}`}
        invalid={invalid}
        disabled={disabled}
        width="narrow"
        mono
        guide="settings.numbering.start"
      />
    </span>
  );
}
