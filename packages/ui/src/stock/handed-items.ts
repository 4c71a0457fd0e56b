import { useState } from "react";
import { useLocation } from "react-router";
import { z } from "zod";

const HandedItemsSchema = z.object({ itemIds: z.array(z.string()) });

/** The items with which another screen opened this one. */
export function useHandedItemIds(): readonly string[] {
  const { state } = useLocation();
  const [itemIds] = useState(() => HandedItemsSchema.safeParse(state).data?.itemIds ?? []);
  return itemIds;
}
