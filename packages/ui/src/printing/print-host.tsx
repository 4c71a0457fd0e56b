import { useFreshRenders } from "./fresh-renders.ts";
import { PrinterPickerDialog } from "./printer-picker-dialog.tsx";

/** What printing needs once in the page, whichever screen prints. */
export function PrintHost() {
  useFreshRenders();
  return <PrinterPickerDialog />;
}
