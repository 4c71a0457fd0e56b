import type { ReactNode } from "react";
import { GoodsName } from "#ui/goods/model-note.tsx";
import { PurchaseLineItemLink } from "./line-item-link.tsx";

interface GoodsRowProps {
  name: string | null;
  model: string | null | undefined;
  itemId?: string | null;
  onOpen?: ((itemId: string) => void) | null;
  /** How many, and at what cost. */
  children: ReactNode;
  /** Formatted. */
  value: string;
}

/** A line of a document, in a narrow panel. */
export const GoodsRow = ({ name, model, itemId = null, onOpen = null, children, value }: GoodsRowProps) => (
  <div className="flex gap-3 border-b border-line-soft py-1 last:border-b-0">
    <span className="min-w-0 flex-1">
      <GoodsName name={name ?? "-"} model={model}>
        <PurchaseLineItemLink name={name ?? "-"} itemId={itemId} onOpen={onOpen} />
      </GoodsName>
      <span className="block text-label text-ink-3">{children}</span>
    </span>
    <span>{value}</span>
  </div>
);
