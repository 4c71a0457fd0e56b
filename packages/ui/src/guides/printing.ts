/*
 * Describes two dialogs, the print preview and the choice of a printer, as one flat list of guide
 * rows. Controls that share a prefix go through guidesOf, and the picker dialog itself is a single
 * row from guide, because its id begins differently from those of the controls inside it.
 */
import { type GuideRow, guide, guidesOf } from "./registry.ts";

/**
 * The row "printing.modal.picker" needs its place spelled out, or its screen would be read from
 * the id as "modal" and it would stand apart from its own buttons. Both dialogs have a "pdf-btn",
 * kept unique by the middle part of the id, while "(picker)" in the label tells them apart for a
 * reader.
 */
export const printingGuides: GuideRow[] = [
  ...guidesOf({ id: "printing.print", module: "printing", screen: "print" }, [
    ["modal", "modal", "Print", "Shows the document as it will print."],
    ["target", "select", "Where to print", "Sends the document to the receipt roll or to paper. Shown when a receipt printer is set up."],
    ["layout", "select", "Layout", "Prints this document with another of the shop's layouts."],
    ["copies", "input", "Copies", "Up to ten, for the receipt roll only."],
    ["other-printer-btn", "button", "Another printer", "Asks for the printer in place of taking the one that this counter remembers."],
    ["preview-page", "panel", "Paper preview", "The sheet as it will print."],
    ["preview-thermal", "panel", "Receipt preview", "The receipt as it will print."],
    ["dropped", "panel", "Missing fields notice", "Names the fields of the layout that stay empty because the shop has no value for them."],
    ["print-btn", "button", "Print", "Prints the document."],
    ["pdf-btn", "button", "Download PDF", "Saves the document as a PDF file."],
    ["cancel-btn", "button", "Cancel", "Closes the dialog without printing."],
  ]),
  guide("printing.modal.picker", "modal", "Choose a printer", "Asks which printer of this computer prints the document.", { module: "printing", screen: "picker" }),
  ...guidesOf({ id: "printing.picker", module: "printing", screen: "picker" }, [
    ["remember", "input", "Always use this printer", "Prints later documents on this printer without asking."],
    ["confirm", "button", "Print (picker)", "Prints on the chosen printer."],
    ["add-btn", "button", "Add a printer", "Opens the printers in the settings."],
    ["pdf-btn", "button", "Download PDF (picker)", "Saves the document as a file."],
    ["without-btn", "button", "Go on without printing", "Stops asking for a printer after each sale until this computer has one."],
    ["cancel", "button", "Cancel (picker)", "Closes the list without printing."],
  ]),
];
