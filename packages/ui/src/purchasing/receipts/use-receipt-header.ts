import { useState } from "react";
import { DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS } from "#shared/commerce/goods-receipts.ts";
import type { PurchaseTaxType } from "#shared/money/gst.ts";
import { useDay } from "#ui/data/day.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { usePurchaseTaxType } from "../tax-type.tsx";

const HEADER_FIELDS = [
  "supplierInvoiceNumber",
  "supplierInvoiceDate",
  "lrNumber",
  "shippingAddress",
  "notes",
] as const;
export type ReceiptHeaderField = (typeof HEADER_FIELDS)[number];
const EMPTY_HEADER: Readonly<Record<ReceiptHeaderField, string>> = {
  supplierInvoiceNumber: "",
  supplierInvoiceDate: "",
  lrNumber: "",
  shippingAddress: "",
  notes: "",
};

/** What the papers of a delivery say. */
export function useReceiptHeader(supplier: { gstin: string | null } | null) {
  const { shown: receivedAt, choose: setReceivedAt } = useDay();
  const [texts, setTexts] = useState(EMPTY_HEADER);
  const [chosenTaxType, setTaxType] = useState<PurchaseTaxType | null>(null);
  const rules = fieldRules(useFieldConfig("purchase_receipt").data, DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS);
  const taxType = usePurchaseTaxType({ date: receivedAt, supplier, chosen: chosenTaxType });
  const isMissing = (field: ReceiptHeaderField | "receivedAt") =>
    field === "receivedAt"
      ? receivedAt === ""
      : rules.isShown(field) && rules.isRequired(field) && texts[field].trim() === "";
  const told = HEADER_FIELDS.filter((field) => rules.isShown(field) && texts[field].trim() !== "");
  return {
    receivedAt,
    setReceivedAt,
    texts,
    change: (field: ReceiptHeaderField, text: string) =>
      setTexts((current) => ({ ...current, [field]: text })),
    rules,
    taxType,
    setTaxType,
    isMissing,
    isIncomplete: isMissing("receivedAt") || HEADER_FIELDS.some(isMissing),
    hasTyped: told.length > 0,
    input: {
      receivedAt,
      ...Object.fromEntries(told.map((field) => [field, texts[field].trim()])),
      ...(chosenTaxType && { taxType: chosenTaxType }),
    },
  };
}
