import { useQuery } from "@tanstack/react-query";
import type {
  CreateSavedAddress,
  SavedAddressPart,
  SavedAddressResponse,
} from "#shared/commerce/saved-addresses.ts";
import { ADDRESS_PARTS, isAddressPart } from "#shared/rules/custom-fields.ts";
import { api } from "#ui/api/endpoints.ts";
import { withRowChanges } from "#ui/kit/record/changes.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { withOfflineFallback } from "./offline-read.ts";
import { shows } from "./once-write.ts";
import { usePages } from "./reads.ts";
import { useSaveOnce, useWrite } from "./writes.ts";

export const SAVED_ADDRESS_PAGE_SIZE = 50;
export const SAVED_ADDRESS_SEARCH_LIMIT = 8;
export const SAVED_ADDRESS_SEARCH_DELAY_MS = 200;

export const useSavedAddresses = (search: string) =>
  usePages(api.savedAddresses.list, { ...(search && { search }), limit: SAVED_ADDRESS_PAGE_SIZE });

/** What an address field of a document offers for the text in it, also while the server is away. */
export function useSavedAddressSearch(text: string) {
  const { db } = usePlatform();
  const search = text.trim();
  return useQuery({
    queryKey: ["savedAddresses", "search", search],
    enabled: search !== "",
    queryFn: async () => {
      const query = { search, limit: SAVED_ADDRESS_SEARCH_LIMIT };
      const read = await withOfflineFallback<SavedAddressResponse[]>(
        db,
        async () => (await api.savedAddresses.list(query)).items,
        async () =>
          (await db.savedAddresses(query)).map((address) => ({ ...address, createdAt: address.updatedAt })),
      );
      return read.data;
    },
  });
}

export const useCreateSavedAddress = () =>
  useSaveOnce<CreateSavedAddress, SavedAddressResponse>({
    send: (address) => api.savedAddresses.create(address),
    about: ({ name }) => `saved address ${name}`,
    madeBefore: async (address) => {
      const { items } = await api.savedAddresses.list({
        search: address.name,
        limit: SAVED_ADDRESS_PAGE_SIZE,
      });
      return items.find((saved) => shows(saved, address)) ?? null;
    },
    nameOf: ({ name }) => name,
  });

/** Documents print an address in the order in which it is stored. */
const asWritten = (parts: readonly SavedAddressPart[]): SavedAddressPart[] => [
  ...ADDRESS_PARTS.flatMap((known) => parts.filter(({ key }) => key === known)),
  ...parts.filter(({ key }) => !isAddressPart(key)),
];

interface AddressChange {
  before: SavedAddressResponse;
  address: CreateSavedAddress;
}

/** Only the parts that were changed here: somebody else may have corrected another. */
export const useUpdateSavedAddress = () =>
  useWrite(async ({ before, address: { name, parts } }: AddressChange) => {
    const stored = await api.savedAddresses.get(before.id);
    return api.savedAddresses.update(before.id, {
      ...(name !== before.name && { name }),
      parts: asWritten(withRowChanges("key", stored.parts, before.parts, parts)),
    });
  });
