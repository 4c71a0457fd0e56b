import { type GuideRow, guide } from "./registry.ts";

const print = { module: "printing", screen: "print" };
const picker = { module: "printing", screen: "picker" };

export const printingGuides: GuideRow[] = [
  guide("printing.print.modal", "modal", "Print", "Shows the document as it will print.", print),
  guide(
    "printing.print.target",
    "select",
    "Where to print",
    "Sends the document to the receipt roll or to paper. Shown when a receipt printer is set up.",
    print,
  ),
  guide(
    "printing.print.layout",
    "select",
    "Layout",
    "Prints this document with another of the shop's layouts.",
    print,
  ),
  guide("printing.print.copies", "input", "Copies", "Up to ten, for the receipt roll only.", print),
  guide(
    "printing.print.other-printer-btn",
    "button",
    "Another printer",
    "Asks for the printer in place of taking the one that this counter remembers.",
    print,
  ),
  guide("printing.print.preview-page", "panel", "Paper preview", "The sheet as it will print.", print),
  guide("printing.print.preview-thermal", "panel", "Receipt preview", "The receipt as it will print.", print),
  guide(
    "printing.print.dropped",
    "panel",
    "Missing fields notice",
    "Names the fields of the layout that stay empty because the shop has no value for them.",
    print,
  ),
  guide("printing.print.print-btn", "button", "Print", "Prints the document.", print),
  guide("printing.print.pdf-btn", "button", "Download PDF", "Saves the document as a PDF file.", print),
  guide("printing.print.cancel-btn", "button", "Cancel", "Closes the dialog without printing.", print),
  guide(
    "printing.modal.picker",
    "modal",
    "Choose a printer",
    "Asks which printer of this computer prints the document.",
    picker,
  ),
  guide(
    "printing.picker.remember",
    "input",
    "Always use this printer",
    "Prints later documents on this printer without asking.",
    picker,
  ),
  guide("printing.picker.confirm", "button", "Print (picker)", "Prints on the chosen printer.", picker),
  guide("printing.picker.add-btn", "button", "Add a printer", "Opens the printers in the settings.", picker),
  guide(
    "printing.picker.pdf-btn",
    "button",
    "Download PDF (picker)",
    "Saves the document as a file.",
    picker,
  ),
  guide(
    "printing.picker.without-btn",
    "button",
    "Go on without printing",
    "Stops asking for a printer after each sale until this computer has one.",
    picker,
  ),
  guide("printing.picker.cancel", "button", "Cancel (picker)", "Closes the list without printing.", picker),
];
