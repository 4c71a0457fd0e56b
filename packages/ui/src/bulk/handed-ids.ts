import { useState } from "react";
import { useLocation } from "react-router";
import { z } from "zod";

const IdsSchema = z.array(z.string());
const StateSchema = z.record(z.string(), z.unknown());

const ValuesSchema = z.record(z.string(), z.record(z.string(), z.string()));

/** What an import has otherwise, by record and column: it stands in the grid, and is saved or not. */
export function useHandedValues() {
  const { state } = useLocation();
  const [values] = useState(
    () => ValuesSchema.safeParse(StateSchema.safeParse(state).data?.typed).data ?? {},
  );
  return values;
}

/** The records with which a list opened this screen, under the name that it gave them. */
export function useHandedIds(name: string): readonly string[] {
  const { state } = useLocation();
  const [ids] = useState(() => IdsSchema.safeParse(StateSchema.safeParse(state).data?.[name]).data ?? []);
  return ids;
}
