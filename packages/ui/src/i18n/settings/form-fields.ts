export const formFieldsSettings = {};
