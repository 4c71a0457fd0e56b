import { api } from "#ui/api/endpoints.ts";
import { useRead } from "./reads.ts";
import { useWrite } from "./writes.ts";

/** From whose record a customer who is a supplier too is seen. */
export type PartySide = "customer" | "supplier";

export const useCounterparty = (side: PartySide, id: string | null) =>
  useRead(side === "customer" ? api.counterparty.forCustomer : api.counterparty.forSupplier, id);

/** Takes the record of the other side, or null to unlink. */
export const useLinkCounterparty = (side: PartySide, id: string) =>
  useWrite((otherId: string | null) =>
    side === "customer"
      ? api.counterparty.linkCustomer(id, { supplierId: otherId })
      : api.counterparty.linkSupplier(id, { customerId: otherId }),
  );
