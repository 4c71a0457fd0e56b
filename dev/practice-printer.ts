import { once } from "node:events";
import { type AddressInfo, createServer } from "node:net";
import type { PrinterEntry } from "#shared/printing/config.ts";

/** As a counter knows it. */
export const practicePrinter = (port: number): PrinterEntry => ({
  id: "net:4f1c7a52-9d1e-4c7b-8a35-6f0d2b9e1c40",
  connection: "network",
  label: "Practice printer",
  device: null,
  host: "127.0.0.1",
  port,
  paper: "80mm",
});

/** How many bytes follow the two of a command. */
const PARAMETERS: Record<string, number> = {
  "\x1b@": 0,
  "\x1ba": 1,
  "\x1bE": 1,
  "\x1bp": 3,
  "\x1d!": 1,
  "\x1dV": 2,
  "\x1dh": 1,
  "\x1dw": 1,
  "\x1dH": 1,
};
const STORE_QR = 0x50;

/** What a receipt shows, as plain lines; codes stand in brackets. */
function receiptText(bytes: Buffer): string {
  const lines: { text: string; centred: boolean }[] = [];
  const byte = (position: number) => bytes[position] ?? 0;
  let centred = false;
  let text = "";
  for (let at = 0; at < bytes.length; ) {
    const command = bytes.toString("latin1", at, at + 2);
    const parameters = PARAMETERS[command];
    if (command === "\x1ba") centred = byte(at + 2) === 1;
    if (command === "\x1bp") lines.push({ text: "[the drawer opens]", centred });
    if (parameters !== undefined) at += 2 + parameters;
    else if (command === "\x1dk") {
      const end = at + 4 + byte(at + 3);
      // Code 128 names its character set first and doubles a brace.
      const value = bytes
        .toString("latin1", at + 4, end)
        .replace(/^\{B/, "")
        .replaceAll("{{", "{");
      lines.push({ text: `[barcode ${value}]`, centred });
      at = end;
    } else if (command === "\x1d(") {
      const end = at + 5 + byte(at + 3) + 256 * byte(at + 4);
      if (byte(at + 6) === STORE_QR)
        lines.push({ text: `[QR ${bytes.toString("utf8", at + 8, end)}]`, centred });
      at = end;
    } else if (byte(at) === 0x0a) {
      lines.push({ text, centred });
      text = "";
      at += 1;
    } else {
      text += bytes.toString("latin1", at, at + 1);
      at += 1;
    }
  }
  // The rules of a receipt reach from edge to edge.
  const columns = Math.max(...lines.filter((line) => !line.centred).map((line) => line.text.length));
  return lines
    .map(
      (line) => (line.centred ? " ".repeat(Math.max(0, (columns - line.text.length) >> 1)) : "") + line.text,
    )
    .join("\n")
    .trimEnd();
}

/** A receipt printer without paper, on this computer only. */
export async function startPracticePrinter(onReceipt: (text: string) => void) {
  const server = createServer({ allowHalfOpen: true }, (connection) => {
    const chunks: Buffer[] = [];
    connection.on("data", (chunk) => chunks.push(chunk));
    connection.on("end", () => {
      onReceipt(receiptText(Buffer.concat(chunks)));
      connection.end();
    });
    // The counter gave up in the middle: nothing comes out.
    connection.on("error", () => connection.destroy());
  });
  server.listen(0, "127.0.0.1");
  await once(server, "listening");
  return {
    port: (server.address() as AddressInfo).port,
    close: () => new Promise<void>((resolve) => server.close(() => resolve())),
  };
}
