/**
 * Holds no texts, but settings.ts imports it for its purchase_receiptFields group.
 */
export const purchaseReceiptFieldsSettings = {};
