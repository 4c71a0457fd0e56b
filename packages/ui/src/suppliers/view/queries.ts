import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";

/** The newest orders to a supplier. Read again with every other list of purchase orders. */
export const useSupplierOrders = (supplierId: string) =>
  useQuery({
    queryKey: ["purchase-orders", "of-supplier", supplierId],
    queryFn: () =>
      api.purchasing.list({ supplierId, sort: "date", order: "desc", limit: 50, withTotal: true }),
  });
