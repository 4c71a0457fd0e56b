export const salespersonFieldsSettings = {};
