import { create } from "zustand";

interface PrinterPrompt {
  open: boolean;
  settle: ((printer: string | null) => void) | null;
  /** Answers the print queue that was picked, or null. */
  ask: () => Promise<string | null>;
  answer: (printer: string | null) => void;
  /** Keeps the person's last choice from one question to the next. */
  remember: boolean;
  setRemember: (remember: boolean) => void;
}

/** The question for a printer, asked from anywhere and answered by the one picker of the page. */
export const usePrinterPromptStore = create<PrinterPrompt>((set, get) => ({
  open: false,
  settle: null,
  ask: () => {
    get().settle?.(null);
    return new Promise((settle) => set({ open: true, settle }));
  },
  answer: (printer) => {
    get().settle?.(printer);
    set({ open: false, settle: null });
  },
  remember: true,
  setRemember: (remember) => set({ remember }),
}));

export const usePrinterAsk = () => usePrinterPromptStore((prompt) => prompt.ask);
