import { z } from "zod";
import { PIN_LENGTH_DEFAULT, PinLengthSchema } from "#shared/staff/pin.ts";

export const SecuritySettingsSchema = z.object({
  requireStrongPassword: z.boolean(),
  /** 0 never signs out. */
  idleTimeoutMinutes: z.int().min(0).max(480),
  pinLoginEnabled: z.boolean(),
  /** The length of PINs set from now on; those set earlier keep theirs. */
  pinLength: PinLengthSchema,
  offlineAccessEnabled: z.boolean(),
});
export type SecuritySettings = z.infer<typeof SecuritySettingsSchema>;

/** What a cashier reads in an outage, where the shop leaves no copy of its data on its counters. */
export const NO_OFFLINE_ACCESS =
  "This shop bills only while its server answers. What is on the screen stays, and can be saved when it is back.";

export const SECURITY_SETTINGS_DEFAULTS: SecuritySettings = {
  requireStrongPassword: false,
  idleTimeoutMinutes: 15,
  pinLoginEnabled: true,
  pinLength: PIN_LENGTH_DEFAULT,
  offlineAccessEnabled: true,
};
