const ORDERS = "/purchase-orders";
const RETURNS = "/purchase-returns";

/** On the path of the orders: which one stands open. */
export const OPEN_ORDER_PARAM = "order";

/** On the path of the purchases: which delivery stands open. */
export const OPEN_PURCHASE_PARAM = "purchase";

/** On the path of a new order: whom it is for. */
export const ORDER_SUPPLIER_PARAM = "supplier";

export const PURCHASE_ORDER_ROUTES = {
  list: ORDERS,
  new: `${ORDERS}/new`,
  newFor: (supplierId: string) => `${ORDERS}/new?${ORDER_SUPPLIER_PARAM}=${encodeURIComponent(supplierId)}`,
  /** Goods that arrive without an order. */
  receive: `${ORDERS}/receive`,
  receiveOn: (orderId: string) => `${ORDERS}/${encodeURIComponent(orderId)}/receive`,
  receiveOnPattern: `${ORDERS}/:id/receive`,
  edit: (orderId: string) => `${ORDERS}/${encodeURIComponent(orderId)}`,
  editPattern: `${ORDERS}/:id`,
  /** The order beside the list. */
  open: (orderId: string) => `${ORDERS}?${OPEN_ORDER_PARAM}=${encodeURIComponent(orderId)}`,
  purchases: "/purchases",
  /** The delivery beside the purchases. */
  openPurchase: (receiptId: string) => `/purchases?${OPEN_PURCHASE_PARAM}=${encodeURIComponent(receiptId)}`,
} as const;

/** On the path of a new return: the delivery that the goods came in. */
export const RETURN_RECEIPT_PARAM = "receipt";
/** On the path of the returns: which one stands open. */
export const OPEN_RETURN_PARAM = "return";
/** On the path of the returns, with the value "1": asks for the delivery at once. */
export const RETURN_NEW_PARAM = "new";

export const PURCHASE_RETURN_ROUTES = {
  list: RETURNS,
  new: `${RETURNS}/new`,
  newFor: (receiptId: string) => `${RETURNS}/new?${RETURN_RECEIPT_PARAM}=${encodeURIComponent(receiptId)}`,
  edit: `${RETURNS}/:returnId/edit`,
  editFor: (returnId: string) => `${RETURNS}/${encodeURIComponent(returnId)}/edit`,
  /** The debit note beside the list. */
  open: (returnId: string) => `${RETURNS}?${OPEN_RETURN_PARAM}=${encodeURIComponent(returnId)}`,
  pickReceipt: `${RETURNS}?${RETURN_NEW_PARAM}=1`,
} as const;
