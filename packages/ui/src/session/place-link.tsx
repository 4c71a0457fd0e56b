import { Link, type LinkProps } from "react-router";
import { useMayOpen } from "./places.ts";

/** Leads to another document; one that is closed to this person, or in this shop, is only named. */
export function PlaceLink({ to, children, ...link }: LinkProps & { to: string }) {
  if (!useMayOpen(to)) return <span>{children}</span>;
  return (
    <Link to={to} {...link}>
      {children}
    </Link>
  );
}
