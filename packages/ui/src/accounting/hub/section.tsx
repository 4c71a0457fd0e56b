/*
 * Gives the hub's blocks a common frame: a header with the title on the left and an optional
 * action on the right, then the content below.
 */
import type { ReactNode } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";

interface HubSectionProps {
  title: string;
  action?: ReactNode;
  className?: string;
  children: ReactNode;
}

export const HubSection = ({ title, action, className, children }: HubSectionProps) => (
  <section className={classList("min-w-0", className)}>
    <header className="flex h-9 items-center justify-between px-4">
      <h2 className="text-read font-semibold">{title}</h2>
      {action}
    </header>
    {children}
  </section>
);
