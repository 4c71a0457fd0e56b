/** Purchases list, purchase edit, delivery detail, attachments. */
export const purchases = {
  edit: {
    lockedLine: "Locked — some of this stock has already left the shelf",
  },
  attachments: {
    hint: "PDF or image, up to 10MB each",
    wrongType: "Attach a PDF or an image (JPG, PNG, WEBP or HEIC).",
    tooLarge: "That file is over 10MB. Attach a smaller scan or photo.",
    full: "This delivery already holds the maximum of 10 files. Remove one first.",
    postedButUploadFailed:
      "The delivery was posted, but some files could not be attached. Open it to try again.",
    empty: "No files attached",
  },
  sort: {
    receivedAt: "Received date",
    receiptNumber: "GRN number",
    supplier: "Supplier",
  },
  sortTrigger: {
    receivedAt: "Received",
    receiptNumber: "GRN #",
    supplier: "Supplier",
  },
  filter: {
    sourceAll: "All",
    sourceOrdered: "Against an order",
    sourceDirect: "No order",
  },
  col: {
    poNumber: "PO #",
    supplier: "Supplier",
    date: "Received",
    items: "Items",
    value: "Value",
    payment: "Payment",
  },
};
