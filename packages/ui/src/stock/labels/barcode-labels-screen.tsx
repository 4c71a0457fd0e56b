/*
 * Collects items in a queue with a number of copies each, and prints their labels in a chosen size
 * and layout. The item list, the selector and the scanner feed that one queue, and the totals, the
 * warning and the print sheet are derived from it on each render. Printing first checks for
 * missing barcodes and may open a dialog; then the queue and the prices are read again, and a
 * print request mounts the sheet. Only after the sheet is in the page does an effect open the
 * browser's print dialog. Generating barcodes from the dialog joins the same path.
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { useStore } from "zustand";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useHandedIds } from "#ui/bulk/handed-ids.ts";
import { branchViewStore } from "#ui/data/branch-view.ts";
import { useItemList } from "#ui/data/items.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import { useWrite } from "#ui/data/writes.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { newLookups } from "#ui/goods/lookups.ts";
import { namesOf } from "#ui/goods/names-of.ts";
import { useAddByCode } from "#ui/goods/use-add-by-code.ts";
import { useScanner } from "#ui/goods/use-scanner.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { SEARCH_DEBOUNCE_MS } from "#ui/kit/list/list-state.ts";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useWhyClosedHere } from "#ui/session/places.ts";
import { generateBarcodes } from "./generate-barcodes.ts";
import { type BarcodeFilter, ItemSelector } from "./item-selector.tsx";
import { MissingBarcodesDialog } from "./missing-barcodes-dialog.tsx";
import { PrintQueue } from "./print-queue.tsx";
import { LabelPrintSheet } from "./print-sheet.tsx";
import { DEFAULT_LABELS_PER_ROW, LABEL_SIZES, LABELS_PER_ROW_CHOICES, type LabelSize } from "./sizes.ts";
import { isTooFine } from "./symbol.ts";
import { useLabelPrices } from "./use-label-prices.ts";
import { totalCopies, useLabelQueue } from "./use-label-queue.ts";

const GUIDE = "inventory.labels";

const useGenerateBarcodes = () =>
  useWrite((itemIds: readonly string[]) => generateBarcodes(itemIds, api.items.generateBarcodes));

/** Stickers with name, barcode and price. */
export function BarcodeLabelsScreen() {
  usePageHeader({ title: translate("inventory.labels.title") });
  useOneBranchInView();
  const handedIds = useHandedIds("itemIds");
  const [search, setSearch] = useState("");
  const [filter, setFilter] = useState<BarcodeFilter>("all");
  const [size, setSize] = useState<LabelSize>(LABEL_SIZES[0]);
  const [perRow, setPerRow] = useState<number>(DEFAULT_LABELS_PER_ROW);
  const [isAsking, setAsking] = useState(false);
  const generation = useGenerateBarcodes();
  const blockedReason = useBlockedReason();

  const searched = useDebouncedValue(search.trim(), SEARCH_DEBOUNCE_MS);
  // An empty search and the filter "all" are left out of the query altogether, so neither narrows
  // the list.
  const list = useItemList({
    status: "active",
    ...(searched && { search: searched }),
    ...(filter !== "all" && { barcode: filter }),
  });
  const { data, isCurrent } = useAnswer(null, list);
  // Stays undefined until there is an answer, which lets the selector tell "not read yet" from an
  // empty list; the queue gets an empty list in both cases.
  const listed = data?.pages.flatMap(({ items }) => items);
  const queue = useLabelQueue(handedIds, listed ?? []);
  // One set of lookups for as long as the screen is mounted, made on mount because the function is
  // passed uncalled.
  const [lookups] = useState(newLookups);
  // A code that leads to an item adds one copy of it to the queue. The handler answers whether an
  // item was found.
  const { addByCode } = useAddByCode(
    () => (found) => {
      if (found) queue.addOne(found.item);
      return Boolean(found);
    },
    lookups,
  );
  useScanner((...codes) => void addByCode(...codes));
  // Counts copies of all queued items, with or without a barcode. With 3 copies of an item that
  // has one and 2 of an item that has none, this is 5, while the dialog is told that 3 can be
  // printed.
  const labels = totalCopies(queue, queue.items);
  // An empty barcode counts as missing just like null. This and the next filter are exact
  // opposites, so each queued item falls into one of the two groups.
  const missing = queue.items.filter(({ barcode }) => !barcode);
  const printable = queue.items.filter(({ barcode }) => barcode);
  // Depends on the chosen size, so another size can make the warning go away. It only warns: these
  // items are still printed.
  const tooFine = printable.filter(({ barcode }) => isTooFine(barcode ?? "", size));
  const printer = usePrintPage();
  // The copies as they stood at the last print, beginning with those the queue started with.
  const [printed, setPrinted] = useState(queue.copies);
  // Compares the object and not its contents, so it relies on the queue making a new object
  // whenever a number of copies changes. An empty queue may be left without a question.
  useAskedDeparture(queue.copies.size > 0 && queue.copies !== printed);

  const prices = useLabelPrices(queue.items);
  // A ref and not state, because a second press before the next render must already see it;
  // otherwise both would go on to print.
  const isReading = useRef(false);
  const printNow = async () => {
    setAsking(false);
    if (isReading.current) return;
    isReading.current = true;
    // Both are awaited before the sheet is requested, so the labels are not drawn while either is
    // still being read.
    await Promise.all([queue.readAgain(), prices.readAgain()]);
    isReading.current = false;
    // These are the copies of the render in which printing began. If the queue changes during the
    // reading, the two differ and leaving the screen asks again. The browser does not tell whether
    // its dialog was cancelled, so that counts as printed too.
    setPrinted(queue.copies);
    printer.print();
  };
  const print = () => {
    // The dialog shows the error of the generation, so what is left of an earlier attempt goes
    // before it can open again.
    generation.reset();
    // The dialog then decides: generate and print, print the rest, or close. With no barcode
    // missing, printing starts directly.
    if (missing.length > 0) setAsking(true);
    else void printNow();
  };
  useShortcut("completePrint", () => {
    // Taken with an empty queue too: the browser would print the application itself.
    if (labels > 0) print();
  });

  return (
    <div className="flex min-h-0 flex-1 bg-surface">
      <ItemSelector
        search={search}
        onSearch={setSearch}
        filter={filter}
        onFilter={setFilter}
        listed={listed}
        isCurrent={isCurrent}
        read={list}
        queue={queue}
      />
      <PrintQueue queue={queue} prices={prices}>
        <div className="flex h-10.5 flex-none items-center gap-4 border-t border-line px-4">
          <Choice label={translate("inventory.labels.labelSize")}>
            <SelectInput
              className="h-7!"
              value={size.id}
              onChange={({ target }) => setSize(LABEL_SIZES.find(({ id }) => id === target.value) ?? size)}
              guide={`${GUIDE}.size-select`}
            >
              <Options of={LABEL_SIZES.map(({ id }) => id)} text={sizeText} />
              <option value="custom" disabled>
                {translate("inventory.labels.sizeCustom")}
              </option>
            </SelectInput>
          </Choice>
          <Choice label={translate("inventory.labels.layout")}>
            <SelectInput
              className="h-7!"
              value={perRow}
              onChange={({ target }) => setPerRow(Number(target.value))}
              guide={`${GUIDE}.layout-select`}
            >
              <Options of={LABELS_PER_ROW_CHOICES} text={perRowText} />
            </SelectInput>
          </Choice>
        </div>
        {tooFine.length > 0 && (
          <Note tone="warning" className="mx-4 mb-2">
            {translate("inventory.labels.tooFine", { names: namesOf(tooFine) })}
          </Note>
        )}
        <footer className="flex h-13 flex-none items-center gap-2 border-t border-line bg-sunken px-4">
          <div className="min-w-0 flex-1" {...guideId(`${GUIDE}.summary`)}>
            <p className="truncate font-semibold">{summaryText(queue.items.length, labels)}</p>
            <p className="truncate text-label text-ink-3">
              {sizeText(size.id)} - {perRowText(perRow)}
            </p>
          </div>
          <Button
            size="commitSave"
            disabled={labels === 0}
            icon="print"
            onClick={print}
            guide={`${GUIDE}.print`}
          >
            {printText(labels)} <ShortcutKey id="completePrint" />
          </Button>
        </footer>
      </PrintQueue>
      {isAsking && (
        <MissingBarcodesDialog
          missing={missing.length}
          total={queue.items.length}
          printableLabels={totalCopies(queue, printable)}
          blockedReason={blockedReason}
          isGenerating={generation.isPending}
          error={generation.error}
          onGenerate={() =>
            generation.mutate(
              missing.map(({ id }) => id),
              {
                onSuccess(made) {
                  // The new barcodes enter the queue before printing begins, and the printable
                  // items are derived again on the render that shows the sheet, so these items are
                  // among them. After a failure nothing here closes the dialog, and it shows the
                  // error.
                  queue.keepGenerated(made);
                  void printNow();
                },
              },
            )
          }
          onPrintRest={() => void printNow()}
          onClose={() => setAsking(false)}
        />
      )}
      {printer.isPrinting && (
        <LabelPrintSheet
          items={printable}
          priceOf={prices.priceOf}
          quantities={queue.copies}
          size={size}
          perRow={perRow}
        />
      )}
    </div>
  );
}

