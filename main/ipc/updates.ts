/*
 * Puts the updater behind three channels; a check answers with the status read straight after the
 * call that starts it, whose own result is not awaited.
 */
import { IPC_CHANNELS } from "#bridge/channels.ts";
import type { Updater } from "#main/updater.ts";
import type { FamilyServices } from "./services.ts";

export function registerUpdateIpc({ calls, updater }: Pick<FamilyServices, "calls"> & { updater: Updater }) {
  calls.handle(IPC_CHANNELS.updateStatus, () => updater.updateStatus());
  calls.handle(IPC_CHANNELS.updateCheck, () => {
    updater.checkForUpdatesNow();
    return updater.updateStatus();
  });
  calls.handle(IPC_CHANNELS.updateInstall, () => updater.installUpdateNow());
}
