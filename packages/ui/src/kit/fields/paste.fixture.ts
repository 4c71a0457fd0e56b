/** Into the field with the focus. The clipboard itself belongs to every page of the browser, also to those of other tests. */
export function paste(text: string): void {
  const clipboardData = new DataTransfer();
  clipboardData.setData("text", text);
  document.activeElement?.dispatchEvent(
    new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true }),
  );
}
