import { type AddressInfo, createServer, type Socket } from "node:net";
import { onTestFinished } from "vitest";
import type { PrinterEntry } from "#shared/printing/config.ts";

export const networkPrinter = (port: number, changes: Partial<PrinterEntry> = {}): PrinterEntry => ({
  id: "net:1",
  connection: "network",
  label: "Front counter",
  device: null,
  host: "127.0.0.1",
  port,
  paper: "80mm",
  ...changes,
});

/** Reads the job to its end and closes, as receipt printers do. */
export function readWhole(connection: Socket, finish: (job: Buffer) => void) {
  const chunks: Buffer[] = [];
  connection.on("data", (chunk) => chunks.push(chunk));
  connection.on("end", () => {
    finish(Buffer.concat(chunks));
    connection.end();
  });
}

/** A socket on a free port that behaves like a receipt printer; `jobs` holds what would have been printed. */
export async function startPrinter(behave = readWhole) {
  const jobs: Buffer[] = [];
  const connections = new Set<Socket>();
  const server = createServer({ allowHalfOpen: true }, (connection) => {
    connections.add(connection);
    // A connection that the counter gives up ends with a reset.
    connection.on("error", () => {});
    behave(connection, (job) => jobs.push(job));
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const { port } = server.address() as AddressInfo;
  function switchOff() {
    server.close();
    for (const connection of connections) connection.destroy();
  }
  onTestFinished(switchOff);
  return { port, jobs, connections, switchOff };
}
