/*
 * Starts the practice shop from the command line and keeps it running: the parsed options go to
 * `startShopServer`, and a signal to stop closes the shop before the process ends.
 */
import { parseArgs } from "node:util";
import { staffList } from "./seed/staff.ts";
import { startShopServer } from "./server.ts";

const { values } = parseArgs({
  options: {
    port: { type: "string", default: "4100" },
    size: { type: "string", default: "small" },
    data: { type: "string" },
    announce: { type: "boolean", default: false },
  },
});

const { size } = values;
if (size !== "small" && size !== "large" && size !== "empty") {
  console.error("--size is small, large or empty.");
  process.exit(1);
}

/**
 * `dataFile` is passed only when `--data` was given; without it the option is absent altogether.
 */
const shop = await startShopServer({
  port: Number(values.port),
  size,
  announce: values.announce,
  say: console.log,
  ...(values.data && { dataFile: values.data }),
});
console.log(`The practice shop answers at ${shop.origin}`);
if (size !== "empty") console.log(staffList());

for (const signal of ["SIGINT", "SIGTERM"]) {
  process.on(signal, () => void shop.close().then(() => process.exit(0)));
}
