import { readStored, writeStored } from "#ui/lib/stored.ts";

export type VoucherMode = "simple" | "accountant";

const keyOf = (userId: string) => `tobrenk.voucherMode:${userId}`;

/** How this person enters vouchers; everyone begins with the accountant's grid. */
export const readVoucherMode = (userId: string): VoucherMode =>
  readStored(keyOf(userId)) === "simple" ? "simple" : "accountant";

export const writeVoucherMode = (userId: string, mode: VoucherMode) => writeStored(keyOf(userId), mode);
