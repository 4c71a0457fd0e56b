/** Writes down what nothing else has caught. The counter keeps running: a sale may be half way. */
export function logProcessFailures(log: (tag: string, detail: string) => void) {
  process.on("uncaughtException", (error) => {
    log("main-uncaught", `${error.name}: ${error.message}\n${error.stack ?? ""}`);
  });
  process.on("unhandledRejection", (reason) => log("main-unhandled-rejection", String(reason)));
  // Whoever started the counter from a terminal may close it; the lines still reach the file.
  for (const stream of [process.stdout, process.stderr]) stream.on("error", () => {});
}
