/*
 * Supplies the help texts for moving stock between branches, as one array made of three groups:
 * the list, the dialog that sends and the dialog that shows a transfer. Together they tell one
 * course of events: sending takes stock off the sender's shelf, it is then in transit, and it ends
 * by being received or cancelled.
 */
import { type GuideRow, guidesOf } from "./registry.ts";

/**
 * The ids "dialog" and "note" appear in both dialogs with different meanings, so each group has to
 * keep its own screen name. The quantities follow from one another: if 10 are sent and 8 are
 * entered as arrived, the text promises that 8 go on the shelf and 2 are recorded as lost.
 */
export const transfersGuides: GuideRow[] = [
  ...guidesOf("transfers.list", [
    ["tab-all", "button", "All", "Everything sent from or to this branch."],
    ["tab-incoming", "button", "Coming in", "Stock that other branches sent here."],
    ["tab-outgoing", "button", "Sent", "Stock that this branch sent to others."],
    ["send", "button", "Send Stock", "Sends stock of this branch to another one on a delivery challan."],
    ["row", "table", "Transfer", "Opens the transfer, to receive or cancel it while it is on its way."],
  ]),
  ...guidesOf("transfers.send-modal", [
    ["dialog", "modal", "Send stock", "Which items go to which branch."],
    ["to", "select", "Send to", "The branch that gets the stock. Only branches of the same GST registration are offered."],
    ["add-item", "input", "Add an item", "Finds an item by name, code or barcode and adds it to the transfer."],
    ["entry-qty", "input", "Quantity", "How many of the item that was added last, or of the next one."],
    ["qty", "input", "Quantity", "How much is sent, no more than there is on hand."],
    ["remove", "button", "Remove line", "Takes the item out of the transfer."],
    ["note", "input", "Note", "Something for the other branch to know."],
    ["submit", "button", "Send", "Takes the stock off this branch’s shelf. It is in transit until the other branch receives it."],
  ]),
  ...guidesOf("transfers.view-modal", [
    ["dialog", "modal", "Transfer", "What was sent, and what arrived of it."],
    ["arrived", "input", "Arrived", "How much arrived. What is missing is recorded as lost on the way."],
    ["note", "input", "Receipt note", "Something to keep about what arrived."],
    ["receive", "button", "Receive", "Puts what arrived on this branch’s shelf."],
    ["cancel", "button", "Cancel Transfer", "Asks before the goods go back to the branch that sent them."],
    ["cancel-confirm", "button", "Confirm cancel", "Puts the goods back on the sender’s shelf at the cost they left with."],
  ]),
];
