import { useState } from "react";
import { useLocation } from "react-router";
import { z } from "zod";

const IdsSchema = z.array(z.string());
const StateSchema = z.record(z.string(), z.unknown());

/** The records with which a list opened this screen, under the name that it gave them. */
export function useHandedIds(name: string): readonly string[] {
  const { state } = useLocation();
  const [ids] = useState(() => IdsSchema.safeParse(StateSchema.safeParse(state).data?.[name]).data ?? []);
  return ids;
}