/** All branches together have no price: the labels get that of the branch where they are printed. */
function useOneBranchInView(): void {
  // Pins only when all branches are in view and nothing closes this place to the user. The hook is
  // called in either case, as hooks must be, and gets the decision as its argument.
  const seesAll = useStore(branchViewStore, ({ selection }) => selection === ALL_BRANCHES);
  const worksHere = useWhyClosedHere() === null;
  usePinBranchView(seesAll && worksHere);
}

/** The sheet may hold thousands of labels: it is drawn for the printer alone, and then printed. */
function usePrintPage() {
  // Zero means no print is under way; any higher number keeps the sheet mounted.
  const [request, setRequest] = useState(0);
  // Effects run after the render is committed, so the sheet is in the page by the time the browser
  // is asked to print it. Calling print directly from the click would catch the page without
  // labels.
  useEffect(() => {
    if (request === 0) return;
    const end = () => setRequest(0);
    // Added before printing starts, because print may block until its dialog closes, and the event
    // can come before the call returns.
    window.addEventListener("afterprint", end);
    window.print();
    return () => window.removeEventListener("afterprint", end);
  }, [request]);
  // Counting up instead of setting a flag makes a repeated request a new value, so the effect runs
  // again even if the last print has not reported its end: 1 becomes 2. After afterprint the count
  // starts from 0.
  return { isPrinting: request > 0, print: () => setRequest(request + 1) };
}

