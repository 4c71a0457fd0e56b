import { createContext, useContext } from "react";
import type { BillFormulaAmounts } from "../reckoning/formulas.ts";

const BillAmounts = createContext<BillFormulaAmounts | null>(null);

/** The figures of the open bill, for the fields that are worked out from them. Around these alone: each scan changes them. */
export const BillAmountsProvider = BillAmounts.Provider;

/** Null outside a billing screen. */
export const useBillAmounts = () => useContext(BillAmounts);
