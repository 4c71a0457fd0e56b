/*
 * Draws the cell where a shop sees or types the first number of one document's series. Drafts get
 * a dash, a state that has not arrived gets an ellipsis, and an issued series gets a lock with its
 * next number; only what remains gets an input. The typed text lives in the parent, so each edit
 * goes up through onChange with every non-digit removed.
 */
import type { NumberedDocument, SeriesState } from "#shared/rules/numbering.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { SettingsInput } from "../kit/controls.tsx";

interface NumberStartCellProps {
  doc: NumberedDocument;
  state: SeriesState | undefined;
  /**
   * Kept as text so that an empty field stays empty; the input then shows nextSeq as its
   * placeholder.
   */
  typed: string;
  onChange: (typed: string) => void;
  invalid: boolean;
  disabled: boolean;
}

/** The first number of a series, for as long as nothing was issued from it. */
export function NumberStartCell({ doc, state, typed, onChange, invalid, disabled }: NumberStartCellProps) {
  // A draft gets its number from the counter that saves it.
  if (doc === "draft") return <span className="text-ink-3">—</span>;
  if (!state) return <span className="text-ink-3">…</span>;
  if (state.issued) {
    return (
      <span
        className="flex items-center gap-1 text-ink-2"
        title={translate("settings.numbering.startLocked")}
      >
        <Icon name="lockSmall" size={14} />
        {fillPlaceholders(translate("settings.numbering.startNext"), { n: state.nextSeq })}
      </span>
    );
  }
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
