/*
 * Shows one layout in a dialog, rendered as HTML by the API for the given document type. The
 * answer drives the body: a spinner while it is pending, an alert if no body came, otherwise the
 * document, with a note above it when fields were left out.
 */
import type { ShopTemplate, TemplateDocType } from "#shared/templates/definition.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { DocumentPreview } from "#ui/printing/document-preview.tsx";
import { droppedFieldsNote, leftOutByShop } from "#ui/printing/left-out-fields.ts";

interface LayoutPreviewModalProps {
  template: ShopTemplate;
  docType: TemplateDocType;
  onClose: () => void;
}

/** A layout as the shop's own documents would look in it. */
export function LayoutPreviewModal({ template, docType, onClose }: LayoutPreviewModalProps) {
  // A failed read and an answer without a body end alike: nothing is pending, `body` is missing,
  // and the alert shows.
  const { data: rendered, isPending } = useRead(api.templates.preview, template.id, {
    docType,
    format: "html",
  });
  // Until an answer is there the list is empty, so the note stays away during loading and after an
  // error.
  const leftOut = leftOutByShop(rendered?.droppedBindings ?? []);
  return (
    <Modal
      open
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
