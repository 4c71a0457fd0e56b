import { MemoryRouter, useLocation } from "react-router";
import { afterEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { apiConfig } from "#ui/api/client.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { GlobalShortcuts } from "./global-shortcuts.ts";

const serverFetch = apiConfig.fetch;
afterEach(() => {
  apiConfig.fetch = serverFetch;
});

const Place = () => <output>{useLocation().pathname}</output>;
const place = () => document.querySelector("output")?.textContent;

test("the keys of every screen: find goes to the search in sight, create to a new bill", async () => {
  const me = { tenantId: "t", user: {}, branchIds: [], permissions: ["billing.invoice.create"], modules: {} };
  apiConfig.fetch = async (input) => {
    const isMe = String(input).endsWith("/me");
    return new Response(JSON.stringify(isMe ? { success: true, data: me } : {}), {
      status: isMe ? 200 : 404,
    });
  };
  await render(
    <MemoryRouter initialEntries={["/items"]}>
      <GlobalShortcuts />
      <Place />
      <input data-page-search="" aria-label="in front" defaultValue="rice" />
      <input data-page-search="" aria-label="hidden" style={{ display: "none" }} />
      <button type="submit">Save</button>
    </MemoryRouter>,
    { wrapper: onPlatform(testPlatform()) },
  );
  await userEvent.keyboard("{Control>}f{/Control}");
  expect(document.activeElement?.getAttribute("aria-label")).toBe("in front");

  await userEvent.click(page.getByRole("button", { name: "Save" }));
  await userEvent.keyboard("dal");
  await expect.element(page.getByLabelText("in front")).toHaveValue("dal");

  await expect
    .poll(async () => {
      await userEvent.keyboard("{Control>}n{/Control}");
      return place();
    })
    .toBe("/billing");
});
