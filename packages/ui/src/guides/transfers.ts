import { type GuideRow, guide } from "./registry.ts";

export const transfersGuides: GuideRow[] = [
  guide("transfers.list.tab-all", "button", "All", "Everything sent from or to this branch."),
  guide("transfers.list.tab-incoming", "button", "Coming in", "Stock that other branches sent here."),
  guide("transfers.list.tab-outgoing", "button", "Sent", "Stock that this branch sent to others."),
  guide(
    "transfers.list.send",
    "button",
    "Send Stock",
    "Sends stock of this branch to another one on a delivery challan.",
  ),
  guide(
    "transfers.list.row",
    "table",
    "Transfer",
    "Opens the transfer, to receive or cancel it while it is on its way.",
  ),
  guide("transfers.send-modal.dialog", "modal", "Send stock", "Which items go to which branch."),
  guide(
    "transfers.send-modal.to",
    "select",
    "Send to",
    "The branch that gets the stock. Only branches of the same GST registration are offered.",
  ),
  guide(
    "transfers.send-modal.add-item",
    "input",
    "Add an item",
    "Finds an item by name, code or barcode and adds it to the transfer.",
  ),
  guide(
    "transfers.send-modal.entry-qty",
    "input",
    "Quantity",
    "How many of the item that was added last, or of the next one.",
  ),
  guide("transfers.send-modal.qty", "input", "Quantity", "How much is sent, no more than there is on hand."),
  guide("transfers.send-modal.remove", "button", "Remove line", "Takes the item out of the transfer."),
  guide("transfers.send-modal.note", "input", "Note", "Something for the other branch to know."),
  guide(
    "transfers.send-modal.submit",
    "button",
    "Send",
    "Takes the stock off this branch’s shelf. It is in transit until the other branch receives it.",
  ),
  guide("transfers.view-modal.dialog", "modal", "Transfer", "What was sent, and what arrived of it."),
  guide(
    "transfers.view-modal.arrived",
    "input",
    "Arrived",
    "How much arrived. What is missing is recorded as lost on the way.",
  ),
  guide("transfers.view-modal.note", "input", "Receipt note", "Something to keep about what arrived."),
  guide("transfers.view-modal.receive", "button", "Receive", "Puts what arrived on this branch’s shelf."),
  guide(
    "transfers.view-modal.cancel",
    "button",
    "Cancel Transfer",
    "Asks before the goods go back to the branch that sent them.",
  ),
  guide(
    "transfers.view-modal.cancel-confirm",
    "button",
    "Confirm cancel",
    "Puts the goods back on the sender’s shelf at the cost they left with.",
  ),
];
