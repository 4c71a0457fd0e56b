import { useEffect, useState } from "react";
import type { RenderResult } from "#shared/printing/payloads.ts";
import { embedDocumentFonts } from "#ui/export/embed-fonts.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { sheetPreviewHtml } from "./sheet-preview.ts";

/** The document with its fonts, once they are in it; nothing before. */
export function useDocumentFonts(html: string): string | undefined {
  const [embedded, setEmbedded] = useState<{ of: string; html: string }>();
  useEffect(() => {
    let current = true;
    void embedDocumentFonts(html).then((result) => {
      if (current) setEmbedded({ of: html, html: result });
    });
    return () => {
      current = false;
    };
  }, [html]);
  return embedded?.of === html ? embedded.html : undefined;
}

/** Paper or roll as it will come out of the printer. Both fill their place and scroll inside. */
export function DocumentPreview({ rendered }: { rendered: RenderResult }) {
  return rendered.format === "html" ? (
    <SheetPreview html={rendered.body} />
  ) : (
    <RollPreview text={rendered.body} />
  );
}

function SheetPreview({ html }: { html: string }) {
  const withFonts = useDocumentFonts(html);
  const [width, setWidth] = useState(0);
  return (
    <iframe
      ref={(frame) => setWidth(frame?.clientWidth ?? 0)}
      title={translate("printing.preview")}
      // Nothing is allowed: no scripts, forms or navigation.
      sandbox=""
      srcDoc={withFonts && width > 0 ? sheetPreviewHtml(withFonts, width) : ""}
      className="size-full bg-[white]"
      {...guideId("printing.print.preview-page")}
    />
  );
}

function RollPreview({ text }: { text: string }) {
  return (
    <div className="size-full overflow-y-auto py-4" {...guideId("printing.print.preview-thermal")}>
      <pre className="mx-auto w-fit bg-[white] px-4 py-6 font-mono text-label text-[black]">{text}</pre>
    </div>
  );
}
