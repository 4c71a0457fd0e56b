/*
 * Checks judgeReply against pairs of status and envelope: 426 is refused even without the
 * envelope, while 404 without it is no answer.
 */
import { expect, test } from "vitest";
import { judgeReply } from "./replies.ts";

test.each([
  [200, true, "done"],
  [200, false, "no answer"],
  [302, false, "no answer"],
  [404, true, "refused"],
  [404, false, "no answer"],
  [426, false, "refused"],
  [500, true, "failed"],
  [504, false, "no answer"],
] as const)("%i with the server's own envelope: %s means %s", (status, hasEnvelope, means) => {
  expect(judgeReply(status, hasEnvelope)).toBe(means);
});
