import { Fragment, type ReactNode } from "react";
import { useLocation } from "react-router";
import { newBillStamp } from "../handoff/handoff.ts";

/** Each new bill that is asked for starts its screen afresh; any other navigation keeps it. */
export function RemountOnHandoff({ children }: { children: ReactNode }) {
  const { state } = useLocation();
  return <Fragment key={newBillStamp(state) ?? "initial"}>{children}</Fragment>;
}
