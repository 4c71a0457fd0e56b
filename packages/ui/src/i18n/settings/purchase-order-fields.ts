export const purchaseOrderFieldsSettings = {};
