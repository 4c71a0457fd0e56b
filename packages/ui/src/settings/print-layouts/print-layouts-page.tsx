import { useState } from "react";
import type { ShopTemplate, TemplateDocType, TemplateMedium } from "#shared/templates/definition.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useRead } from "#ui/data/reads.ts";
import { useWrite } from "#ui/data/writes.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { LayoutPreviewModal } from "./layout-preview-modal.tsx";
import { LayoutRow } from "./layout-row.tsx";

const LAYOUT_DOC_TYPES = [
  "invoice",
  "estimate",
  "delivery_note",
  "purchase_order",
  "payment_receipt",
] as const satisfies readonly TemplateDocType[];
type LayoutDocType = (typeof LAYOUT_DOC_TYPES)[number];

const LAYOUT_MEDIA = [
  { value: "page", label: translate("templates.mediumPage") },
  { value: "thermal", label: translate("templates.mediumThermal") },
] as const satisfies readonly { value: TemplateMedium; label: string }[];
type LayoutMedium = (typeof LAYOUT_MEDIA)[number]["value"];

/** The layouts that the shop's documents can be printed with. */
export function PrintLayoutsPage() {
  usePageHeader({ title: translate("templates.title") });
  const canView = usePermission("settings.view");
  const [docType, setDocType] = useState<LayoutDocType>("invoice");
  const [medium, setMedium] = useState<LayoutMedium>("page");
  if (!canView) return <CenteredNotice message="templates.denied" />;
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <div className="flex flex-none flex-wrap items-center gap-x-6 gap-y-2 border-b border-line px-4 py-2">
        <span className="flex items-center gap-2" {...guideId("templates.layouts.doc-type")}>
          <span className="text-label font-medium text-ink-2">{translate("templates.document")}</span>
          <SegmentedControl
            ariaLabel={translate("templates.document")}
            value={docType}
            onChange={setDocType}
            options={LAYOUT_DOC_TYPES.map((value) => ({ value, label: translate(`templates.doc.${value}`) }))}
          />
        </span>
        <span className="flex items-center gap-2" {...guideId("templates.layouts.medium")}>
          <span className="text-label font-medium text-ink-2">{translate("templates.paper")}</span>
          <SegmentedControl
            ariaLabel={translate("templates.paper")}
            value={medium}
            onChange={setMedium}
            options={LAYOUT_MEDIA}
          />
        </span>
      </div>
      <Layouts docType={docType} medium={medium} />
    </div>
  );
}

function Layouts({ docType, medium }: { docType: LayoutDocType; medium: LayoutMedium }) {
  const list = useRead(api.templates.list);
  const setDefault = useWrite(api.templates.setDefault, "settings");
  const canChoose = usePermission("settings.global");
  const showToast = useToast();
  const [previewed, setPreviewed] = useState<ShopTemplate | null>(null);

  const choose = ({ id: templateId, name }: ShopTemplate) =>
    setDefault.mutate(
      { templateId, docType, medium },
      {
        onSuccess: () =>
          showToast({
            tone: "success",
            message: fillPlaceholders(translate("templates.defaultSet"), { name }),
          }),
        onError: (error) => showToast({ tone: "error", message: errorText(error) }),
      },
    );

  if (!list.data) return <RowsPending {...list} title={translate("templates.loadError")} />;
  const layouts = list.data.filter((layout) => layout.docType === docType && layout.medium === medium);
  if (layouts.length === 0) {
    return (
      <p className="p-4 text-ink-2" {...guideId("templates.layouts.empty")}>
        {translate("templates.emptyForCombination")}
      </p>
    );
  }
  return (
    <>
      <ul className="min-h-0 flex-1 overflow-y-auto px-4" {...guideId("templates.layouts.list")}>
        {layouts.map((layout) => (
          <LayoutRow
            key={layout.id}
            template={layout}
            canChoose={canChoose}
            busy={setDefault.isPending}
            onPreview={() => setPreviewed(layout)}
            onChoose={() => choose(layout)}
          />
        ))}
      </ul>
      {previewed && (
        <LayoutPreviewModal template={previewed} docType={docType} onClose={() => setPreviewed(null)} />
      )}
    </>
  );
}
