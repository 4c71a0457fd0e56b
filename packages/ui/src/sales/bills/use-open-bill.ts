import { useState } from "react";
import { useSearchParams } from "react-router";

/** The bill that stands open beside the list. A link can name it, also while the list is there already. */
export function useOpenBill(): [string | null, (id: string | null) => void] {
  const [params, setParams] = useSearchParams();
  const linked = params.get("bill");
  const [state, setState] = useState({ linked, opened: linked });
  if (state.linked !== linked) setState({ linked, opened: linked ?? state.opened });
  const open = (id: string | null) => {
    setState({ linked, opened: id });
    if (id === null && linked !== null) setParams({}, { replace: true });
  };
  return [state.opened, open];
}
