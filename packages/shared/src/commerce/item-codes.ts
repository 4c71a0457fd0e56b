interface CodedItem {
  barcode: string | null;
  itemCode?: string | null;
  /** The short code for fast billing. */
  aliasCode: string | null;
  itemUnits?: readonly { id: string; barcode: string | null }[];
}

/** Whether this is a code of the item, and of which of its packs. */
export function matchCode(item: CodedItem, code: string): { packId: string | null } | null {
  if (code === "") return null;
  if ([item.barcode, item.itemCode, item.aliasCode].includes(code)) return { packId: null };
  const pack = item.itemUnits?.find(({ barcode }) => barcode === code);
  return pack ? { packId: pack.id } : null;
}
