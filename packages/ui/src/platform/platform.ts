import type { TobrenkBridge } from "#bridge/types.ts";
import type { Edition } from "#shared/server/build-settings.ts";
import type { ClientSurface } from "#shared/server/headers.ts";

/** Whether this platform has the family at all; screens leave out what it has not. */
interface Family {
  readonly supported: boolean;
}

type Billing = TobrenkBridge["billing"];
type Print = TobrenkBridge["print"];

/** What the page asks of the computer it runs on. */
export interface Platform {
  readonly kind: ClientSurface;
  readonly edition: Edition;
  readonly offlineBilling: Family & {
    finalize: Billing["finalizeOffline"];
    createCustomer: Billing["createOfflineCustomer"];
    createEstimate: Billing["createOfflineEstimate"];
    saveDraft: Billing["saveOfflineDraft"];
    noteIssue: Billing["noteIssue"];
    soldLines: Billing["soldLines"];
  };
  readonly db: Family & TobrenkBridge["db"];
  readonly print: Family & {
    readonly pdf: boolean;
    readonly page: boolean;
    printReceipt: Print["receipt"];
    printDocument(
      render: Parameters<Print["document"]>[0]["render"],
      options?: { copies?: number },
    ): Promise<void>;
    /** The saved file's path, or null when the user cancelled. */
    savePdf(html: string, fileName: string): Promise<string | null>;
    printPage(html: string, options?: { copies?: number; deviceName?: string }): Promise<void>;
    listPrinters: Print["listPrinters"];
    openDrawer: Print["openDrawer"];
    test: Print["test"];
    getConfig: Print["getConfig"];
    setConfig: Print["setConfig"];
  };
  readonly auth: Family & TobrenkBridge["auth"];
  readonly device: Family & TobrenkBridge["device"];
  readonly discovery: Family & TobrenkBridge["discovery"];
  readonly updates: Family & TobrenkBridge["updates"];
  readonly media: Family & TobrenkBridge["media"];
  readonly shell: {
    setTitle(title: string): void;
    /** False when the page has to scale its own sizes. */
    setZoomFactor(scale: number): boolean;
  };
}
