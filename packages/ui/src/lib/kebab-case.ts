/** "salesReturn" becomes "sales-return", as guide ids are written. */
export const kebabCase = (name: string) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
