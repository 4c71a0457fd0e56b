import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ResizablePane } from "./use-resizable-pane.ts";
import "./panes.css";

interface PaneResizeHandleProps {
  pane: ResizablePane;
  guide: string;
}

/** The line between a side panel and what stands beside it. */
export const PaneResizeHandle = ({ pane, guide }: PaneResizeHandleProps) => (
  // biome-ignore lint/a11y/useSemanticElements: a rule cannot be moved.
  <div
    role="separator"
    tabIndex={0}
    aria-orientation="vertical"
    aria-valuenow={Math.round(pane.width)}
    aria-label={translate("common.resizePane")}
    title={translate("common.resizePaneHint")}
    data-dragging={pane.dragging || undefined}
    className="pane-handle"
    onPointerDown={pane.onPointerDown}
    onKeyDown={pane.onKeyDown}
    onDoubleClick={pane.reset}
    {...guideId(guide)}
  />
);
