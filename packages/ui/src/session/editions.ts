import { recordOf } from "#shared/rules/record-of.ts";
import type { Edition } from "#shared/server/build-settings.ts";

const CAPABILITIES = [
  "messaging",
  "publicSharing",
  "companionSurfaces",
  "cloudBackup",
  "templatePush",
  "telemetry",
  "remoteAssist",
  "phoneAuth",
  "cloudSync",
  "cloudFiles",
] as const;

export type EditionCapability = (typeof CAPABILITIES)[number];
export type EditionCapabilities = Readonly<Record<EditionCapability, boolean>>;

const each = (isThere: boolean): EditionCapabilities => recordOf(CAPABILITIES, () => isThere);

/** What the server of an edition can do beyond keeping the shop's books. */
export const editionCapabilities: Readonly<Record<Edition, EditionCapabilities>> = {
  cloud: each(true),
  standalone: each(false),
};
