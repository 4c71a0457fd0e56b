import { useDeviceState } from "#ui/data/device-state.ts";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";

const ServerOnTrial = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).ServerOnTrial);
const UnknownCounter = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).UnknownCounter);

/** What somebody who may manage the shop has to settle, while the counter goes on selling. */
export function CounterNotice() {
  const isUnknown = useDeviceState().data?.activateAgain === "unknown";
  const isOnTrial = usePairedServer().data?.formerOrigin !== undefined;
  return (
    <>
      {isOnTrial && <ServerOnTrial />}
      {isUnknown && <UnknownCounter />}
    </>
  );
}
