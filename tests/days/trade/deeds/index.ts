import type { World } from "../world.ts";
import { cancelBill, cancelBillPayment, correctBill, payBill } from "./bill-changes.ts";
import { payCommission } from "./commission.ts";
import { correctAtTill } from "./correct-at-till.ts";
import { changeDebitNote, returnToSupplier } from "./debit-notes.ts";
import { changeDelivery, deliver } from "./deliveries.ts";
import { changeExpense, payRent, spend } from "./expenses.ts";
import { settleGst } from "./gst.ts";
import { changeCustomer, changeInvoiceBank, changePack, priceLot } from "./office-records.ts";
import { cancelOrder, changeOrder, changeSupplier, order } from "./orders.ts";
import { changePayment, paySupplier, receive } from "./payments.ts";
import { changeReturn, takeBack } from "./returns.ts";
import { layAside, ring, ringAmidChanges, takeUp } from "./ring.ts";
import {
  changeCorrections,
  changeDiscounts,
  changePoints,
  changePrice,
  changeRate,
  changeRounding,
  changeScheme,
  changeStaff,
  changeTills,
  lookElsewhere,
  sellAhead,
  sleepTillMorning,
} from "./rules.ts";
import { enterOldBill, sell, sellFromLots, trustStranger } from "./sell.ts";
import { adjust, countShelf, sendGoods, takeInTransfer } from "./stock.ts";
import { correctAfterChange, saveUnchanged } from "./together.ts";
import { changeVoucher, writeVoucher } from "./vouchers.ts";

/** Everything that moves money or goods, what undoes and corrects it, and how often each comes. */
export const DEEDS: Record<string, [often: number, deed: (world: World) => Promise<unknown>]> = {
  ring: [24, ring],
  ringAmidChanges: [8, ringAmidChanges],
  layAside: [4, layAside],
  takeUp: [6, takeUp],
  sell: [24, sell],
  sellFromLots: [10, sellFromLots],
  enterOldBill: [6, enterOldBill],
  trustStranger: [6, trustStranger],
  payBill: [6, payBill],
  correctBill: [10, correctBill],
  correctAtTill: [8, correctAtTill],
  saveUnchanged: [8, saveUnchanged],
  correctAfterChange: [24, correctAfterChange],
  cancelBill: [6, cancelBill],
  cancelBillPayment: [2, cancelBillPayment],
  takeBack: [14, takeBack],
  changeReturn: [6, changeReturn],
  receive: [14, receive],
  changePayment: [12, changePayment],
  order: [8, order],
  changeOrder: [4, changeOrder],
  cancelOrder: [2, cancelOrder],
  deliver: [24, deliver],
  changeDelivery: [10, changeDelivery],
  returnToSupplier: [10, returnToSupplier],
  changeDebitNote: [6, changeDebitNote],
  paySupplier: [14, paySupplier],
  adjust: [8, adjust],
  countShelf: [12, countShelf],
  sendGoods: [8, sendGoods],
  takeInTransfer: [8, takeInTransfer],
  spend: [8, spend],
  payRent: [6, payRent],
  changeExpense: [6, changeExpense],
  writeVoucher: [12, writeVoucher],
  changeVoucher: [6, changeVoucher],
  payCommission: [4, payCommission],
  settleGst: [6, settleGst],
  changeSupplier: [2, changeSupplier],
  changeCustomer: [2, changeCustomer],
  changePack: [2, changePack],
  changeInvoiceBank: [2, changeInvoiceBank],
  priceLot: [6, priceLot],
  changeRounding: [2, changeRounding],
  changeDiscounts: [2, changeDiscounts],
  changeCorrections: [2, changeCorrections],
  changePoints: [2, changePoints],
  changePrice: [4, changePrice],
  changeRate: [4, changeRate],
  changeScheme: [1, changeScheme],
  changeTills: [2, changeTills],
  sleepTillMorning: [12, sleepTillMorning],
  changeStaff: [2, changeStaff],
  lookElsewhere: [4, lookElsewhere],
  sellAhead: [1, sellAhead],
};
