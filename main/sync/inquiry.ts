import type { Database } from "better-sqlite3";
import type { Notices } from "#main/device/notices.ts";
import type { ServerApi } from "#main/server/api.ts";

/** What it takes to ask the server's books about documents of this counter, and to say what has come of it. */
export interface Inquiry {
  db: Database;
  api: Pick<ServerApi, "callApi">;
  notices: Notices;
}
