import { useEditionCapability } from "#ui/session/modules.ts";
import { useBannersAllowed } from "./page-header.tsx";
import { StaleDataBar } from "./stale-data-bar.tsx";

/** The strip above the top bar, for what concerns every screen. */
export function BannerHost() {
  const hasCloudSync = useEditionCapability("cloudSync");
  return useBannersAllowed() && hasCloudSync ? <StaleDataBar /> : null;
}
