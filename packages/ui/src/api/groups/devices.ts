/*
 * Requests that register and manage devices, carry data between server and counter, and ask after
 * the server's state. `sync` works both ways: `pull` fetches one table, a page at a time, while
 * the ingest calls hand in a bill or a customer made offline, one to a request, and get a receipt
 * for it.
 */
import type {
  DeviceResponse,
  EnrolDeviceResult,
  EnrolDeviceSchema,
  ListDevicesQuery,
  RenameDeviceSchema,
} from "#shared/server/devices.ts";
import type { DiscoveryHello } from "#shared/server/hello.ts";
import type { BackupRunResult, ServerStatus } from "#shared/server/status.ts";
import type { DeviceProvisionRequestSchema, DeviceProvisionResult } from "#shared/staff/pin.ts";
import type {
  OfflineBill,
  OfflineBillReceipt,
  OfflineCustomer,
  OfflineCustomerReceipt,
} from "#shared/sync/offline-documents.ts";
import type { SyncPage, SyncPullQuery, SyncTable } from "#shared/sync/tables.ts";
import { type Filters, get, type Page, patch, path, post, type Sent } from "../calls.ts";

export const devices = {
  enrol: (device: Sent<typeof EnrolDeviceSchema>) => post<EnrolDeviceResult>(path`/devices/enrol`, device),
  list: (filters?: Filters<ListDevicesQuery>) => get<Page<DeviceResponse>>(path`/devices`, filters),
  rename: (id: string, changes: Sent<typeof RenameDeviceSchema>) =>
    patch<DeviceResponse>(path`/devices/${id}`, changes),
  revoke: (id: string) => post(path`/devices/${id}/revoke`),
  // The device id goes in the body here, not in the path as in `rename` and `revoke`.
  heartbeat: (deviceId: string) => post(path`/devices/heartbeat`, { deviceId }),
  provisionUser: (request: Sent<typeof DeviceProvisionRequestSchema>) =>
    post<DeviceProvisionResult>(path`/devices/provision-user`, request),
};

export const sync = {
  // The reply is left as `unknown`, so the compiler makes a caller check its shape before reading
  // it.
  manifest: () => get<unknown>(path`/sync/manifest`),
  // The table's name is itself the last part of the path; `SyncTable` limits which names can be
  // passed.
  pull: (table: SyncTable, query?: Filters<SyncPullQuery>) => get<SyncPage>(path`/sync/${table}`, query),
  ingestBill: (bill: OfflineBill) => post<OfflineBillReceipt>(path`/sync/bills`, bill),
  ingestCustomer: (customer: OfflineCustomer) =>
    post<OfflineCustomerReceipt>(path`/sync/customers`, customer),
};

export const support = {
  /** Anybody may ask: it shows whether the server answers. */
  hello: () => get<DiscoveryHello>(path`/discovery/hello`),
  status: () => get<ServerStatus>(path`/support/status`),
  backupNow: () => post<BackupRunResult>(path`/support/backup-now`),
};
