import { useRef } from "react";
import { useToday } from "#ui/data/day.ts";
import { useLikelyYear } from "#ui/kit/dates/use-likely-year.ts";
import { useTaxedDay } from "#ui/kit/dates/use-taxed-day.ts";
import type { BillHead } from "../sale/use-open-bill.ts";

interface SaleDayProps {
  bill: BillHead;
  format: (date: string) => string;
}

/** The day of a sale where it is not typed. It may have been, in the invoice editor, with a wrong year. */
export function SaleDay({ bill, format }: SaleDayProps) {
  const ref = useRef<HTMLSpanElement>(null);
  const today = useToday();
  const value = bill.documentDate || today;
  useLikelyYear({
    field: ref,
    value,
    onChange: (documentDate) => bill.patch({ documentDate }),
    books: true,
    usual: bill.saved ? undefined : today,
  });
  useTaxedDay(ref, value, !bill.saved);
  return <span ref={ref}>{format(value)}</span>;
}
