import { useLayoutEffect, useState } from "react";

export const LAYER_BASE_Z = 9200;
export const DRAWER_BASE_Z = 100;
/** Each layer has a backdrop and, one level above it, its panel. */
const LAYER_STEP = 2;

let openLayerCount = 0;

/** The stacking level of a dialog or drawer: fixed when it opens, above every layer that is open by then. */
export function useLayerZIndex(kind: "modal" | "drawer"): number {
  const [zIndex, setZIndex] = useState(kind === "drawer" ? DRAWER_BASE_Z : LAYER_BASE_Z);
  useLayoutEffect(() => {
    const first = kind === "drawer" && openLayerCount === 0;
    setZIndex(first ? DRAWER_BASE_Z : LAYER_BASE_Z + LAYER_STEP * openLayerCount);
    openLayerCount += 1;
    return () => {
      openLayerCount -= 1;
    };
  }, [kind]);
  return zIndex;
}
