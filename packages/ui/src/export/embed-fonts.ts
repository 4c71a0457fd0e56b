/** For every document that leaves the page for paper. The fonts are loaded when the first one does. */
export async function embedDocumentFonts(html: string): Promise<string> {
  const [{ withDocumentFonts }, { scriptFontFaces }] = await Promise.all([
    import("./document-fonts.ts"),
    import("./script-fonts.ts"),
  ]);
  return withDocumentFonts(html, await scriptFontFaces(html));
}
