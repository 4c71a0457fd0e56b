import type { Edition } from "#shared/server/build-settings.ts";

export interface EditionCapabilities {
  messaging: boolean;
  publicSharing: boolean;
  companionSurfaces: boolean;
  cloudBackup: boolean;
  templatePush: boolean;
  telemetry: boolean;
  remoteAssist: boolean;
  phoneAuth: boolean;
  cloudSync: boolean;
  cloudFiles: boolean;
}

export type EditionCapability = keyof EditionCapabilities;

/** What the server of an edition can do beyond keeping the shop's books. */
export const editionCapabilities: Readonly<Record<Edition, Readonly<EditionCapabilities>>> = {
  cloud: {
    messaging: true,
    publicSharing: true,
    companionSurfaces: true,
    cloudBackup: true,
    templatePush: true,
    telemetry: true,
    remoteAssist: true,
    phoneAuth: true,
    cloudSync: true,
    cloudFiles: true,
  },
  standalone: {
    messaging: false,
    publicSharing: false,
    companionSurfaces: false,
    cloudBackup: false,
    templatePush: false,
    telemetry: false,
    remoteAssist: false,
    phoneAuth: false,
    cloudSync: false,
    cloudFiles: false,
  },
};
