export const expenseFieldsSettings = {};
