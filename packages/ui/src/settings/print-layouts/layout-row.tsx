/*
 * Draws one print layout as a list item with its name, badges, description and buttons. It keeps
 * no state: the parent passes the layout and the permission in, and gets clicks back through the
 * two callbacks.
 */
import type { ShopTemplate } from "#shared/templates/definition.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { RowName } from "#ui/kit/list/row-name.ts";

interface LayoutRowProps {
  template: ShopTemplate;
  /**
   * Necessary but not sufficient for the set default button: the layout that is already the
   * default does not show it either.
   */
  canChoose: boolean;
  /** Another choice is on its way. */
  busy: boolean;
  /**
   * Offered on each row, also without `canChoose` and while `busy`.
   */
  onPreview: () => void;
  /**
   * The parent has to do the write. The badge moves only when it passes a `template` with a
   * changed `isDefault`.
   */
  onChoose: () => void;
}

/**
 * Leaves out what a layout lacks: without a description there is no second line, and only the
 * scope "custom" gets a badge. The description is cut off when too long, so its full text is
 * repeated as the tooltip.
 */
export function LayoutRow({ template, canChoose, busy, onPreview, onChoose }: LayoutRowProps) {
  return (
    <RowName value={template.name}>
      <li className="flex min-h-13 max-w-[57rem] items-center gap-2 border-b border-line-soft py-2">
        <div className="min-w-0 flex-1">
          <span className="flex items-center gap-2">
            <span className="truncate font-medium">{template.name}</span>
            {template.isDefault && (
              <span
                className="flex items-center gap-1 text-label text-success-ink"
                {...guideId("templates.layouts.default-badge")}
              >
                <Icon name="check" size={14} />
                {translate("templates.default")}
              </span>
            )}
            {template.scope === "custom" && <ToneBadge>{translate("templates.custom")}</ToneBadge>}
          </span>
          {template.description && (
            <p className="truncate text-label text-ink-3" title={template.description}>
              {template.description}
            </p>
          )}
        </div>
        {canChoose && !template.isDefault && (
          <Button
            variant="subtle"
            disabled={busy}
            onClick={onChoose}
            guide="templates.layouts.set-default-btn"
          >
            {translate("templates.setDefault")}
          </Button>
        )}
        <Button variant="ghost" onClick={onPreview} guide="templates.layouts.preview-btn">
          {translate("templates.preview")}
        </Button>
      </li>
    </RowName>
  );
}
