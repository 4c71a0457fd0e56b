import { useQuery } from "@tanstack/react-query";
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { ownSettingsQuery, useSaveSettings } from "./settings.ts";

test("settings that were still being read when others were saved do not take their place", async () => {
  const named = (businessName: string) => settingsBundleFrom({ company: { businessName } }, "");
  const before = named("Asha Stores");
  const { wait, letGo } = heldBack();
  const readings = [before, wait.then(() => before), before];
  apiConfig.fetch = async (_, init) =>
    Response.json({ success: true, data: init?.body ? named("Nimbora") : await readings.shift() });
  const platform = testPlatform();
  const { result } = await renderHook(
    () => ({ own: useQuery(ownSettingsQuery(platform, null)), save: useSaveSettings<"company">() }),
    { wrapper: onPlatform(platform) },
  );
  const shown = () => result.current.own.data?.company.businessName;
  await expect.poll(shown).toBe("Asha Stores");
  void result.current.own.refetch();
  await result.current.save.mutateAsync({ key: "company", change: () => ({ businessName: "Nimbora" }) });
  letGo();
  await expect.poll(() => result.current.own.isFetching).toBe(false);
  expect(shown()).toBe("Nimbora");
});
