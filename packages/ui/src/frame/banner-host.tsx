import { useEditionCapability } from "#ui/session/modules.ts";
import { CounterNotice } from "./counter-notice.tsx";
import { useBannersAllowed } from "./page-header.tsx";
import { StaleDataBar } from "./stale-data-bar.tsx";

/** The strip above the top bar, for what concerns every screen. */
export function BannerHost() {
  const hasCloudSync = useEditionCapability("cloudSync");
  const isAllowed = useBannersAllowed();
  return (
    <>
      <CounterNotice />
      {isAllowed && hasCloudSync && <StaleDataBar />}
    </>
  );
}
