import type { ReactNode } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";

/** One control with its states side by side. */
export function Specimen({ title, wide, children }: { title: string; wide?: boolean; children: ReactNode }) {
  return (
    <section
      className={classList("flex min-w-0 flex-col gap-3 border-b border-line p-4", wide && "col-span-2")}
    >
      <h2 className="text-read font-semibold">{title}</h2>
      {children}
    </section>
  );
}

/** A line of states; each wraps to the next line when there is no room. */
export function States({ children }: { children: ReactNode }) {
  return <div className="flex flex-wrap items-center gap-2">{children}</div>;
}
