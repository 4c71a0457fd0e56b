import type { Database } from "better-sqlite3";
import type { Notices } from "#main/device/notices.ts";
import { takeTwins } from "#main/mirror/tables/bills.ts";

/** Books from a backup number on from an earlier day: the copy here still knows who has the first invoice of that number. */
export function sayNumbersTwice(db: Database, notices: Notices): void {
  for (const { number, documents } of takeTwins(db)) {
    notices.say({ kind: "number given twice", number, documents });
  }
}
