import { ApiError, errorText } from "#ui/api/errors.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";

export class NoLocalTemplateError extends Error {
  override readonly name = "NoLocalTemplateError";

  constructor(message = "This counter has not received the shop’s print layouts yet.") {
    super(message);
  }
}

export class NotOnDeviceError extends Error {
  override readonly name = "NotOnDeviceError";

  constructor(message = "This document is not on this counter. Print it once you are back online.") {
    super(message);
  }
}

export class FramePrintError extends Error {}

/** A print failure as the main process reports it. */
export const printFailure = (message: string) => new Error(`os-error|${message}`);

const KIND_TEXTS: ReadonlyMap<string, TextKey> = new Map([
  ["not-configured", "settings.printer.errNotConfigured"],
  ["unreachable", "settings.printer.errUnreachable"],
  ["refused", "settings.printer.errRefused"],
  ["timeout", "settings.printer.errTimeout"],
]);

/** It may have taken the job all the same: some keep the connection open behind it. */
export const isPrinterSilent = (error: unknown) =>
  error instanceof Error && error.message.startsWith("timeout|");

const OWN_FAILURES = [NoLocalTemplateError, NotOnDeviceError, FramePrintError];

/** Why a document could not be made ready for printing. */
export function renderErrorText(error: unknown, fallbackKey?: TextKey): string {
  const isOwn = error instanceof Error && OWN_FAILURES.some((kind) => error instanceof kind);
  return isOwn ? error.message : errorText(error, fallbackKey);
}

/** The main process writes the kind of its failure, a bar and the details; anything else failed elsewhere. */
export function printerErrorText(error: unknown): string {
  const message = error instanceof Error ? error.message : String(error);
  const bar = message.indexOf("|");
  if (bar < 0 || error instanceof ApiError) return renderErrorText(error);
  const text = KIND_TEXTS.get(message.slice(0, bar));
  if (text) return translate(text);
  return message.slice(bar + 1) || translate("settings.printer.errUnknown");
}
