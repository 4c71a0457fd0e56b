import { isOnTrial } from "#shared/server/candidates.ts";
import { useDevice } from "#ui/data/device-state.ts";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { usePermission } from "#ui/session/permissions.ts";

const ClocksApart = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).ClocksApart);
const NewServer = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).NewServer);
const ServerNotSetUp = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).ServerNotSetUp);
const UnknownCounter = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).UnknownCounter);
const TwinCounter = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).TwinCounter);
const RevokedCounter = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).RevokedCounter);

const NoticesStrip = onDemand(async () => (await import("#ui/setup/notices-strip.tsx")).NoticesStrip);

/** What somebody who may manage the shop has to decide, while everybody else goes on working. */
export function CounterNotice() {
  const managesShop = usePermission("settings.global");
  const { activateAgain, clocks, stranger } =
    useDevice(({ activateAgain, clocks, stranger }) => ({ activateAgain, clocks, stranger })) ?? {};
  const isNewServer = isOnTrial(usePairedServer().data);
  const hasNotices = useDevice(({ notices }) => notices !== undefined);
  return (
    <>
      {(isNewServer || stranger === "another") && <NewServer />}
      {stranger === "not-set-up" && <ServerNotSetUp />}
      {clocks && managesShop && <ClocksApart apartMs={Math.abs(clocks.serverAheadMs)} />}
      {activateAgain === "unknown" && <UnknownCounter />}
      {activateAgain === "twin" && <TwinCounter />}
      {activateAgain === "revoked" && <RevokedCounter />}
      {hasNotices && <NoticesStrip />}
    </>
  );
}
