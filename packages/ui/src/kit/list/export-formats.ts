/*
 * Turns the list of export formats into menu entries, each of which hands its own format to the
 * caller's callback.
 */
import { translate } from "#ui/i18n/translate.ts";
import type { MenuAction, MenuEntry } from "#ui/kit/popover/menu-popover.tsx";

/**
 * Sets the order in the menu and the `ExportFormat` type; each name also completes a translation
 * key.
 */
export const EXPORT_FORMATS = ["csv", "xlsx", "pdf"] as const;
export type ExportFormat = (typeof EXPORT_FORMATS)[number];

export const exportFormatItems = (onSelect: (format: ExportFormat) => void): MenuAction[] =>
  EXPORT_FORMATS.map((format) => ({
    label: translate(`common.exportFormat.${format}`),
    onSelect: () => onSelect(format),
  }));

/** The same entries under a heading, for a larger menu. */
export const exportMenuGroup = (onSelect: (format: ExportFormat) => void): MenuEntry[] => [
  { kind: "heading", label: translate("common.export") },
  ...exportFormatItems(onSelect),
];
