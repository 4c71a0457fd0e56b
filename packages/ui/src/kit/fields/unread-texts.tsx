import { createContext, type ReactNode, useContext, useLayoutEffect, useMemo, useRef, useState } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { guardSaves, type HiddenTexts, hiddenTexts } from "./unfinished.ts";

interface UnreadText {
  text: string;
  /** What its field has for a value meanwhile: once that is another one, the text is over. */
  value: string;
}

export type UnreadTexts = ReturnType<typeof createUnreadTexts>;

/** What was typed into a draft and cannot be read, or has chosen nothing yet, by its place: "r3.costPrice". */
export function createUnreadTexts() {
  const texts = createStore<{ readonly [place: string]: UnreadText }>(() => ({}));
  /** After a row was taken out, its texts are over, and those below it may have another place. */
  const move = (placeAfter: (place: string) => string | null) => {
    const all = Object.entries(texts.getState());
    const left = all.flatMap(([place, text]) => {
      const after = placeAfter(place);
      return after === null ? [] : [[after, text] as const];
    });
    if (all.length > 0) texts.setState(Object.fromEntries(left), true);
  };
  return {
    texts,
    put: (place: string, text: string, value = "") => texts.setState({ [place]: { text, value } }),
    move,
    drop(place: string) {
      if (texts.getState()[place]) move((other) => (other === place ? null : other));
    },
  };
}

interface Draft {
  unread: UnreadTexts;
  place: string;
}

const DraftContext = createContext<Draft | null>(null);

interface KeepsUnreadProps {
  unread: UnreadTexts;
  /** Brings the field of a place onto the screen: its tab, row or column. Drawn at once, it gets the focus. */
  show: (place: string) => void;
  children: ReactNode;
}

/**
 * Around the fields of a draft of which not all are drawn: what stands in them unread outlives its field, and holds the
 * save wherever it stands. `UnreadAt` says which field has which place.
 */
export function KeepsUnread({ unread, show, children }: KeepsUnreadProps) {
  const here = useRef<HTMLSpanElement>(null);
  const latest = useRef(show);
  useLayoutEffect(() => {
    latest.current = show;
  });
  const hasTexts = useStore(unread.texts, (texts) => Object.keys(texts).length > 0);
  useLayoutEffect(() => {
    if (!hasTexts) return;
    const hidden: HiddenTexts = {
      isIn: (scope) => scope.contains(here.current),
      first: () => Object.keys(unread.texts.getState())[0],
      show: (place) => latest.current(place),
      drop: (place) => unread.drop(place),
    };
    hiddenTexts.add(hidden);
    const stopGuarding = guardSaves();
    return () => {
      hiddenTexts.delete(hidden);
      stopGuarding();
    };
  }, [hasTexts, unread]);
  const draft = useMemo(() => ({ unread, place: "" }), [unread]);
  return (
    <DraftContext value={draft}>
      {children}
      <span ref={here} hidden />
    </DraftContext>
  );
}

/** For a dialog: its fields are none of the draft from which it was opened. */
export const ApartFromDraft = ({ children }: { children: ReactNode }) => (
  <DraftContext value={null}>{children}</DraftContext>
);

/** Names the place of the field in there, inside that of a row around it: "r3" and "costPrice". */
export function UnreadAt({ place, children }: { place: string; children: ReactNode }) {
  const draft = useContext(DraftContext);
  const within = useMemo(
    () => draft && { ...draft, place: draft.place ? `${draft.place}.${place}` : place },
    [draft, place],
  );
  return <DraftContext value={within}>{children}</DraftContext>;
}

const NONE = createUnreadTexts();

/** For a section that can be closed: whether such a text stands in there, so that it stays open. */
export function useHoldsUnread(place: string): boolean {
  const { texts } = useContext(DraftContext)?.unread ?? NONE;
  return useStore(texts, (all) => all[place] !== undefined);
}

/** The text of a field as long as it has no value. Where no draft keeps it, it is the field's own. */
export function useUnreadText() {
  const [own] = useState(createUnreadTexts);
  const draft = useContext(DraftContext);
  const { unread, place } = draft?.place ? draft : { unread: own, place: "own" };
  const typed = useStore(unread.texts, (texts) => texts[place]);
  return {
    typed,
    /** Null once there is none any more. */
    keep(text: string | null, value = "") {
      if (text === null) unread.drop(place);
      else unread.put(place, text, value);
    },
  };
}
