import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { useCommandPalette, useCommandPaletteShortcut } from "./palette-store.ts";

const CommandPalette = onDemand(async () => (await import("./command-palette.tsx")).CommandPalette);

/** The search over everything, wherever its key is pressed. */
export function PaletteHost() {
  useCommandPaletteShortcut();
  return useCommandPalette(({ open }) => open) && <CommandPalette />;
}
