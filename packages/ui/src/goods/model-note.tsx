import type { ReactNode } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";

/** "XL · Blue", behind a name that other goods may share. */
export const ModelNote = ({ model }: { model: string | null | undefined }) =>
  model ? <span className="flex-none text-label font-normal text-ink-3">{model}</span> : null;

interface GoodsNameProps {
  name: string;
  model: string | null | undefined;
  className?: string;
  /** The name as it is drawn. */
  children?: ReactNode;
}

export const GoodsName = ({ name, model, className, children = name }: GoodsNameProps) => (
  <span className="flex items-baseline gap-2">
    <span title={name} className={classList("truncate", className)}>
      {children}
    </span>
    <ModelNote model={model} />
  </span>
);
