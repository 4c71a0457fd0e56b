/*
 * Gets receipt bytes to the printer a counter is set up with, over the network or through the
 * system's print queue, and turns a raw document payload into such bytes. printJob picks the route
 * from the printer entry and throws a PrintFailure when the entry lacks what that route needs,
 * before anything is sent. encodeDocumentJob hands the copies back beside the bytes, because
 * printJob takes no count and sends the bytes once.
 */
import type { PrinterEntry, ThermalWidth } from "#shared/printing/config.ts";
import { PrintDocumentPayloadSchema } from "#shared/printing/payloads.ts";
import { THERMAL_COLUMNS } from "#shared/printing/roll-text.ts";
import type { PrintQueue } from "#shell/types.ts";
import { thermalOpsToEscPos } from "./escpos/ops.ts";
import { acceptPayload, explainRefusal, messageOf, PrintFailure } from "./failure.ts";
import { printToNetwork } from "./network.ts";
import { withTemporaryFile } from "./temporary-file.ts";

export const NO_RECEIPT_PRINTER = "This counter has no receipt printer set up.";
export const NO_PRINTER_CHOSEN = "No printer has been chosen for this counter.";

/** A receipt printer on a cable: the same bytes, untouched, through the system's queue. */
export async function printToUsb(bytes: Uint8Array, deviceName: string, printQueue: PrintQueue) {
  try {
    // Awaited inside the try: returned bare, a rejected print would pass this catch by and reach
    // the caller without its PrintFailure.
    await withTemporaryFile("receipt.bin", bytes, (file) =>
      printQueue.print(file, { deviceName, copies: 1, raw: true }),
    );
  } catch (error) {
    const reason = messageOf(error);
    throw new PrintFailure(
      "os-error",
      explainRefusal(reason) ?? `The system printer "${deviceName}" rejected the job: ${reason}`,
    );
  }
}

/** Sends receipt bytes to one printer. */
export async function printJob(
  bytes: Uint8Array,
  printer: PrinterEntry | null,
  { printQueue, timeoutMs }: { printQueue: PrintQueue; timeoutMs?: number },
) {
  if (!printer) throw new PrintFailure("not-configured", NO_RECEIPT_PRINTER);
  const { connection, host, port, device } = printer;
  if (connection === "network") {
    if (!host) throw new PrintFailure("not-configured", "No printer address has been set for this counter.");
    return printToNetwork(bytes, host, port, timeoutMs);
  }
  // A connection other than "network" ends up here, and an empty device name counts as none.
  if (!device) throw new PrintFailure("not-configured", NO_PRINTER_CHOSEN);
  return printToUsb(bytes, device, printQueue);
}

export function encodeDocumentJob(payload: unknown, width: ThermalWidth) {
  const { render, copies } = acceptPayload(PrintDocumentPayloadSchema, payload, "The print job");
  // The lines were broken for a fixed number of columns, so the check comes before encoding and a
  // mismatch yields no bytes.
  if (render.columns !== THERMAL_COLUMNS[width]) {
    throw new PrintFailure(
      "width-mismatch",
      `This document was laid out for a ${render.columns}-column roll and this counter is set to ${width}. Open it again to reprint.`,
    );
  }
  return { bytes: thermalOpsToEscPos(render, width), copies };
}
