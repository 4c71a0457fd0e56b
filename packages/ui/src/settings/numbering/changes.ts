/*
 * Works out what Save has to send for numbering by comparing what was typed or chosen with what is
 * stored. Entries that change nothing are dropped, so an empty list means there is nothing to
 * write.
 */
import type { Branch } from "#shared/commerce/branches.ts";
import {
  type BranchNumberMode,
  type SeriesState,
  STARTABLE_DOCUMENTS,
  type StartableDocument,
  type StartNumberingSeries,
} from "#shared/rules/numbering.ts";
import { turned } from "#ui/kit/record/changes.ts";
import { startNumber } from "./checks.ts";

/** What was typed as the first number of a series. */
export type TypedStarts = Partial<Record<StartableDocument, string>>;
type SeriesStates = ReadonlyMap<StartableDocument, SeriesState>;
/** By branch. */
export type ChosenModes = Readonly<Record<string, BranchNumberMode>>;

export const statesByDocument = (items: readonly SeriesState[] = []): SeriesStates =>
  new Map(items.map((state) => [state.docType, state]));

/** Series that are to begin elsewhere than they would by themselves. */
export const pendingStarts = (states: SeriesStates, typed: TypedStarts): StartNumberingSeries[] =>
  STARTABLE_DOCUMENTS.flatMap((docType) => {
    const state = states.get(docType);
    const startAt = startNumber(typed[docType] ?? "");
    // With 5 as the next number, typing 5 sends nothing and typing 7 sends 7. A series that has
    // issued a number is left out whatever was typed.
    return state && !state.issued && startAt !== null && startAt !== state.nextSeq
      ? [{ docType, startAt }]
      : [];
  });

export const pendingModes = (branches: readonly Branch[], chosen: ChosenModes) =>
  branches.flatMap((branch) => {
    const { id, numberMode: saved } = branch;
    const numberMode = chosen[id];
    // A branch without a choice, or set back to its saved mode, is skipped.
    return numberMode && numberMode !== saved ? [{ id, input: turned(branch, { numberMode }) }] : [];
  });
