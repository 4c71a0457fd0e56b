/*
 * Runs printToNetwork against a local socket that plays the printer, with a behaviour chosen by
 * each test. Delivery is judged by what the fixture collected in `jobs`, failure by the
 * PrintFailure that the promise rejects with.
 */
import { expect, test } from "vitest";
import { printToNetwork } from "./network.ts";
import { readWhole, startPrinter } from "./printer.fixture.ts";

const job = new TextEncoder().encode("\x1b@One masala tea\n");

test("a job is delivered when the printer has read it and closes", async () => {
  const printer = await startPrinter();
  await printToNetwork(job, "127.0.0.1", printer.port);
  expect(printer.jobs.map(String)).toEqual(["\x1b@One masala tea\n"]);
});

test("two receipts at once come out one after the other", async () => {
  let isBusy = false;
  // Drops a connection that comes while another is being read, so the three jobs arrive whole only
  // if the sender queues them by address. The flag falls before the printer closes, and the next
  // job starts after that close.
  const printer = await startPrinter((connection, finish) => {
    if (isBusy) return void connection.destroy();
    isBusy = true;
    readWhole(connection, (receipt) => {
      isBusy = false;
      finish(receipt);
    });
  });
  const print = (text: string) => printToNetwork(new TextEncoder().encode(text), "127.0.0.1", printer.port);
  await Promise.all([print("first"), print("second"), print("third")]);
  expect(printer.jobs.map(String)).toEqual(["first", "second", "third"]);
});

test("a printer that reports its state is not taken for a silent one", async () => {
  const printer = await startPrinter((connection, finish) => {
    // Left unread on the sender's side, these bytes would hold back the close event that resolves
    // the job.
    connection.write(Buffer.from([0x14, 0, 0, 0x0f]));
    readWhole(connection, finish);
  });
  await printToNetwork(job, "127.0.0.1", printer.port);
  expect(printer.jobs).toHaveLength(1);
});

test("a printer that keeps the connection open is given up after the silence", async () => {
  // Reads the job but does not end its own half of the connection, so nothing but the 100 ms of
  // silence can settle the promise.
  const printer = await startPrinter((connection) => void connection.resume());
  await expect(printToNetwork(job, "127.0.0.1", printer.port, 100)).rejects.toMatchObject({
    kind: "timeout",
    message: `The printer at 127.0.0.1:${printer.port} did not respond within 100ms.`,
  });
});

test("a printer that is switched off refuses", async () => {
  const printer = await startPrinter();
  printer.switchOff();
  await expect(printToNetwork(job, "127.0.0.1", printer.port)).rejects.toMatchObject({
    kind: "refused",
    message: `Could not reach the printer at 127.0.0.1:${printer.port} (ECONNREFUSED).`,
  });
});

test("a printer that hangs up in the middle of a job has not printed it", async () => {
  const printer = await startPrinter((connection) => {
    connection.once("data", () => connection.destroy());
  });
  // Too long to be written out by the time the first chunk arrives and the connection is
  // destroyed. The kind is left open, since a reset and a plain close are reported differently.
  const long = new Uint8Array(20_000_000);
  await expect(printToNetwork(long, "127.0.0.1", printer.port)).rejects.toMatchObject({
    name: "PrintFailure",
  });
});
