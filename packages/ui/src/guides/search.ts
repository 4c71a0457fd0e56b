/*
 * Describes the search box that covers several kinds of record, with its scope tabs, results and
 * recent searches.
 */
import { guidesOf } from "./registry.ts";

/**
 * The prefix alone sets the module "search" and the screen "global-search". The texts state key
 * presses, a minimum of two characters and where recent searches are kept, so they must follow any
 * change in that behaviour.
 */
export const searchGuides = guidesOf("search.global-search", [
  ["input", "input", "Search box", "Type at least two characters to search bills, items, customers, suppliers and expenses at once. Press Cmd+K (Ctrl+K on Windows) to open this from anywhere."],
  ["scope-tab", "nav", "Scope tabs", "Narrow the search to one kind of record. Only the kinds your role can view are listed."],
  ["result-row", "button", "Result", "Opens the record. Use the up and down arrows to move between results and Enter to open the highlighted one."],
  ["recent-row", "button", "Recent search", "Something you searched for before on this device. Recent searches are stored on this device only and are never sent to the server."],
  ["clear-recents", "button", "Clear recent searches", "Forgets what was searched for on this device."],
  ["close-btn", "button", "Close search", "Closes the search box. The Esc key does the same thing."],
]);
