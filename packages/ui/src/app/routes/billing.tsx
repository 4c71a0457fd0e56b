import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const billingRoutes: RouteObject[] = [
  toCome("/billing", "Point of sale"),
  toCome("/billing/invoice", "Invoice"),
  toCome("/billing/quick", "Quick bill"),
];
