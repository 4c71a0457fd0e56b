import { create } from "zustand";
import { readStored, writeStored } from "#ui/lib/stored.ts";
import { closeWithPerson } from "#ui/session/left-screen.ts";

/** What else can be done where there is no printer. Each closes the question. */
export interface WaysOut {
  addPrinter: () => void;
  savePdf?: (() => void) | undefined;
}

interface PrinterPrompt {
  open: boolean;
  settle: ((printer: string | null) => void) | null;
  waysOut: WaysOut | null;
  /** Answers the print queue that was picked, or null. `proposes`: to remember it, unless the person did not want that. */
  ask: (waysOut?: WaysOut, proposes?: boolean) => Promise<string | null>;
  answer: (printer: string | null) => void;
  remember: boolean;
  /** The person's last choice, from one question that proposes it to the next. */
  remembers: boolean;
  setRemember: (remember: boolean) => void;
}

/** The question for a printer, asked from anywhere and answered by the one picker of the page. */
export const usePrinterPromptStore = create<PrinterPrompt>((set, get) => ({
  open: false,
  settle: null,
  waysOut: null,
  ask: (waysOut, proposes = true) => {
    get().settle?.(null);
    const remember = proposes && get().remembers;
    return new Promise((settle) => set({ open: true, settle, waysOut: waysOut ?? null, remember }));
  },
  answer: (printer) => {
    get().settle?.(printer);
    set({ open: false, settle: null, waysOut: null });
  },
  remember: true,
  remembers: true,
  setRemember: (remember) => set({ remember, remembers: remember }),
}));
closeWithPerson(() => usePrinterPromptStore.getState().answer(null));

/** Waits for the answer to the question that is open. */
export function questionAnswered(): Promise<void> {
  return new Promise((resolve) => {
    const stop = usePrinterPromptStore.subscribe(({ open }) => {
      if (open) return;
      stop();
      resolve();
    });
  });
}

const WITHOUT_PRINTER = "printing.without-printer";

/** The counter sells on without paper, as long as its computer has no printer. */
export const goesWithoutPrinter = () => readStored(WITHOUT_PRINTER) === "yes";
export const setWithoutPrinter = (isWithout: boolean) =>
  writeStored(WITHOUT_PRINTER, isWithout ? "yes" : "no");
