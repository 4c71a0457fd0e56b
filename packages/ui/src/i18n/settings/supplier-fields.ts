/**
 * Holds no texts, but settings.ts mounts it as supplierFields.
 */
export const supplierFieldsSettings = {};
