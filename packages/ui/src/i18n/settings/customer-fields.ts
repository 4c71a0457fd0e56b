export const customerFieldsSettings = {};
