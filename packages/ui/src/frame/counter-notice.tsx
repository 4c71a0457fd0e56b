import { useDeviceState } from "#ui/data/device-state.ts";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";

const ServerOnTrial = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).ServerOnTrial);
const UnknownCounter = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).UnknownCounter);
const RevokedCounter = onDemand(async () => (await import("#ui/setup/counter-strips.tsx")).RevokedCounter);

/** What somebody who may manage the shop has to settle, while everybody else goes on working. */
export function CounterNotice() {
  const activateAgain = useDeviceState().data?.activateAgain;
  const isOnTrial = usePairedServer().data?.formerOrigin !== undefined;
  return (
    <>
      {isOnTrial && <ServerOnTrial />}
      {activateAgain === "unknown" && <UnknownCounter />}
      {activateAgain === "revoked" && <RevokedCounter />}
    </>
  );
}
