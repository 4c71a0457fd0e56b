import { z } from "zod";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { noteDamage } from "#main/mirror/build-anew.ts";
import { readBill, readBills } from "#main/mirror/tables/bills.ts";
import { readCustomer, readCustomers } from "#main/mirror/tables/customers.ts";
import { readLocalEstimates } from "#main/mirror/tables/estimates.ts";
import { readInvoiceSeries } from "#main/mirror/tables/invoice-series.ts";
import { readItems, readItemsByIds } from "#main/mirror/tables/items.ts";
import { readMoneyAccounts } from "#main/mirror/tables/money-accounts.ts";
import { readPriceTiers } from "#main/mirror/tables/price-tiers.ts";
import { readSavedAddresses } from "#main/mirror/tables/saved-addresses.ts";
import { readSettings } from "#main/mirror/tables/settings.ts";
import { readTemplates } from "#main/mirror/tables/templates.ts";
import { readWaiting } from "#main/sync/outbox.ts";
import { SYNC_TABLE_PERMISSION } from "#shared/sync/tables.ts";
import { withoutContents } from "#shared/sync/waiting-documents.ts";
import type { FamilyServices } from "./services.ts";

export const BILLS_READ_PERMISSION = "billing.view";
const ESTIMATES_READ_PERMISSION = "estimates.view";

interface MirrorFamily extends Pick<FamilyServices, "calls" | "db"> {
  /** Throws unless the person at the counter holds the key; null asks only for somebody who works here. */
  assertPermission: (key: string | null) => void;
}

// What does not fit counts as not sent: the page's search boxes may send anything while someone types.
const Text = z.string().optional().catch(undefined);
const SearchSchema = z
  .object({ search: Text, status: Text, categoryId: Text, limit: z.number().optional().catch(undefined) })
  .catch({});
const ReferenceSchema = z.object({ id: Text, number: Text }).catch({});
const IdsSchema = z.array(z.string()).catch([]);

/** The page's named questions to the mirror, each behind the permission of its table. */
export function registerMirrorIpc({ calls, db, assertPermission }: MirrorFamily) {
  function holds(permission: string): boolean {
    try {
      assertPermission(permission);
      return true;
    } catch {
      return false;
    }
  }

  function answer(channel: string, permission: string | null, read: (argument: unknown) => unknown) {
    calls.handle(channel, (argument) => {
      assertPermission(permission);
      try {
        return read(argument);
      } catch (error) {
        noteDamage(db, error);
        throw error;
      }
    });
  }

  answer(IPC_CHANNELS.mirrorItems, SYNC_TABLE_PERMISSION.items, (query) =>
    readItems(db, SearchSchema.parse(query)),
  );
  answer(IPC_CHANNELS.mirrorItemsByIds, SYNC_TABLE_PERMISSION.items, (ids) =>
    readItemsByIds(db, IdsSchema.parse(ids)),
  );
  answer(IPC_CHANNELS.mirrorCustomers, SYNC_TABLE_PERMISSION.customers, (query) =>
    readCustomers(db, SearchSchema.parse(query)),
  );
  answer(IPC_CHANNELS.mirrorCustomer, SYNC_TABLE_PERMISSION.customers, (id) =>
    typeof id === "string" ? readCustomer(db, id) : null,
  );
  answer(IPC_CHANNELS.mirrorPriceTiers, SYNC_TABLE_PERMISSION.priceTiers, () => readPriceTiers(db));
  // Whoever bills needs the shop's rules, numbers and layouts, whatever else they may read.
  answer(IPC_CHANNELS.mirrorSettings, null, () => readSettings(db));
  // Whoever works here is to know that it waits, and not more than they may read elsewhere.
  answer(IPC_CHANNELS.mirrorWaiting, null, () => {
    const waiting = readWaiting(db);
    return holds(BILLS_READ_PERMISSION) ? waiting : waiting.map(withoutContents);
  });
  answer(IPC_CHANNELS.mirrorMoneyAccounts, null, () => readMoneyAccounts(db));
  answer(IPC_CHANNELS.mirrorInvoiceSeries, null, () => readInvoiceSeries(db));
  answer(IPC_CHANNELS.mirrorTemplates, null, () => readTemplates(db));
  answer(IPC_CHANNELS.mirrorSavedAddresses, SYNC_TABLE_PERMISSION.savedAddresses, (query) =>
    readSavedAddresses(db, SearchSchema.parse(query)),
  );
  // The bills table belongs to the counter, so that every cashier's pull brings it; reading still takes a right.
  answer(IPC_CHANNELS.mirrorBills, BILLS_READ_PERMISSION, (query) =>
    readBills(db, SearchSchema.parse(query)),
  );
  answer(IPC_CHANNELS.mirrorEstimates, ESTIMATES_READ_PERMISSION, (query) =>
    readLocalEstimates(db, SearchSchema.parse(query)),
  );
  answer(IPC_CHANNELS.mirrorBill, BILLS_READ_PERMISSION, (reference) =>
    readBill(db, ReferenceSchema.parse(reference)),
  );
}
