/** Offers a file that was made in the page. */
export function downloadBlob(blob: Blob, fileName: string): void {
  const url = URL.createObjectURL(blob);
  const link = document.createElement("a");
  link.href = url;
  link.download = fileName;
  link.click();
  URL.revokeObjectURL(url);
}

const XLSX_TYPE = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

export const downloadXlsx = (parts: Uint8Array<ArrayBuffer>[], fileName: string) =>
  downloadBlob(new Blob(parts, { type: XLSX_TYPE }), fileName);
