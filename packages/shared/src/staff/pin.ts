import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";

export const PIN_LENGTHS = [4, 6] as const;
export const PinLengthSchema = z.literal(PIN_LENGTHS);
export type PinLength = z.infer<typeof PinLengthSchema>;
export const PIN_LENGTH_DEFAULT: PinLength = 6;

export const PinDigitsSchema = z
  .string()
  .regex(/^[0-9]+$/, "A PIN is digits only")
  .min(PIN_LENGTHS[0])
  .max(PIN_LENGTHS[1]);

export const AccountPinSetSchema = z.object({
  pin: PinDigitsSchema,
  currentPin: PinDigitsSchema.optional(),
});

export const AccountPinStatusSchema = z.object({
  hasPin: z.boolean(),
  pinUpdatedAt: z.string().nullable(),
  pinLength: PinLengthSchema,
  pinLoginEnabled: z.boolean(),
});
export type AccountPinStatus = z.infer<typeof AccountPinStatusSchema>;

export type PinProblem = "not-digits" | "wrong-length" | "trivial";

/** Judges a PIN that a user has just chosen. */
export function checkPin(pin: string, length: PinLength): PinProblem | null {
  if (!/^[0-9]+$/.test(pin)) return "not-digits";
  if (pin.length !== length) return "wrong-length";
  return isTrivialPin(pin) ? "trivial" : null;
}

/** All digits alike, or each one above or below the last, with 9 and 0 as neighbours. */
export function isTrivialPin(pin: string): boolean {
  if (!/^[0-9]+$/.test(pin)) return false;
  const digits = [...pin].map(Number);
  const steps = digits.slice(1).map((digit, index) => (digit - (digits[index] ?? 0) + 10) % 10);
  return [0, 1, 9].some((step) => steps.every((taken) => taken === step));
}

/** A member of staff as the server hands it to an enrolled counter; `pinHash` is a one-way verifier. */
export const SyncDeviceUserSchema = z.object({
  id: z.string(),
  updatedAt: z.string(),
  name: z.string(),
  pinHash: z.string().nullable(),
  pinUpdatedAt: z.string().nullable(),
  permissions: z.array(z.string()),
  roleName: z.string().nullable(),
  branchIds: z.array(z.string()),
});
export type SyncDeviceUser = z.infer<typeof SyncDeviceUserSchema>;

// The server provisions the user of the session, so that nobody can provision a colleague.
export const DeviceProvisionRequestSchema = z.object({ deviceId: Uuid });

export const DeviceProvisionResultSchema = z.object({
  deviceId: Uuid,
  userId: z.string(),
  firstProvisioned: z.boolean(),
  provisionedAt: z.string(),
});
export type DeviceProvisionResult = z.infer<typeof DeviceProvisionResultSchema>;
