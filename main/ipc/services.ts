import type { Database } from "better-sqlite3";
import type { Notices } from "#main/device/notices.ts";
import type { ServerApi } from "#main/server/api.ts";
import type { CookieJar } from "#main/server/cookies.ts";
import type { OwnServer } from "#main/server/own-server.ts";
import type { Pairing } from "#main/server/pairing.ts";
import type { PageTraffic } from "#main/server/proxy.ts";
import type { ShopClock } from "#main/server/shop-clock.ts";
import type { Desktop, PageCalls, Paper, PrintQueue, SaveFile, SecretBox } from "#shell/types.ts";

/** What start-up hands to every bridge family; each takes from it what it needs. */
export interface FamilyServices {
  /** Registers the family's handlers and pushes to every window. */
  calls: PageCalls;
  /** The open mirror. */
  db: Database;
  /** Asked on each use, so that a change of the pairing holds without a restart. Null: no server is set up. */
  apiOrigin: () => string | null;
  api: ServerApi;
  cookies: CookieJar;
  traffic: PageTraffic;
  userDataDir: string;
  appVersion: string;
  /** The runtime's name of the operating system: "win32", "darwin", "linux" … */
  platform: NodeJS.Platform;
  secrets: SecretBox;
  paper: Paper;
  printQueue: PrintQueue;
  desktop: Desktop;
  saveFile: SaveFile;
  /** One line in the main log, which a person may send to support: never anything secret. */
  log: (tag: string, detail: string) => void;
  clock: ShopClock;
  /** False while the server in use may get nothing of this counter: nobody who may manage the shop has confirmed it. */
  isServerConfirmed: () => boolean;
  confirmServer: Pairing["confirm"];
  /** Whether the former server answers at its old address, while another one stands in its place. */
  isFormerServerThere: Pairing["isFormerThere"];
  ownServer: OwnServer;
  notices: Notices;
  /** Whether the network is there, and the server not known to be away. */
  isOnline: () => boolean;
}
