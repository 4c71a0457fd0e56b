/*
 * Sends receipts and a page through a real print daemon and compares what its queue hands to the
 * printer with what was sent. Each test starts a print system of its own and is skipped on a
 * machine without one.
 */
import { expect, onTestFinished, test } from "vitest";
import { openPaper } from "#shell/paper.ts";
import { hasPrintSystem, startPrintSystem } from "#shell/system/print-system.fixture.ts";
import { thisSystem } from "#shell/system/this-system.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { renderTestPage } from "./escpos/test-page.ts";
import { printToUsb } from "./job.ts";
import { printHtmlPage } from "./pages.ts";

const printQueue = thisSystem.printQueue;

// Needs CUPS ("apt-get install cups-daemon cups-client").
test.skipIf(!hasPrintSystem)("a receipt reaches a real print queue byte for byte", async () => {
  const printSystem = await startPrintSystem();
  const bytes = renderTestPage("58mm");
  await printToUsb(bytes, "counter", printQueue);
  expect(await printSystem.nextJob()).toEqual({ data: Buffer.from(bytes), copies: 1 });
  const refusals: string[] = [];
  // Keeps the message of a refused job and adds nothing for an accepted one, so a job that slipped
  // through would leave the list short. The stop comes last because the other two refusals need a
  // running daemon.
  const tryAt = (device: string) =>
    printToUsb(bytes, device, printQueue).catch(({ message }) => refusals.push(message));
  await tryAt("upstairs");
  printSystem.pause("counter");
  await tryAt("counter");
  await printSystem.stop();
  await tryAt("counter");
  expect(refusals).toEqual([
    "That printer is no longer available. Choose it again in Settings - Printer.",
    "That printer is paused on this computer. Resume it there, then print again.",
    "The print system of this computer isn't running. Restart the computer, then print again.",
  ]);
});

test.skipIf(!hasPrintSystem)("receipts do not pile up for a printer that is switched off", async () => {
  const printSystem = await startPrintSystem();
  const print = (text: string) => printToUsb(Buffer.from(text), "counter", printQueue);
  printSystem.unplug();
  // Accepted although the printer is unplugged. The second is refused while this one is held, and
  // plugging in again lets the first come out.
  await print("first");
  await printSystem.saysItWaits("counter");
  await expect(print("second")).rejects.toThrow("That printer is switched off or unplugged.");
  printSystem.plugIn();
  expect(await printSystem.nextJob()).toMatchObject({ data: Buffer.from("first") });
});

test.skipIf(!hasPrintSystem)("an invoice reaches a real print queue as a PDF with its copies", async () => {
  const printSystem = await startPrintSystem();
  const paper = openPaper({ userDataDir: testFolder() });
  onTestFinished(() => paper.close());
  const html = "<style>@page { size: 148mm 210mm }</style><h1>Tax invoice</h1>";
  await printHtmlPage(html, { deviceName: "counter", copies: 2 }, { paper, printQueue });
  const { data, copies } = await printSystem.nextJob();
  expect(copies).toBe(2);
  // Latin-1 keeps one character for each byte, so the pattern can search binary data. 148 mm /
  // 25.4 * 72 is 419.5 and 210 mm gives 595.3, hence 420 and 595. Without a match both sides
  // become NaN and the test fails.
  const [, width, height] = /^%PDF-.*\/MediaBox \[0 0 (\S+) (\S+)\]/s.exec(data.toString("latin1")) ?? [];
  // A5 in points.
  expect([Math.round(Number(width)), Math.round(Number(height))]).toEqual([420, 595]);
});
