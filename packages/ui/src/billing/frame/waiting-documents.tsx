import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { Link } from "react-router";
import type { WaitingDocument } from "#shared/sync/waiting-documents.ts";
import { mainErrorText } from "#ui/api/errors.ts";
import { FindServerLink } from "#ui/app/gates/find-server.tsx";
import { useDevice, useDeviceState, useRunSync } from "#ui/data/device-state.ts";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { formatRecentTime } from "#ui/kit/dates/shown-dates.ts";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { paymentMethodName } from "#ui/lib/payment-method-name.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { useServerInReach } from "#ui/session/sign-in-path.ts";
import { helpText, nameOf, outcomeText, reasonText } from "./waiting-help.ts";

/** All that was made on this counter and is not in the shop's books yet: what it is, and why it waits. */
export function WaitingDocuments({ onClose }: { onClose: () => void }) {
  const { db } = usePlatform();
  const toast = useToast();
  // Another try may change nothing but the reason.
  const { dataUpdatedAt: toldAt } = useDeviceState();
  const { data, error } = useQuery({
    queryKey: ["device", "waiting", toldAt],
    queryFn: () => db.waiting(),
    placeholderData: (before) => before,
    retry: false,
  });
  const again = useRunSync();
  const [open, setOpen] = useState<string | null>();
  const first = data?.find(({ isRefused }) => isRefused) ?? data?.[0];
  const shown = open === undefined ? first?.id : open;
  const tryAgain = () =>
    again.mutate(undefined, {
      async onSuccess({ sync }) {
        const message = outcomeText(await db.waiting(), sync);
        if (message) toast({ tone: "error", message });
      },
      onError: (failure) => toast({ tone: "error", message: mainErrorText(failure) }),
    });
  return (
    <Modal
      open
      size="lg"
      title={translate("billing.offline.waiting.title")}
      onClose={onClose}
      guide="nav.waiting.panel"
      footer={
        <Button loading={again.isPending} onClick={tryAgain} guide="nav.waiting.try-again">
          {translate("billing.offline.waiting.tryAgain")}
        </Button>
      }
    >
      {!data && !error && <Spinner className="self-center" />}
      <ErrorLine error={error && mainErrorText(error)} />
      {data?.length === 0 && <p role="status">{translate("billing.offline.waiting.none")}</p>}
      <ServerSearchNote />
      <ul className="flex flex-col">
        {data?.map((document) => (
          <li key={document.id} className="border-line border-t first:border-t-0">
            <WaitingRow
              document={document}
              isOpen={document.id === shown}
              onToggle={() => setOpen(document.id === shown ? null : document.id)}
              onLeave={onClose}
            />
          </li>
        ))}
      </ul>
    </Modal>
  );
}

const LONG_SILENCE_MS = 600_000;

/** Whoever may manage the shop also says where its server is. */
function ServerSearchNote() {
  const oldestAt = useDevice(({ sync }) => sync.outbox.oldestPendingAt);
  const isInReach = useServerInReach();
  const managesShop = usePermission("settings.global");
  const paired = usePairedServer().data;
  const isSilent = !isInReach && Date.now() - Date.parse(oldestAt ?? "") > LONG_SILENCE_MS;
  if (!isSilent || !managesShop || !paired || paired.serverHost) return null;
  return (
    <Note tone="warning">
      <p>{translate("billing.offline.waiting.searches")}</p>
      <FindServerLink />
    </Note>
  );
}

interface WaitingRowProps {
  document: WaitingDocument;
  isOpen: boolean;
  onToggle: () => void;
  onLeave: () => void;
}

function WaitingRow({ document, isOpen, onToggle, onLeave }: WaitingRowProps) {
  const { totals, createdAtClient, isRefused } = document;
  return (
    <>
      <button
        type="button"
        aria-expanded={isOpen}
        className="flex w-full items-center gap-3 rounded-(--radius) px-2 py-2 text-left -outline-offset-2 hover:bg-hover"
        onClick={onToggle}
        {...guideId("nav.waiting.row")}
      >
        <Icon
          name={isRefused ? "alertCircle" : "repeat"}
          className={isRefused ? "text-danger-ink" : "text-ink-3"}
        />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-medium">{nameOf(document)}</span>
          <span
            className={classList("block truncate text-label", isRefused ? "text-danger-ink" : "text-ink-3")}
          >
            {reasonText(document) ?? (createdAtClient && formatRecentTime(createdAtClient))}
          </span>
        </span>
        {totals && <span className="flex-none font-medium tabular-nums">{formatRupees(totals.total)}</span>}
        <Icon name={isOpen ? "chevronUp" : "chevronDown"} className="text-ink-3" />
      </button>
      {isOpen && <WaitingDetail document={document} onLeave={onLeave} />}
    </>
  );
}

function WaitingDetail({ document, onLeave }: Pick<WaitingRowProps, "document" | "onLeave">) {
  const { kind, lines, payments, customerPhone, phone, createdAtClient, formerShop } = document;
  const paid = payments.map(({ method, amount }) => `${paymentMethodName(method)} ${formatRupees(amount)}`);
  const isInvoice = kind === "invoice";
  const facts = [
    [translate("billing.offline.waiting.phone"), customerPhone || phone],
    [translate("billing.offline.waiting.made"), createdAtClient && formatRecentTime(createdAtClient)],
    [
      translate("billing.offline.waiting.paid"),
      isInvoice && !document.isPartial && (paid.join(", ") || translate("billing.offline.waiting.unpaid")),
    ],
    [translate("billing.offline.waiting.reason"), reasonText(document)],
    [translate("billing.offline.waiting.help"), helpText(document)],
  ] as const;
  return (
    <div className="flex flex-col gap-3 px-2 pb-4 pl-9">
      {lines.length > 0 && (
        <ul aria-label={translate("billing.offline.waiting.goods")}>
          {lines.map(({ itemName, quantity, uom, lineTotal }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a document that is saved keeps its order.
            <li key={at} className="flex gap-3">
              <span className="min-w-0 flex-1">{`${itemName} × ${formatQty(quantity)} ${uom ?? ""}`}</span>
              <span className="flex-none tabular-nums">{formatRupees(lineTotal)}</span>
            </li>
          ))}
        </ul>
      )}
      <dl className="grid grid-cols-[auto_1fr] gap-x-4 gap-y-1">
        {facts.map(
          ([label, value]) =>
            value && (
              <div key={label} className="contents">
                <dt className="text-ink-3">{label}</dt>
                <dd>{value}</dd>
              </div>
            ),
        )}
      </dl>
      {isInvoice && !formerShop && !document.isPartial && (
        <Link
          to={BILLING_ROUTES.bill(document.id)}
          className="self-start text-accent-ink underline-offset-2 hover:underline"
          onClick={onLeave}
          {...guideId("nav.waiting.open")}
        >
          {translate("billing.offline.waiting.open", {
            number: document.number?.number ?? "",
          })}
        </Link>
      )}
    </div>
  );
}
