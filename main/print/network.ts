import { connect } from "node:net";
import { messageOf, PrintFailure } from "./failure.ts";

export const PRINT_TIMEOUT_MS = 5000;

const lastJobs = new Map<string, Promise<void>>();

/**
 * Resolves when the printer has read the whole job and closed the connection. It takes one at a time: the receipt of a
 * quick next sale waits for the one before it.
 */
export function printToNetwork(
  bytes: Uint8Array,
  host: string,
  port: number,
  timeoutMs = PRINT_TIMEOUT_MS,
): Promise<void> {
  const address = `${host}:${port}`;
  const send = () => sendTo(bytes, { host, port, timeoutMs });
  const job = lastJobs.get(address)?.then(send, send) ?? send();
  lastJobs.set(address, job);
  return job;
}

function sendTo(
  bytes: Uint8Array,
  { host, port, timeoutMs }: { host: string; port: number; timeoutMs: number },
): Promise<void> {
  const address = `${host}:${port}`;
  return new Promise((resolve, reject) => {
    let sent = false;
    const connection = connect({ host, port });
    // The first outcome counts; what a destroyed connection reports afterwards changes nothing.
    function fail(failure: PrintFailure) {
      reject(failure);
      connection.destroy();
    }

    connection.setTimeout(timeoutMs, () =>
      fail(new PrintFailure("timeout", `The printer at ${address} did not respond within ${timeoutMs}ms.`)),
    );
    connection.on("error", (error: NodeJS.ErrnoException) => {
      const kind = error.code === "ECONNREFUSED" ? "refused" : "unreachable";
      const reason = error.code ?? error.message;
      fail(new PrintFailure(kind, `Could not reach the printer at ${address} (${reason}).`));
    });
    connection.on("connect", () => {
      connection.write(bytes, (error) => {
        if (error)
          return fail(new PrintFailure("os-error", `The job could not be sent: ${messageOf(error)}`));
        sent = true;
        connection.end();
      });
    });
    // Printers report their state; unread, it would keep the connection from closing.
    connection.resume();
    connection.on("close", () => {
      if (sent) resolve();
      else fail(new PrintFailure("os-error", "The job could not be sent: the printer closed the connection"));
    });
  });
}
