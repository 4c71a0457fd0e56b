/*
 * Asks for the names behind two chosen ids, of which the server knows only one, and expects a text
 * all the same.
 */
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { apiConfig } from "#ui/api/client.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { CUSTOMER_CHOICES, useChoiceNames } from "./choices.ts";

test("a file is written also when its list is narrowed to who was deleted since", async () => {
  const answers = {
    asha: { success: true, data: { id: "asha", name: "Asha" } },
    gone: { success: false, error: { code: "NOT_FOUND", message: "Not found" } },
  };
  apiConfig.fetch = async (input) =>
    String(input).endsWith("asha")
      ? new Response(JSON.stringify(answers.asha))
      : new Response(JSON.stringify(answers.gone), { status: 404 });
  const { result } = await renderHook(useChoiceNames, { wrapper: onPlatform(testPlatform()) });
  // The 404 turns into "-" in its own place; any error other than not found would reject the whole
  // text.
  expect(await result.current(CUSTOMER_CHOICES, ["asha", "gone"])).toBe("Asha, -");
});
