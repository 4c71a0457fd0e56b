/*
 * Describes the controls for activating a counter and for its notices. Both arrays come straight
 * from guidesOf and are exported separately, so the catalog imports and spreads the two by name;
 * joining or renaming them means changing it as well.
 */
import { guidesOf } from "./registry.ts";

/**
 * Kept apart from activation because it has a different screen id.
 */
export const noticeGuides = guidesOf("devices.notices", [
  ["open", "button", "Show", "Names what this counter has to say, and who can deal with it."],
  ["close", "button", "Dealt with", "Takes the notice away. It does not come back by itself."],
]);

/**
 * Two rows share the title "Try again" and differ by key: one resumes a stopped download, the
 * other starts one that never began.
 */
export const devicesGuides = guidesOf("devices.activate", [
  ["branch", "input", "Branch", "Where this machine stands. Its bills, its stock and its cash are that branch's."],
  ["name-input", "input", "Counter name", "What the shop calls this machine; you can change it later. It is not the counter code, which the server assigns and never changes."],
  ["submit-btn", "button", "Activate this counter", "Registers this machine and assigns its counter code, which every bill number carries. An owner or manager has to be signed in."],
  ["switch-user-btn", "button", "Sign in as a different user", "Signs out and returns to the sign-in screen. Nothing that was downloaded is lost."],
  ["sync-panel", "panel", "First download", "Copies items, customers and settings. It runs once here, then refreshes every couple of minutes by itself."],
  ["retry-sync-btn", "button", "Try again", "Goes on where the download stopped."],
  ["start-sync-btn", "button", "Try again", "Starts a download that never began, because the shop was offline or nobody was signed in."],
]);
