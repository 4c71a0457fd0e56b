/*
 * Runs the real start.ts in a child process, twice in a row, on a folder whose database file holds
 * a foreign table. Each run must exit with 1 and tell its reason, and the table must keep its row.
 */
import { spawnSync } from "node:child_process";
import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import Database from "better-sqlite3";
import { expect, test } from "vitest";
import { findBrowser } from "#shell/system/find-browser.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { LOCAL_DB_FILENAME } from "./mirror/open.ts";

test.skipIf(process.platform !== "linux")(
  "data that cannot be opened is left as it is, and the failed start blocks no later one",
  () => {
    const folder = testFolder();
    const mirror = join(folder, LOCAL_DB_FILENAME);
    const foreign = new Database(mirror);
    foreign.exec("CREATE TABLE bills (of_another_program); INSERT INTO bills VALUES ('the last')").close();
    // The box with the reason dies, as when the person's session ends.
    writeFileSync(join(folder, "xmessage"), `#!/bin/sh\necho "$2" >> "${folder}/told"\nkill -9 $$\n`, {
      mode: 0o755,
    });
    // PATH is the test folder alone, so a program looked up by name is the script above or none.
    // The page URL lets an unpackaged start pass its check for built screens.
    const start = () =>
      spawnSync(
        process.execPath,
        ["--import", "tsx", join(import.meta.dirname, "start.ts"), `--user-data-dir=${folder}`],
        {
          env: {
            PATH: folder,
            HOME: folder,
            TOBRENK_BROWSER: findBrowser() ?? "",
            TOBRENK_PAGE_URL: "http://127.0.0.1:1",
          },
          timeout: 60_000,
        },
      ).status;

    // The first run has ended before the second begins. One that hangs is killed by the timeout
    // and gives null, not 1.
    expect([start(), start()]).toEqual([1, 1]);
    expect(readFileSync(join(folder, "told"), "utf8").match(/cannot be opened/g)).toHaveLength(2);
    const kept = new Database(mirror);
    expect(kept.prepare("SELECT * FROM bills").pluck().all()).toEqual(["the last"]);
    kept.close();
  },
  150_000,
);
