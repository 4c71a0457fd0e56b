import { createStore } from "zustand/vanilla";

export type SaveWay = "save" | "print" | "draft";

/** A save key that waits for the goods that were entered before it. */
interface AskedSave {
  way: SaveWay;
  /** As many had failed by then. */
  failed: number;
  /** The document that it saves; null for the next one, which has no place yet. */
  place: object | null;
}

/** What is entered up to one save key. */
interface Turn {
  /** How many goods are on their way to the list. */
  open: number;
  /** How many did not get there. */
  failed: number;
  asked: AskedSave | null;
}

interface LookupsState {
  /** How many turns are over. */
  past: number;
  /** Goods of the first come onto the list; those of the others wait for the saves before them. */
  turns: readonly Turn[];
  /** The document that was saved last, or could not be. */
  savedAt: object | null;
  /** The code that was scanned last, where no item has it. */
  unknownCode: string | null;
}

const NEW_TURN: Turn = { open: 0, failed: 0, asked: null };

// A store of its own, so that a scan does not draw the whole screen twice more.
export const newLookups = () =>
  createStore<LookupsState>(() => ({ past: 0, turns: [NEW_TURN], savedAt: null, unknownCode: null }));

export type Lookups = ReturnType<typeof newLookups>;

const firstTurn = ({ turns }: LookupsState) => turns[0] ?? NEW_TURN;

/** Goods are on their way to the list. */
export const isFilling = (state: LookupsState) => firstTurn(state).open > 0;

/** A save was asked for, and all its goods are on the list. */
export const isAskedSaveReady = (state: LookupsState) => {
  const { asked, open } = firstTurn(state);
  return asked !== null && open === 0;
};

/** To which turn belongs what is typed now: what comes behind a save key is the next one's. */
export const turnNow = ({ past, turns }: LookupsState) => past + turns.length - (turns.at(-1)?.asked ? 0 : 1);

/** What is entered now comes behind a save key that still waits for its goods. */
export const isBehindSave = (state: LookupsState) => turnNow(state) > state.past;

const changeTurn = (lookups: Lookups, number: number, change: (turn: Turn) => Partial<Turn>) =>
  lookups.setState(({ past, turns }) => ({
    turns: turns.map((turn, place) => (past + place === number ? { ...turn, ...change(turn) } : turn)),
  }));

const begun = (lookups: Lookups, number: number) =>
  new Promise<void>((goOn) => {
    const stop = lookups.subscribe(({ past }) => {
      if (past < number) return;
      stop();
      goOn();
    });
  });

/** Counts goods until `arrive` has put them on the list, or could not. What comes behind a save key waits for that save. */
export async function onTheWay(lookups: Lookups, arrive: () => Promise<boolean>): Promise<boolean> {
  if (lookups.getState().turns.at(-1)?.asked)
    lookups.setState(({ turns }) => ({ turns: [...turns, NEW_TURN] }));
  const { past, turns } = lookups.getState();
  const number = past + turns.length - 1;
  changeTurn(lookups, number, ({ open }) => ({ open: open + 1 }));
  let isThere = false;
  try {
    if (number > past) await begun(lookups, number);
    isThere = await arrive();
    return isThere;
  } finally {
    if (isThere && lookups.getState().unknownCode) lookups.setState({ unknownCode: null });
    const missing = isThere ? 0 : 1;
    changeTurn(lookups, number, ({ open, failed }) => ({ open: open - 1, failed: failed + missing }));
  }
}

/** Answers whether the save waits for goods that are on their way to this document, or to the next one. */
export function askSave(lookups: Lookups, way: SaveWay, place: object | null): boolean {
  const { past, turns } = lookups.getState();
  const { open, failed, asked } = turns.at(-1) ?? NEW_TURN;
  if (open === 0) return false;
  const first = { failed, place: turns.length > 1 ? null : place };
  changeTurn(lookups, past + turns.length - 1, () => ({ asked: { ...first, ...asked, way } }));
  return true;
}

/** Ends the turn of a save that is ready. Answers how to save; null when this is not to be saved. */
export function takeAskedSave(lookups: Lookups, place: object): SaveWay | null {
  const state = lookups.getState();
  const { asked, failed } = firstTurn(state);
  if (!asked || !isAskedSaveReady(state)) return null;
  const later = state.turns.slice(1);
  lookups.setState({ past: state.past + 1, turns: later.length ? later : [NEW_TURN], savedAt: place });
  // Where the document before could not be saved, the next one's goods have no place of their own.
  const isHere = asked.place ? asked.place === place : state.savedAt !== place;
  // Goods that could not be looked up would leave the shop unpaid, or stay out of its books.
  return isHere && failed === asked.failed ? asked.way : null;
}

/** Nobody is there any more to save: what waits goes onto the list. */
export const forgetAskedSaves = (lookups: Lookups) =>
  lookups.setState(({ past, turns }) => ({
    past: past + turns.length - 1,
    turns: turns.slice(-1).map((turn) => ({ ...turn, asked: null })),
  }));
