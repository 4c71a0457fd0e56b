import { MutationObserver, onlineManager } from "@tanstack/react-query";
import { expect, onTestFinished, test } from "vitest";
import { createQueryClient } from "./query-client.ts";

test("an offline page runs its reads and its saves at once, so that the counter's own copy can answer", async () => {
  onlineManager.setOnline(false);
  onTestFinished(() => onlineManager.setOnline(true));
  const client = createQueryClient();
  const answer = () => Promise.resolve("counter");
  expect(await client.fetchQuery({ queryKey: ["bill"], queryFn: answer })).toBe("counter");
  expect(await new MutationObserver(client, { mutationFn: answer }).mutate()).toBe("counter");
});
