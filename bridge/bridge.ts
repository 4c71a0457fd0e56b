/*
 * Builds the object through which the page reaches the main process, grouped into families of
 * methods. A request passes its arguments by position to invoke and returns that promise as it is,
 * so answers and failures reach the caller unchanged. Subscriptions go through subscribe and
 * return the function that ends them. The bridge itself keeps no state between calls.
 */
import type { DeviceState } from "#shared/sync/device-state.ts";
import { IPC_CHANNELS as CHANNELS } from "./channels.ts";
import type { BridgeTransport, TobrenkBridge } from "./types.ts";

/** Each operation is one call on one fixed channel. What it may carry is checked by the handler in the main process. */
export function createBridge({
  invoke,
  subscribe,
}: Pick<BridgeTransport, "invoke" | "subscribe">): TobrenkBridge {
  // A new request needs a channel of its own in the table and a signature in TobrenkBridge; the
  // bridge's test fails if a channel is shared or left unused.
  return {
    kind: "desktop",
    billing: {
      // The answer may be a reckoning instead of a bill when the cart carries an agreed total. The
      // bridge does not tell them apart; the caller has to.
      finalizeOffline: (cart) => invoke(CHANNELS.billingFinalizeOffline, cart),
      createOfflineCustomer: (draft) => invoke(CHANNELS.billingCreateOfflineCustomer, draft),
      createOfflineEstimate: (draft) => invoke(CHANNELS.billingCreateOfflineEstimate, draft),
      saveOfflineDraft: (cart) => invoke(CHANNELS.billingSaveOfflineDraft, cart),
      noteIssue: (lineIds, isSent) => invoke(CHANNELS.billingNoteIssue, lineIds, isSent),
      soldLines: (lineIds) => invoke(CHANNELS.billingSoldLines, lineIds),
    },
    db: {
      items: (query) => invoke(CHANNELS.mirrorItems, query),
      itemsByIds: (ids) => invoke(CHANNELS.mirrorItemsByIds, ids),
      customers: (query) => invoke(CHANNELS.mirrorCustomers, query),
      // Null is a regular answer here, as it is for a single bill, and not a failure.
      customer: (id) => invoke(CHANNELS.mirrorCustomer, id),
      priceTiers: () => invoke(CHANNELS.mirrorPriceTiers),
      settings: () => invoke(CHANNELS.mirrorSettings),
      bills: (query) => invoke(CHANNELS.mirrorBills, query),
      bill: (reference) => invoke(CHANNELS.mirrorBill, reference),
      estimates: (query) => invoke(CHANNELS.mirrorEstimates, query),
      templates: () => invoke(CHANNELS.mirrorTemplates),
      savedAddresses: (query) => invoke(CHANNELS.mirrorSavedAddresses, query),
      invoiceSeries: () => invoke(CHANNELS.mirrorInvoiceSeries),
      waiting: () => invoke(CHANNELS.mirrorWaiting),
      moneyAccounts: () => invoke(CHANNELS.mirrorMoneyAccounts),
    },
    print: {
      receipt: (data) => invoke(CHANNELS.printReceipt, data),
      document: (payload) => invoke(CHANNELS.printDocument, payload),
      pdf: (payload) => invoke(CHANNELS.printPdf, payload),
      page: (payload) => invoke(CHANNELS.printPage, payload),
      listPrinters: () => invoke(CHANNELS.printListPrinters),
      openDrawer: () => invoke(CHANNELS.printOpenDrawer),
      test: (printer) => invoke(CHANNELS.printTest, printer),
      getConfig: () => invoke(CHANNELS.printerConfigGet),
      // Answers with a configuration as well, so the caller need not ask for it again.
      setConfig: (config) => invoke(CHANNELS.printerConfigSet, config),
    },
    auth: {
      listUsers: () => invoke(CHANNELS.authListUsers),
      verifyPin: (userId, pin) => invoke(CHANNELS.authVerifyPin, userId, pin),
      localSession: () => invoke(CHANNELS.authLocalSession),
      signOutLocal: () => invoke(CHANNELS.authSignOutLocal),
      counterContext: () => invoke(CHANNELS.authCounterContext),
      // The wrapper drops whatever the message carries. A page that wants to know the new session
      // has to ask for it with localSession.
      onSessionChanged: (listener) => subscribe(CHANNELS.authSessionChanged, () => listener()),
    },
    device: {
      state: () => invoke(CHANNELS.deviceState),
      // Forwards just as many arguments as were given: a call with only a display name sends one,
      // with no undefined values after it.
      enrol: (...given) => invoke(CHANNELS.deviceEnrol, ...given),
      sync: () => invoke(CHANNELS.deviceSync),
      believeClock: (clock) => invoke(CHANNELS.deviceBelieveClock, clock),
      closeNotice: (id) => invoke(CHANNELS.deviceCloseNotice, id),
      // A function of its own for each subscription, so that one listener subscribed twice is called twice.
      onStateChanged: (listener) =>
        subscribe<DeviceState>(CHANNELS.deviceStateChanged, (state) => listener(state)),
    },
    discovery: {
      browse: () => invoke(CHANNELS.discoveryBrowse),
      // A wrong code or a silent server comes back as the text "bad-code" or "no-answer", so
      // callers must check the answer and not only catch errors.
      pair: (code) => invoke(CHANNELS.discoveryPair, code),
      paired: () => invoke(CHANNELS.discoveryPaired),
      // Unlike enrol, this always sends two arguments; the approval is undefined when the caller
      // gave none.
      use: (origin, approval) => invoke(CHANNELS.discoveryUse, origin, approval),
      forget: () => invoke(CHANNELS.discoveryForget),
    },
    updates: {
      status: () => invoke(CHANNELS.updateStatus),
      check: () => invoke(CHANNELS.updateCheck),
      install: () => invoke(CHANNELS.updateInstall),
    },
    media: {
      // The bytes cross as a copy like every other value, so a large file takes its memory twice
      // for a while.
      upload: (uploadUrl, contentType, bytes) => invoke(CHANNELS.mediaUpload, uploadUrl, contentType, bytes),
    },
    shell: {
      setTitle: (title) => invoke(CHANNELS.shellSetTitle, title),
      // Answers directly and not with a promise, whatever the factor. It uses no channel, and
      // false leaves the scaling to the page.
      setZoomFactor: () => false,
    },
  };
}
