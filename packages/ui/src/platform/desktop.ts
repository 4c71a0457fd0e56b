import { BUILD_SETTINGS } from "#shared/server/build-settings.ts";
import { callCleaned, getBridge } from "./bridge.ts";
import type { Platform } from "./platform.ts";

/** The counter's computer, through the main process. */
export const DesktopPlatform: Platform = {
  kind: "desktop",
  edition: BUILD_SETTINGS.edition,
  offlineBilling: {
    supported: true,
    finalize: (cart) => callCleaned(() => getBridge().billing.finalizeOffline(cart)),
    createCustomer: (draft) => callCleaned(() => getBridge().billing.createOfflineCustomer(draft)),
    createEstimate: (draft) => callCleaned(() => getBridge().billing.createOfflineEstimate(draft)),
    saveDraft: (cart) => callCleaned(() => getBridge().billing.saveOfflineDraft(cart)),
    noteIssue: (lineIds, isSent) => getBridge().billing.noteIssue(lineIds, isSent),
    soldLines: (lineIds) => getBridge().billing.soldLines(lineIds),
  },
  db: {
    supported: true,
    items: (query) => callCleaned(() => getBridge().db.items(query)),
    itemsByIds: (ids) => callCleaned(() => getBridge().db.itemsByIds(ids)),
    customers: (query) => callCleaned(() => getBridge().db.customers(query)),
    customer: (id) => callCleaned(() => getBridge().db.customer(id)),
    priceTiers: () => callCleaned(() => getBridge().db.priceTiers()),
    settings: () => callCleaned(() => getBridge().db.settings()),
    bills: (query) => callCleaned(() => getBridge().db.bills(query)),
    bill: (ref) => callCleaned(() => getBridge().db.bill(ref)),
    estimates: (query) => callCleaned(() => getBridge().db.estimates(query)),
    templates: () => callCleaned(() => getBridge().db.templates()),
    savedAddresses: (query) => callCleaned(() => getBridge().db.savedAddresses(query)),
    invoiceSeries: () => callCleaned(() => getBridge().db.invoiceSeries()),
    waiting: () => callCleaned(() => getBridge().db.waiting()),
    moneyAccounts: () => callCleaned(() => getBridge().db.moneyAccounts()),
  },
  print: {
    supported: true,
    pdf: true,
    page: true,
    printReceipt: (data) => getBridge().print.receipt(data),
    // Copies and printer are left out when not given: the main process then takes its own.
    printDocument: (render, { copies } = {}) =>
      getBridge().print.document({ render, ...(copies !== undefined && { copies }) }),
    savePdf: (html, fileName) => getBridge().print.pdf({ html, fileName }),
    printPage: (html, { copies, deviceName } = {}) =>
      getBridge().print.page({
        html,
        ...(copies !== undefined && { copies }),
        ...(deviceName !== undefined && { deviceName }),
      }),
    listPrinters: () => getBridge().print.listPrinters(),
    openDrawer: () => getBridge().print.openDrawer(),
    test: (printer) => getBridge().print.test(printer),
    getConfig: () => getBridge().print.getConfig(),
    setConfig: (config) => getBridge().print.setConfig(config),
  },
  auth: {
    supported: true,
    listUsers: () => getBridge().auth.listUsers(),
    verifyPin: (userId, pin) => getBridge().auth.verifyPin(userId, pin),
    localSession: () => getBridge().auth.localSession(),
    signOutLocal: () => getBridge().auth.signOutLocal(),
    counterContext: () => getBridge().auth.counterContext(),
    onSessionChanged: (listener) => getBridge().auth.onSessionChanged(listener),
  },
  device: {
    supported: true,
    state: () => getBridge().device.state(),
    enrol: (...given) => getBridge().device.enrol(...given),
    sync: () => getBridge().device.sync(),
    believeClock: (clock) => getBridge().device.believeClock(clock),
    closeNotice: (id) => getBridge().device.closeNotice(id),
    onStateChanged: (listener) => getBridge().device.onStateChanged(listener),
  },
  discovery: {
    supported: true,
    browse: () => getBridge().discovery.browse(),
    pair: (code) => getBridge().discovery.pair(code),
    paired: () => getBridge().discovery.paired(),
    use: (origin, approval) => getBridge().discovery.use(origin, approval),
    forget: () => getBridge().discovery.forget(),
  },
  updates: {
    supported: true,
    status: () => getBridge().updates.status(),
    check: () => getBridge().updates.check(),
    install: () => getBridge().updates.install(),
  },
  media: {
    supported: true,
    upload: (uploadUrl, contentType, bytes) => getBridge().media.upload(uploadUrl, contentType, bytes),
  },
  shell: {
    setTitle: (title) => void getBridge().shell.setTitle(title),
    setZoomFactor: (scale) => getBridge().shell.setZoomFactor(scale),
  },
};
