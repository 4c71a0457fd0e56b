import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import type { PrinterConfig, PrinterEntry, SystemPrinter } from "#shared/printing/config.ts";
import type {
  PrintDocumentPayload,
  PrintPagePayload,
  PrintPdfPayload,
  ReceiptData,
} from "#shared/printing/payloads.ts";
import type { PairedServer, ServerCandidate, ServerChoice } from "#shared/server/candidates.ts";
import type { UpdateStatus } from "#shared/server/updates.ts";
import type {
  CounterContext,
  CounterUser,
  LocalSession,
  PinVerifyResult,
} from "#shared/staff/local-session.ts";
import type { ApprovalQuestion, ManagerApproval } from "#shared/staff/manager-approval.ts";
import type { ClockName, DeviceState } from "#shared/sync/device-state.ts";
import type { KeptBill } from "#shared/sync/kept-bills.ts";
import type {
  OfflineBill,
  OfflineCart,
  OfflineCustomerDraft,
  OfflineEstimate,
  OfflineEstimateDraft,
  OfflineReckoning,
  OfflineSavedDraft,
  OfflineSavedDraftCart,
  SoldLine,
} from "#shared/sync/offline-documents.ts";
import type {
  SyncBill,
  SyncCustomer,
  SyncInvoiceSeries,
  SyncItem,
  SyncMoneyAccount,
  SyncPriceTier,
  SyncSavedAddress,
  SyncTemplate,
} from "#shared/sync/tables.ts";

import type { WaitingDocument } from "#shared/sync/waiting-documents.ts";

/** How the shell carries the bridge's calls. Values cross as copies of plain data. */
export interface BridgeTransport {
  invoke<Answer>(channel: string, ...args: unknown[]): Promise<Answer>;
  send(channel: string, payload: unknown): void;
  /** Gives the function that removes exactly this listener. */
  subscribe<Payload>(channel: string, listener: (payload: Payload) => void): () => void;
}

export interface MirrorSearch {
  search?: string;
  limit?: number;
}

export interface ItemSearch extends MirrorSearch {
  status?: string;
  categoryId?: string;
}

/** A mirrored bill, or one made on this counter. */
export type MirrorBill = SyncBill & {
  pendingSync: boolean;
  /** One made here as its customer got it; read with a single bill. */
  issued?: OfflineBill;
  /** What the server has told of one beside its goods and sums; read with a single bill. */
  kept?: KeptBill;
  /** Its paper may name another GSTIN of the shop than this counter's; read with a single bill. */
  isOfOtherGstin?: true;
};

/** An estimate made on this counter, with the bill that it became. */
export type MirrorEstimate = OfflineEstimate & {
  convertedBillId: string | null;
  /** Since then others may have billed or changed it; null while it waits here. */
  deliveredAt: string | null;
  /** As it was last seen at the server. */
  changed?: EstimateDetailResponse;
};

/** Dispatched on the page's window, with the path, when the person has saved a file that the page offered; with null when that failed. */
export type FileSavedEvent = "tobrenk:file-saved";

/** Only a bill whose total was agreed can come to another one: it is not issued then. */
type OfflineAnswer<Cart extends OfflineCart> = Cart extends { agreedTotal: string }
  ? OfflineBill | OfflineReckoning
  : OfflineBill;

/** What the page finds as `window.tobrenk`. */
export interface TobrenkBridge {
  kind: "desktop";
  billing: {
    finalizeOffline<Cart extends OfflineCart>(cart: Cart): Promise<OfflineAnswer<Cart>>;
    createOfflineCustomer(draft: OfflineCustomerDraft): Promise<SyncCustomer>;
    createOfflineEstimate(draft: OfflineEstimateDraft): Promise<OfflineEstimate>;
    saveOfflineDraft(cart: OfflineSavedDraftCart): Promise<OfflineSavedDraft>;
    /**
     * Before the server is asked to number a bill or draft of these lines, and again when it has not done so. True when
     * it was asked before.
     */
    noteIssue(lineIds: readonly string[], isSent: boolean): Promise<boolean>;
    /** Which of these lines of the page's bills were sold on this counter. */
    soldLines(lineIds: readonly string[]): Promise<SoldLine[]>;
  };
  db: {
    items(query: ItemSearch): Promise<SyncItem[]>;
    itemsByIds(ids: string[]): Promise<SyncItem[]>;
    customers(query: MirrorSearch): Promise<SyncCustomer[]>;
    customer(id: string): Promise<SyncCustomer | null>;
    priceTiers(): Promise<SyncPriceTier[]>;
    settings(): Promise<Record<string, unknown>>;
    bills(query: MirrorSearch): Promise<MirrorBill[]>;
    bill(reference: { id?: string; number?: string }): Promise<MirrorBill | null>;
    /** Those made on this counter, the newest first. */
    estimates(query: MirrorSearch): Promise<MirrorEstimate[]>;
    templates(): Promise<SyncTemplate[]>;
    savedAddresses(query: MirrorSearch): Promise<SyncSavedAddress[]>;
    invoiceSeries(): Promise<SyncInvoiceSeries[]>;
    /** What was made here and has not reached the server, the refused ones first. */
    waiting(): Promise<WaitingDocument[]>;
    moneyAccounts(): Promise<SyncMoneyAccount[]>;
  };
  print: {
    receipt(data: ReceiptData): Promise<void>;
    document(payload: PrintDocumentPayload): Promise<void>;
    /** The path of the saved file, or null when the person cancelled. */
    pdf(payload: PrintPdfPayload): Promise<string | null>;
    page(payload: PrintPagePayload): Promise<void>;
    listPrinters(): Promise<SystemPrinter[]>;
    openDrawer(): Promise<void>;
    test(printer: PrinterEntry): Promise<void>;
    getConfig(): Promise<PrinterConfig>;
    setConfig(config: PrinterConfig): Promise<PrinterConfig>;
  };
  auth: {
    listUsers(): Promise<CounterUser[]>;
    verifyPin(userId: string, pin: string): Promise<PinVerifyResult>;
    localSession(): Promise<LocalSession | null>;
    signOutLocal(): Promise<void>;
    counterContext(): Promise<CounterContext>;
    onSessionChanged(listener: () => void): () => void;
  };
  device: {
    state(): Promise<DeviceState>;
    /** A counter leaves its shop for another one only when that is approved. */
    enrol(
      displayName: string,
      approval?: ManagerApproval,
      branchId?: string,
    ): Promise<DeviceState | ApprovalQuestion>;
    sync(): Promise<DeviceState>;
    /** Documents get their day from that one, as long as the two are so far apart. */
    believeClock(clock: ClockName): Promise<DeviceState>;
    /** Somebody who may has dealt with it. */
    closeNotice(id: string): Promise<DeviceState>;
    onStateChanged(listener: (state: DeviceState) => void): () => void;
  };
  discovery: {
    browse(): Promise<ServerCandidate[]>;
    pair(code: string): Promise<ServerCandidate | "bad-code" | "no-answer">;
    paired(): Promise<PairedServer | null>;
    use(origin: string, approval?: ManagerApproval): Promise<ServerChoice>;
    forget(): Promise<void>;
  };
  updates: {
    status(): Promise<UpdateStatus>;
    check(): Promise<UpdateStatus>;
    install(): Promise<boolean>;
  };
  media: {
    upload(uploadUrl: string, contentType: string, bytes: Uint8Array): Promise<void>;
  };
  shell: {
    setTitle(title: string): Promise<void>;
    /** False when the window does not zoom, so that the page scales itself. */
    setZoomFactor(factor: number): boolean;
  };
}
