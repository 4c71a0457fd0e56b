/** Offers a file that was made in the page. */
export function downloadBlob(blob: Blob, fileName: string): void {
  const url = URL.createObjectURL(blob);
  const link = document.createElement("a");
  link.href = url;
  link.download = fileName;
  link.click();
  URL.revokeObjectURL(url);
}

/** Saves a file that its address holds, in base64. Followed as a link, such an address may have 2 MB at most. */
export function downloadDataUrl(url: string, fileName: string): void {
  const [type, contents = ""] = url.slice("data:".length).split(";base64,");
  const bytes = Uint8Array.from(atob(contents), (character) => character.charCodeAt(0));
  downloadBlob(new Blob([bytes], { type }), fileName);
}

const XLSX_TYPE = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

export const downloadXlsx = (parts: Uint8Array<ArrayBuffer>[], fileName: string) =>
  downloadBlob(new Blob(parts, { type: XLSX_TYPE }), fileName);
