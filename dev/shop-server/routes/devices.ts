/*
 * Keeps a shop's devices on record and lets a desktop sign in again with a device token instead of
 * a person's credentials. Enrolment stores the device, provisioning adds it to a member's list,
 * and issuing a token files its hash under the practice. The exchange starts from that hash alone,
 * finds shop and person through the filed record and opens a session. Device status is read again
 * at the exchange, so revoking a device also ends the use of tokens issued for it.
 */
import { createHash, randomUUID } from "node:crypto";
import { z } from "zod";
import {
  DeviceResponseSchema,
  type EnrolDeviceResult,
  EnrolDeviceSchema,
  ListDevicesQuerySchema,
  RenameDeviceSchema,
} from "#shared/server/devices.ts";
import { DEVICE_ID_HEADER } from "#shared/server/headers.ts";
import { DeviceProvisionRequestSchema, type DeviceProvisionResult } from "#shared/staff/pin.ts";
import type { Call } from "../call.ts";
import { listed, pageOf } from "../engine.ts";
import { newToken } from "../people.ts";
import { notFound, Refusal } from "../refusal.ts";
import { authRoute, route } from "../router.ts";
import type { Device } from "../store.ts";
import { activeDevice, nextSeriesCode } from "../trade/counters.ts";
import { startSession } from "./sign-in.ts";

const TOKEN_DAYS = 90;

function enrol(call: Call): EnrolDeviceResult {
  const { shop } = call;
  const { idempotencyKey, deviceType, displayName, platform, osVersion, appVersion } =
    call.read(EnrolDeviceSchema);
  // A repeated request with the same key gets the device that is already there: no second record,
  // no second series code, and the other fields sent with the repeat are not applied.
  const known = shop.devices.all().find((device) => device.idempotencyKey === idempotencyKey);
  // Only a desktop draws a series code; for any other type it is null.
  const device =
    known ??
    shop.devices.put({
      id: randomUUID(),
      deviceType,
      displayName,
      seriesCode: deviceType === "desktop" ? nextSeriesCode(shop, call.header(DEVICE_ID_HEADER)) : null,
      platform: platform ?? null,
      appVersion: appVersion ?? null,
      status: "active",
      enrolledAt: call.time,
      lastSeenAt: null,
      revokedAt: null,
      branchId: call.branchId,
      osVersion: osVersion ?? null,
      idempotencyKey,
    });
  return { ...DeviceResponseSchema.parse(device), tenantId: shop.id, branchId: device.branchId };
}

function provisionUser(call: Call): DeviceProvisionResult {
  const { deviceId } = call.read(DeviceProvisionRequestSchema);
  activeDevice(call.shop, deviceId);
  const { id: userId, deviceIds } = call.member;
  // Provisioning can be repeated: the second time the list stays as it is and firstProvisioned is
  // false, though provisionedAt is still the time of the present call.
  const firstProvisioned = !deviceIds.includes(deviceId);
  if (firstProvisioned) call.shop.members.change(userId, { deviceIds: [...deviceIds, deviceId] });
  return { deviceId, userId, firstProvisioned, provisionedAt: call.time };
}

/**
 * Issuing and exchanging must hash in the same way, because the hash is the key under which a
 * token is filed.
 */
const digest = (token: string) => createHash("sha256").update(token).digest("hex");

function issueToken(call: Call) {
  const { deviceId } = call.read(DeviceProvisionRequestSchema);
  activeDevice(call.shop, deviceId);
  const token = newToken();
  // Ninety days of 86,400,000 ms: a token made on 2024-01-01 at 00:00 UTC runs out on 2024-03-31
  // at 00:00 UTC.
  const expiresAt = new Date(call.now.getTime() + TOKEN_DAYS * 86_400_000).toISOString();
  const userId = call.person.id;
  // The plain token is only in the reply. The tenantId is filed with it because the exchange has
  // no other way to the shop.
  call.practice.deviceTokens.set(digest(token), {
    deviceId,
    personId: userId,
    tenantId: call.shop.id,
    expiresAt,
  });
  return { token, deviceId, userId, expiresAt };
}

function exchangeToken(call: Call) {
  const { deviceId, token } = call.read(z.object({ deviceId: z.string(), token: z.string().min(1) }));
  const known = call.practice.deviceTokens.get(digest(token));
  const shop = call.practice.shops.get(known?.tenantId ?? "");
  const person = call.practice.people.get(known?.personId);
  // An unknown token fails at the first comparison, so the later lines can rely on known. Expiry
  // is compared as ISO text, and a token whose expiry equals the present time is refused.
  const isGood =
    known?.deviceId === deviceId &&
    known.expiresAt > call.time &&
    shop?.devices.get(deviceId)?.status === "active" &&
    shop.members.get(known.personId)?.status === "active" &&
    shop.members.find(known.personId).platformAccess.desktop;
  // One answer for every cause, so the caller can't tell an expired token from a revoked device.
  if (!isGood || !person) throw new Refusal(401, "INVALID_DEVICE_TOKEN", "Sign in again");
  startSession(call, person);
  return { userId: person.id };
}

function deviceAt(call: Call): Device {
  const device = call.shop.devices.get(call.param("id"));
  if (!device) throw notFound("That device");
  return device;
}

export const deviceRoutes = [
  route("POST /devices/enrol", "devices.manage", enrol),
  route("POST /devices/provision-user", "shop", provisionUser),
  route("POST /devices/token", "shop", issueToken),
  authRoute("POST /device-session/exchange", "open", exchangeToken),
  route("POST /devices/heartbeat", "shop", (call) => {
    const { deviceId, osVersion } = call.read(
      z.object({ deviceId: z.string(), osVersion: z.string().optional() }),
    );
    const device = activeDevice(call.shop, deviceId);
    // A heartbeat without osVersion keeps the version recorded before.
    Object.assign(device, { lastSeenAt: call.time, osVersion: osVersion ?? device.osVersion });
    return { ok: true };
  }),
  route("GET /devices", "devices.manage", (call) => {
    const { type } = call.filters(ListDevicesQuerySchema);
    const devices = listed(call, call.shop.devices.all()).filter(
      (device) => !type || device.deviceType === type,
    );
    return pageOf(call, devices, (device) => DeviceResponseSchema.parse(device));
  }),
  route("PATCH /devices/{id}", "devices.manage", (call) =>
    DeviceResponseSchema.parse(call.shop.devices.change(deviceAt(call).id, call.read(RenameDeviceSchema))),
  ),
  route("POST /devices/{id}/revoke", "devices.manage", (call) => {
    const revoked = call.shop.devices.change(deviceAt(call).id, { status: "revoked", revokedAt: call.time });
    return DeviceResponseSchema.parse(revoked);
  }),
];
