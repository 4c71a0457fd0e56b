/*
 * Lets the user pick a document type and a paper medium, then lists the layouts for that pair. The
 * page component holds the two choices and checks the permission to view; the list component below
 * it reads the layouts, filters them, and writes a new default for the chosen pair. Its preview
 * dialog makes a read of its own for the layout that was clicked. Looking and choosing need
 * different permissions, so a user can see the list without being able to change the default.
 */
import { useState } from "react";
import type { ShopTemplate, TemplateDocType, TemplateMedium } from "#shared/templates/definition.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useRead } from "#ui/data/reads.ts";
import { useWrite } from "#ui/data/writes.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { RowName } from "#ui/kit/list/row-name.ts";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { DocumentPreview } from "#ui/printing/document-preview.tsx";
import { droppedFieldsNote, leftOutByShop } from "#ui/printing/left-out-fields.ts";
import { usePermission } from "#ui/session/permissions.ts";

/**
 * The order is that of the buttons on the page. `satisfies` checks the entries against the shared
 * type but keeps the literal values, from which the narrower type below is derived. Each entry
 * also needs a text under "templates.doc.".
 */
const LAYOUT_DOC_TYPES = [
  "invoice",
  "estimate",
  "delivery_note",
  "purchase_order",
  "payment_receipt",
] as const satisfies readonly TemplateDocType[];
/**
 * Follows the list above, so a type added there is accepted by the state and the picker without a
 * second edit.
 */
type LayoutDocType = (typeof LAYOUT_DOC_TYPES)[number];

/**
 * The labels are translated once, when the module loads, and the array goes to the picker as it
 * is.
 */
const LAYOUT_MEDIA = [
  { value: "page", label: translate("templates.mediumPage") },
  { value: "thermal", label: translate("templates.mediumThermal") },
] as const satisfies readonly { value: TemplateMedium; label: string }[];
/**
 * Taken from the `value` fields, here "page" or "thermal".
 */
type LayoutMedium = (typeof LAYOUT_MEDIA)[number]["value"];

/** The layouts that the shop's documents can be printed with. */
export function PrintLayoutsPage() {
  // All hooks of the page stand before the early return for a missing permission, since React
  // needs them in the same order on each render. The title is therefore set for a denied user as
  // well.
  usePageHeader({ title: translate("nav.templates") });
  const canView = usePermission("settings.view");
  const [docType, setDocType] = useState<LayoutDocType>("invoice");
  const [medium, setMedium] = useState<LayoutMedium>("page");
  // Returning here also keeps the list component from mounting, so its read does not start for a
  // user who may not view.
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

/**
 * Stays mounted when either picker changes, so the loaded list and an open preview live on while
 * only the filter gets new values.
 */
function Layouts({ docType, medium }: { docType: LayoutDocType; medium: LayoutMedium }) {
  // Read without the document type or medium: the pair is applied below, on the data already here.
  const list = useRead(api.templates.list);
  // One write serves all rows. While it is pending every set default button is disabled, so a
  // second choice cannot be sent before the first has ended.
  const setDefault = useWrite(api.templates.setDefault, "settings");
  // Separate from "settings.view", which opens the page. Without it the rows keep their badges and
  // the preview button.
  const canChoose = usePermission("settings.global");
  const showToast = useToast();
  // Holds the layout that was clicked, and null closes the dialog. Mounting the dialog only when
  // it is set means that no preview is read for the list itself.
  const [previewed, setPreviewed] = useState<ShopTemplate | null>(null);

  const choose = ({ id: templateId, name }: ShopTemplate) =>
    setDefault.mutate(
      { templateId, docType, medium },
      {
        // Only the message is handled here. The badge follows `isDefault` from the list data, so
        // it moves when that data changes and not on the click.
        onSuccess: () =>
          showToast({
            tone: "success",
            message: translate("templates.defaultSet", { name }),
          }),
        onError: (error) => showToast({ tone: "error", message: errorText(error) }),
      },
    );

  // Checks the data and not the pending flag, so layouts that are already loaded stay on screen
  // during a later read.
  if (!list.data) return <RowsPending {...list} title={translate("templates.loadError")} />;
  // Both must match: with "invoice" and "thermal" chosen, an invoice layout for "page" is left
  // out.
  const layouts = list.data.filter((layout) => layout.docType === docType && layout.medium === medium);
  // Means that this pair has no layout, although others may exist, hence a text of its own and not
  // the load error.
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
          <RowName key={layout.id} value={layout.name}>
            <li className="flex min-h-13 max-w-[57rem] items-center gap-2 border-b border-line-soft py-2">
              <div className="min-w-0 flex-1">
                <span className="flex items-center gap-2">
                  <span className="truncate font-medium">{layout.name}</span>
                  {layout.isDefault && (
                    <span
                      className="flex items-center gap-1 text-label text-success-ink"
                      {...guideId("templates.layouts.default-badge")}
                    >
                      <Icon name="check" size={14} />
                      {translate("templates.default")}
                    </span>
                  )}
                  {layout.scope === "custom" && <ToneBadge>{translate("templates.custom")}</ToneBadge>}
                </span>
                {layout.description && (
                  <p className="truncate text-label text-ink-3" title={layout.description}>
                    {layout.description}
                  </p>
                )}
              </div>
              {canChoose && !layout.isDefault && (
                <Button
                  variant="subtle"
                  disabled={setDefault.isPending}
                  onClick={() => choose(layout)}
                  guide="templates.layouts.set-default-btn"
                >
                  {translate("templates.setDefault")}
                </Button>
              )}
              <Button
                variant="ghost"
                onClick={() => setPreviewed(layout)}
                guide="templates.layouts.preview-btn"
              >
                {translate("templates.preview")}
              </Button>
            </li>
          </RowName>
        ))}
      </ul>
      {previewed && (
        <LayoutPreviewModal template={previewed} docType={docType} onClose={() => setPreviewed(null)} />
      )}
    </>
  );
}

interface LayoutPreviewModalProps {
  template: ShopTemplate;
  /**
   * Part of the preview request, so the layout is rendered as this kind of document.
   */
  docType: TemplateDocType;
  onClose: () => void;
}

/** A layout as the shop's own documents would look in it. */
function LayoutPreviewModal({ template, docType, onClose }: LayoutPreviewModalProps) {
  // The dialog tells three outcomes apart: pending shows the spinner, a body shows the document,
  // and neither shows the alert, be it after an error or an empty answer.
  const { data: rendered, isPending } = useRead(api.templates.preview, template.id, {
    docType,
    format: "html",
  });
  // The fallback to an empty list covers the time before the answer and a failed read, so no note
  // is shown then.
  const leftOut = leftOutByShop(rendered?.droppedBindings ?? []);
  return (
    <Modal
      size="lg"
      title={template.name || translate("templates.preview")}
      onClose={onClose}
      guide="templates.layouts.preview-modal"
      footer={
        <Button variant="ghost" onClick={onClose}>
          {translate("common.close")}
        </Button>
      }
    >
      {isPending && <Spinner />}
      {!isPending && !rendered?.body && <p role="alert">{translate("templates.previewError")}</p>}
      {leftOut.length > 0 && (
        <p className="pb-3 text-ink-2" {...guideId("templates.layouts.preview-dropped")}>
          {droppedFieldsNote(leftOut)}
        </p>
      )}
      {rendered?.body && (
        <div className="h-[60vh] border border-line">
          <DocumentPreview rendered={rendered} />
        </div>
      )}
    </Modal>
  );
}
