/** One key with the modifiers that must be held; any other modifier makes it miss. */
export interface KeyBinding {
  /** As the platform reports it: one character, or a name such as "Tab". */
  key: string;
  /** Command on a Mac, Ctrl elsewhere. */
  mod?: true;
  /** The Control key everywhere. */
  ctrl?: true;
  shift?: true;
  alt?: true;
}

export interface ShortcutEntry {
  mac: readonly KeyBinding[];
  other: readonly KeyBinding[];
  /** Whether it also works while someone types in a field. */
  inFields: boolean;
}

const everywhere = (...bindings: KeyBinding[]): ShortcutEntry => ({
  mac: bindings,
  other: bindings,
  inFields: true,
});

export const shortcutTable = {
  save: everywhere({ key: "s", mod: true }),
  saveDraft: everywhere({ key: "s", mod: true, shift: true }),
  complete: everywhere({ key: "s", mod: true }),
  completePrint: everywhere({ key: "p", mod: true }),
  find: everywhere({ key: "f", mod: true }),
  create: everywhere({ key: "n", mod: true }),
  palette: everywhere({ key: "k", mod: true }),
  newBill: everywhere({ key: "b", mod: true }),
  ledgers: everywhere({ key: "l", mod: true }),
  back: { mac: [{ key: "[", mod: true }], other: [{ key: "ArrowLeft", alt: true }], inFields: false },
  forward: { mac: [{ key: "]", mod: true }], other: [{ key: "ArrowRight", alt: true }], inFields: false },
  nextTab: everywhere({ key: "Tab", ctrl: true }),
  prevTab: everywhere({ key: "Tab", ctrl: true, shift: true }),
  closeTab: everywhere({ key: "w", mod: true }),
  close: everywhere({ key: "Escape" }),
  pinSignIn: everywhere({ key: "F2" }),
  voucherContra: everywhere({ key: "F4" }),
  voucherPayment: everywhere({ key: "F5" }),
  voucherReceipt: everywhere({ key: "F6" }),
  voucherJournal: everywhere({ key: "F7" }),
} satisfies Record<string, ShortcutEntry>;

export type ShortcutId = keyof typeof shortcutTable;
