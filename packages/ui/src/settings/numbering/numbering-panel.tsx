/*
 * Puts together the page on which a shop sets number formats, first numbers and each branch's
 * numbering mode. Format edits live in the settings draft, while typed starts and chosen modes are
 * held in local state because other requests save them. On each render the three are combined into
 * rows with their errors, and one save bar covers them all. Saving first asks for confirmation,
 * then passes the pending changes to useSaveNumbering; discarding has to clear the draft and the
 * local state alike.
 */
import { useState } from "react";
import type { Branch } from "#shared/commerce/branches.ts";
import { widestNumbersOverLimit } from "#shared/rules/number-limits.ts";
import { numberShowsYear, previewDocumentNumber } from "#shared/rules/number-preview.ts";
import {
  type DocumentNumberFormat,
  NUMBER_SEPARATORS,
  NUMBERED_DOCUMENTS,
  NUMBERING_RESETS,
  type NumberedDocument,
  type NumberingSettings,
} from "#shared/rules/numbering.ts";
import { newTwinNumbers } from "#shared/rules/twin-numbers.ts";
import { useEffectiveBranchId, useWritesToAnotherBranch } from "#ui/data/branch-view.ts";
import { translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { longestCode } from "../devices/queries.ts";
import { choiceOf, fieldOf, type SettingsDraft, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar } from "../kit/panel.tsx";
import { SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { SettingsTable, TablePart } from "../kit/table-part.tsx";
import type { SettingsPanelProps } from "../panels.ts";
import {
  type ChosenModes,
  pendingModes,
  pendingStarts,
  statesByDocument,
  type TypedStarts,
} from "./changes.ts";
import { checkNumberFormat, checkSeriesStart, startNumber } from "./checks.ts";
import { CounterModePicker } from "./counter-mode-picker.tsx";
import { useInvoiceNumbering } from "./invoice-numbering.ts";
import { InvoiceSeriesSection } from "./invoice-series-section.tsx";
import { NumberAnatomy } from "./number-anatomy.tsx";
import { NumberFormatRow } from "./number-format-row.tsx";
import { useNumberingSeries } from "./queries.ts";
import { useSaveNumbering } from "./save-numbering.ts";

/**
 * Each key completes a settings.numbering.col translation, and their order is the order of the
 * table's headings.
 */
const COLUMNS = ["document", "prefix", "start", "digits", "suffix", "example"] as const;

/** The branch whose series are shown: the only one, or the one that is looked at. */
function useShownBranch(branches: readonly Branch[]): Branch | null {
  const inView = useEffectiveBranchId();
  const active = branches.filter((branch) => branch.isActive);
  // A single active branch wins whatever is in view. With several, the one in view must itself be
  // active; otherwise the result is null and the page shows no series.
  return (active.length === 1 ? active[0] : active.find((branch) => branch.id === inView)) ?? null;
}

/** A restart each January always prints the year: without it, numbers would repeat within a financial year. */
const withYearWhereNeeded = (numbering: NumberingSettings): NumberingSettings => ({
  ...numbering,
  showYear: numbering.showYear || numbering.reset === "calendarYear",
});

/** How every document of the shop is numbered. */
export function NumberingSettingsPage({ settings: { numbering: saved }, canEdit }: SettingsPanelProps) {
  const numbering = useSettingsDraft("numbering", saved, withYearWhereNeeded);
  const { draft } = numbering;
  const now = useInvoiceNumbering();
  const { branches } = now;
  const branch = useShownBranch(branches);
  const series = useNumberingSeries();
  // Without a branch the fetched items are ignored and no document has a state, so the start cells
  // show their waiting sign and no start is checked.
  const states = statesByDocument(branch ? series.data?.items : []);
  const startsElsewhere = useWritesToAnotherBranch();
  const mayChangeModes = usePermission("branches.manage");

  // Holds the raw text by document, and the modes below are held by branch id. Every edit replaces
  // the whole object, never a key in place; the check after a save relies on that.
  const [starts, setStarts] = useState<TypedStarts>({});
  const [modes, setModes] = useState<ChosenModes>({});
  const forget = () => {
    setStarts({});
    setModes({});
  };
  // Worked out anew on each render from what the server reported and what was entered, so these
  // lists hold just what still has to be sent.
  const changes = { starts: pendingStarts(states, starts), modes: pendingModes(branches, modes) };
  const hasOwnChanges = changes.starts.length > 0 || changes.modes.length > 0;
  const [saving, save] = useSaveNumbering(numbering, changes, () => {
    // What was typed while the save was on its way is still to be saved.
    setStarts((now) => (now === starts ? {} : now));
    setModes((now) => (now === modes ? {} : now));
  });

  // One length, that of the longest counter code, serves for every branch, so the width check
  // reckons with the widest case and not with the counter at hand.
  const counterCodeLength = longestCode(now.counterCodes);
  const ownSeries = now.series.filter(({ retired }) => !retired);
  // A mode chosen but not yet saved replaces the stored one here, so the length checks and the
  // preview judge the numbering as it would be after the save. Only prefixes of series that are
  // not retired count.
  const active = branches
    .filter((candidate) => candidate.isActive)
    .map((candidate) => ({
      ...candidate,
      numberMode: modes[candidate.id] ?? candidate.numberMode,
      counterCodeLength,
      invoiceSeriesPrefixes: ownSeries
        .filter(({ branchId }) => branchId === candidate.id)
        .map(({ prefix }) => prefix),
    }));
  // Looks at the invoice prefix alone, so a clash is reported in the invoice row and nowhere else.
  // Its result also fills the {start} placeholder of that message.
  const twins = newTwinNumbers(now, { prefix: draft.formats.invoice.prefix });
  // Computed once for all active branches and shared by the rows, as each row's format check needs
  // the same result.
  const overLimit = widestNumbersOverLimit(draft, active);
  // A draft has neither state nor start, so only its format can be wrong. For the others a start
  // is checked only while nothing was issued, since a locked series offers no field in which to
  // correct it. The format's own error comes before the prefix clash, so a row shows one message
  // at a time.
  const rows = NUMBERED_DOCUMENTS.map((doc) => {
    const state = doc === "draft" ? undefined : states.get(doc);
    const start = doc === "draft" ? "" : (starts[doc] ?? "");
    return {
      doc,
      state,
      start,
      formatError:
        checkNumberFormat(draft, doc, active, overLimit) ??
        (doc === "invoice" && twins ? translate("settings.numbering.prefixTwin", { start: twins }) : null),
      startError:
        state && !state.issued ? checkSeriesStart(draft, state.docType, start, state.minStart) : null,
    };
  });
  // One wrong row blocks the whole save, even if the pending change is in another row.
  const isValid = rows.every(({ formatError, startError }) => !formatError && !startError);

  // Merges a partial change into one document and copies the rest. Setting sequencePadding to 7
  // for the invoice keeps its prefix, and the formats of the other documents stay as they were.
  const setFormat = (doc: NumberedDocument) => (changed: Partial<DocumentNumberFormat>) =>
    numbering.set("formats", { ...draft.formats, [doc]: { ...draft.formats[doc], ...changed } });

  // The warning about the hidden year appears only if this save is what hides it: the stored
  // settings print the year, and the draft restarts each financial year without it. The run
  // receives `save` from the render in which the question was asked, so it sends the changes that
  // were pending then.
  const askSave = () =>
    askDeed({
      title: translate("settings.numbering.confirmTitle"),
      text: (
        <>
          <p>{translate("settings.numbering.confirmBody")}</p>
          {changes.starts.length > 0 && <p>{translate("settings.numbering.confirmStarts")}</p>}
          {draft.reset === "financialYear" && !draft.showYear && saved.showYear && (
            <p className="text-warning-ink">{translate("settings.numbering.confirmYearHidden")}</p>
          )}
        </>
      ),
      confirmLabel: translate("settings.numbering.confirm"),
      tone: "primary",
      run: save,
      moves: "nothing",
      guide: "settings.numbering.confirm-btn",
    });

  // The draft's bar props are spread first so that the later ones win: a typed start alone makes
  // the bar dirty, and it stays busy until starts and modes are through too. The anatomy counts
  // from the typed invoice start, then from the next number of the series, then from 1.
  return (
    <>
      <SettingsSaveBar
        title={translate("settings.nav.numbering")}
        canEdit={canEdit}
        {...numbering.bar}
        dirty={numbering.dirty || hasOwnChanges}
        isValid={isValid}
        saving={numbering.bar.saving || saving}
        onSave={() => void askSave()}
        onDiscard={() => {
          // The draft's own discard does not reach the typed starts and chosen modes, so they are
          // forgotten separately.
          numbering.discard();
          forget();
        }}
      />
      <SettingsContent canEdit={canEdit}>
        <NumberAnatomy
          settings={draft}
          seq={startNumber(starts.invoice ?? "") ?? states.get("invoice")?.nextSeq ?? 1}
          branch={active.find(({ id }) => id === branch?.id) ?? null}
        />
        <FormatSection numbering={numbering} />
        <TablePart
          title={translate("settings.numbering.documents")}
          intro={
            branch
              ? translate("settings.numbering.documentsIntroAt", { branch: branch.name })
              : translate("settings.numbering.documentsIntro")
          }
        >
          <SettingsTable
            columns={COLUMNS.map((column) => translate(`settings.numbering.col.${column}`))}
            guide="settings.numbering.documents-table"
          >
            {rows.map((row) => (
              <NumberFormatRow
                key={row.doc}
                {...row}
                settings={draft}
                branchCode={branch?.invoiceCode ?? null}
                startsElsewhere={startsElsewhere}
                onFormatChange={setFormat(row.doc)}
                onStartChange={(typed) => setStarts({ ...starts, [row.doc]: typed })}
              />
            ))}
          </SettingsTable>
        </TablePart>
        <CounterModePicker
          settings={draft}
          branches={branches}
          chosen={modes}
          canEdit={canEdit && mayChangeModes}
          onChange={(branchId, mode) => setModes({ ...modes, [branchId]: mode })}
        />
        <InvoiceSeriesSection numbering={saved} />
      </SettingsContent>
    </>
  );
}

/**
 * Gives the ending of a translation key for each separator value: "/" leads to
 * settings.numbering.sep.slash.
 */
const SEPARATOR_TEXTS = { "-": "dash", "/": "slash", none: "none" } as const;

/** What holds for the numbers of every document. */
const FormatSection = ({ numbering }: { numbering: SettingsDraft<NumberingSettings, "numbering"> }) => (
  <SettingsSection title="settings.numbering.format">
    <SettingsPillRow
      {...fieldOf(numbering, "separator")}
      options={NUMBER_SEPARATORS.map((value) => ({
        value,
        label: translate(`settings.numbering.sep.${SEPARATOR_TEXTS[value]}`, {
          example: previewDocumentNumber({ ...numbering.draft, separator: value }, "invoice", { seq: 1 }),
        }),
      }))}
    />
    <SettingsPillRow {...choiceOf(numbering, "reset", NUMBERING_RESETS, "resets.")} />
    <SettingsToggleRow
      label="settings.numbering.showYear"
      checked={numberShowsYear(numbering.draft)}
      onChange={(on) => numbering.set("showYear", on)}
      disabled={numbering.draft.reset !== "financialYear"}
      guide="settings.numbering.show-year"
    />
  </SettingsSection>
);
