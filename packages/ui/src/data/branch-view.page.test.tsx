/*
 * Drives the branch store directly, without rendering, and checks which branch requests go to,
 * when a write would miss the branch on screen, and what outlives a restart. The store is one
 * object for the whole module, so each test starts from a cleared selection and no device branch.
 */
import { beforeEach, expect, test } from "vitest";
import { branchForRequest, branchOutOfSight, branchViewStore, writesToAnotherBranch } from "./branch-view.ts";

// The pin count is not reset here: a test that pins has to release before it ends.
beforeEach(() => {
  branchViewStore.clearSelection();
  branchViewStore.setDeviceBranch(null);
});

test("reads follow the viewed branch, writes belong to the counter's own", () => {
  branchViewStore.setSelection("all");
  expect([branchForRequest("GET"), branchForRequest("post")]).toEqual(["all", "all"]);
  branchViewStore.setDeviceBranch("own");
  expect([branchForRequest("GET"), branchForRequest("post")]).toEqual(["all", "own"]);

  const unpin = branchViewStore.pin();
  expect(branchForRequest("GET")).toBe("own");
  unpin();
  // A second release stops at 0. At -1 the next pin would only bring the count back to 0 and hold
  // nothing.
  unpin();
  expect(branchForRequest("GET")).toBe("all");
  expect(branchViewStore.getState().pinned).toBe(0);
});

test("a screen can tell that it would write for another branch than it shows", () => {
  const writesElsewhere = () => writesToAnotherBranch(branchViewStore.getState());
  branchViewStore.setSelection("other");
  expect(writesElsewhere()).toBe(false);
  branchViewStore.setDeviceBranch("own");
  expect(writesElsewhere()).toBe(true);
  branchViewStore.setSelection("own");
  expect(writesElsewhere()).toBe(false);
  branchViewStore.clearSelection();
  expect(writesElsewhere()).toBe(false);
});

test("what was saved at the counter is out of sight only where one other branch is shown", () => {
  branchViewStore.setDeviceBranch("own", "Market Road");
  const seen = ["own", "all", "other"].map((selection) => {
    branchViewStore.setSelection(selection);
    return branchOutOfSight();
  });
  expect(seen).toEqual([null, null, "Market Road"]);
  // A shop with one branch has no name to tell.
  branchViewStore.setDeviceBranch("own");
  // The selection is still "other" from the loop, so null comes from the name, which is cleared
  // when it is left out.
  expect(branchOutOfSight()).toBeNull();
});

test("the choice is kept for the next start", () => {
  branchViewStore.setSelection("b2");
  expect(localStorage.getItem("tobrenk.branchView")).toBe("b2");
  branchViewStore.clearSelection();
  expect(localStorage.getItem("tobrenk.branchView")).toBeNull();
});