/**
 * Gives the reason why barcodes can't be generated now, or null if they can. The permission is
 * looked at first: without it, being online again would not help. Both hooks run before the first
 * return, so their order stays the same on each render.
 */
function useBlockedReason(): string | null {
  const mayEdit = usePermission("inventory.item.manage");
  const isOffline = useOfflineMode();
  if (!mayEdit) return translate("inventory.labels.missing.noPermission");
  return isOffline ? translate("inventory.labels.missing.offline") : null;
}

const Choice = ({ label, children }: { label: string; children: ReactNode }) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the select is among the children.
  <label className="flex items-center gap-2 text-label whitespace-nowrap text-ink-2">
    {label}
    {children}
  </label>
);

/**
 * The key is built from the id, so each entry in LABEL_SIZES needs a text of its own under this
 * prefix.
 */
const sizeText = (id: LabelSize["id"]) => translate(`inventory.labels.size${id}`);

const perRowText = (n: number) =>
  translate(n === 1 ? "inventory.labels.perRowOne" : "inventory.labels.perRowOne", { n });

/**
 * The number of items decides before the number of labels: 0 items give the empty text, 1 item has
 * one wording for a single label and another for more, and 3 items with 7 labels use the general
 * one with both figures filled in.
 */
function summaryText(items: number, labels: number): string {
  if (items === 0) return translate("inventory.labels.summaryEmpty");
  const one = labels === 1 ? "inventory.labels.summaryOneEach" : "inventory.labels.summaryOneItem";
  return translate(items === 1 ? one : "inventory.labels.summary", { items, labels });
}

function printText(labels: number): string {
  // With nothing to print the button is disabled and shows a plain wording without a number,
  // instead of offering 0 labels.
  if (labels === 0) return translate("inventory.list.printLabels");
  const text = translate(labels === 1 ? "inventory.labels.printOne" : "inventory.labels.printN");
  return fillPlaceholders(text, { n: labels });
}
