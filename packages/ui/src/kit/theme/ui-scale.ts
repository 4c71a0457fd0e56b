import { create } from "zustand";
import { readStored, writeStored } from "#ui/lib/stored.ts";

export const UI_SCALE_MIN = 0.75;
export const UI_SCALE_MAX = 1.5;
export const UI_SCALE_DEFAULT = 1;
export const UI_SCALE_STEP = 0.05;

const SCALE_KEY = "tobrenk.ui-scale";
const PRESETS = [0.75, 0.8, 0.9, 1, 1.1, 1.25, 1.5];
const STEPS_PER_UNIT = Math.round(1 / UI_SCALE_STEP);
/** Two scales closer than this are the same preset. */
const SAME = 0.000001;

type Direction = 1 | -1;

interface UiScaleStore {
  scale: number;
  setScale: (scale: number) => void;
  /** To the next preset. */
  step: (direction: Direction) => void;
  stepFine: (direction: Direction) => void;
  reset: () => void;
}

function withinBounds(scale: number): number {
  if (!Number.isFinite(scale)) return UI_SCALE_DEFAULT;
  return Math.min(UI_SCALE_MAX, Math.max(UI_SCALE_MIN, scale));
}

/** The narrowest window, at the usual size, that has room for every screen. */
const LEAST_WIDTH = 860;

/** Where the system enlarges everything already, the chosen size would push buttons out of the window. */
export const fittingScale = (scale: number, windowWidth: number) =>
  Math.max(UI_SCALE_MIN, Math.min(scale, windowWidth / LEAST_WIDTH));

/** What the page is drawn at: less than was chosen, where the window has no room for that. */
export function scaleInForce(): number {
  const scale = Number(getComputedStyle(document.documentElement).getPropertyValue("--ui-scale"));
  return scale > 0 ? scale : 1;
}

export function readUiScale(stored: string | null): number {
  return stored?.trim() ? withinBounds(Number(stored)) : UI_SCALE_DEFAULT;
}

/** The size of the whole interface, kept on this computer. */
export const useUiScaleStore = create<UiScaleStore>((set, get) => ({
  scale: readUiScale(readStored(SCALE_KEY)),
  setScale: (wanted) => {
    const scale = withinBounds(Math.round(wanted * STEPS_PER_UNIT) / STEPS_PER_UNIT);
    writeStored(SCALE_KEY, String(scale));
    set({ scale });
  },
  step: (direction) => {
    const { scale, setScale } = get();
    setScale(
      direction === 1
        ? (PRESETS.find((preset) => preset > scale + SAME) ?? UI_SCALE_MAX)
        : (PRESETS.findLast((preset) => preset < scale - SAME) ?? UI_SCALE_MIN),
    );
  },
  stepFine: (direction) => get().setScale(get().scale + direction * UI_SCALE_STEP),
  reset: () => get().setScale(UI_SCALE_DEFAULT),
}));

/** As shown to people: 110 for 1.1. */
export function uiScalePercent(scale: number): number {
  return Math.round(scale * 100);
}
