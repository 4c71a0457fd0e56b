/*
 * Shows a dialog in which a party's statement link is made, replaced, removed and sent. The period
 * comes from dates picked here or, without any, from the existing link, and it drives the
 * statement read whose closing balance goes into the message. Period and expiry are then compared
 * with the link: once they differ, its address is withheld and sending waits until the link is
 * made anew. A successful make drops the picked dates, so that the period follows the link again.
 */
import { useLayoutEffect, useRef, useState } from "react";
import { businessDate, businessToday, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { expiryOfLink, type ShareExpiry } from "#shared/settings/share-expiry.ts";
import type { LedgerShare, SharePartyKind } from "#shared/settings/sharing.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useCustomerStatement } from "#ui/data/customers.ts";
import { useSupplierStatement } from "#ui/data/ledgers.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { useWrite } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { monthsBefore } from "#ui/kit/dates/calendar-days.ts";
import { DateField } from "#ui/kit/dates/date-field.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ShareDialog } from "#ui/sharing/share-dialog.tsx";
import { openShareLink } from "#ui/sharing/share-link.ts";
import { useShareOptions } from "#ui/sharing/share-options.ts";
import { useShopMessaging } from "#ui/sharing/shop-messaging.ts";

const GUIDE = "sharing.ledger-share";
/**
 * Used only while there is no link: the period proposed then starts this many months before today.
 */
const FIRST_PERIOD_MONTHS = 3;

interface LedgerSharePanelProps {
  partyKind: SharePartyKind;
  partyId: string;
  partyName: string;
  onClose: () => void;
}

/** Gives a customer or supplier a link to their statement. There is one link at a time. */
export function LedgerSharePanel(props: LedgerSharePanelProps) {
  const { partyKind, partyId, partyName, onClose } = props;
  const toast = useToast();
  const links = useRead(api.sharing.ledgerShares, { partyKind, partyId });
  // Undefined both when there is no link and while the read is still under way. Code that must
  // tell the two apart, such as the make button, looks at `links.data` as well.
  const link = links.data?.[0];
  const shopName = useSettings().company.businessName?.trim() ?? "";
  const create = useWrite(api.sharing.createLedgerShare);
  const revoke = useWrite(api.sharing.revokeLedgerShare);
  const makeRef = useRef<HTMLButtonElement>(null);
  const hasLink = link !== undefined;
  // The effect runs on mounting too, so it first checks that the focus is on the body, where it
  // falls when the focused button is removed. Without that check it would take the focus from a
  // field in use.
  useLayoutEffect(() => {
    // "Remove link" goes with the link, and would leave the focus nowhere.
    if (!hasLink && document.activeElement === document.body) makeRef.current?.focus();
  }, [hasLink]);

  // Null means that nobody has picked a date, and the period follows the link. A change to one
  // field stores both days, so the other keeps the value it showed.
  const [edited, setEdited] = useState<SharePeriod | null>(null);
  /** The one that the link was made with, until the link itself says so. */
  const [madeExpiry, setMadeExpiry] = useState<ShareExpiry>();
  // The expiry remembered from a make goes before the one read from the link, which may still be
  // the earlier one just after the make.
  const madeFor = madeExpiry ?? (link && expiryOfLink(link));
  const period = edited ?? periodOf(link);
  const periodText = sharePeriodText(period, translate("sharing.ledger.rangeTo"));

  const party = useSharedParty(partyKind, partyId, period);
  // The dots hold the place of the sum until the statement is read. They never go out, as sending
  // needs `party.balance`.
  const amount = party.balance ?? "…";
  // This hook is told which expiry the link was made with, and the `chosenExpiry` that it hands
  // back is compared with the same value below. Both must come from `madeFor`, or an unchanged
  // choice could count as a new one.
  const options = useShareOptions(
    partyKind === "customer" ? "customerLedger" : "supplierLedger",
    { customer: partyName, shop: shopName, number: periodText, amount, link: link?.shareUrl ?? "" },
    link?.expiresAt,
    undefined,
    madeFor,
  );
  // No chosen expiry counts as no change, so a link is not outdated merely because nothing was
  // picked.
  const isOtherExpiry = options.chosenExpiry !== undefined && options.chosenExpiry !== madeFor;
  // Sent now, the link would show another statement than the one chosen here.
  const isStale = !link || period.from !== link.fromDate || period.to !== link.toDate || isOtherExpiry;
  // The third argument is the same condition as `canSend` below: the link matches what is chosen
  // and the balance is known. The two should change together.
  const autoSend = useShopMessaging("ledger", partyId, !isStale && party.balance !== undefined, {
    partyKind,
  });

  const tellFailure = (error: unknown) =>
    toast({ tone: "error", message: errorText(error, "common.errorGeneric") });
  // Serves for the first link and for an updated one alike. The expiry is left out of the request
  // when none is chosen, instead of going along as undefined.
  const makeLink = () =>
    create.mutate(
      {
        partyKind,
        partyId,
        fromDate: period.from,
        toDate: period.to,
        ...(options.chosenExpiry && { expiry: options.chosenExpiry }),
      },
      {
        // `edited` is the object that was current at the click, and it is compared by identity. If
        // a date was changed while the request ran, `now` is another object and stays; otherwise
        // null lets the period follow the link.
        onSuccess: () => {
          // Other days or another expiry that were chosen since are still to be sent.
          setEdited((now) => (now === edited ? null : now));
          // Takes the choice as it stood at the click, which is the one that was sent, not one
          // picked while the request ran.
          setMadeExpiry(options.chosenExpiry);
        },
        onError: tellFailure,
      },
    );

  // An outdated link is passed on as an empty address with a reason beside it. Without any link
  // `noUrlReason` is undefined, as nothing is outdated then.
  return (
    <ShareDialog
      onClose={onClose}
      title={`${translate("sharing.ledger.title")} - ${partyName}`}
      guide={GUIDE}
      target={{
        reference: periodText,
        recipientName: partyName,
        recipientPhone: party.phone,
        recipientEmail: party.email,
        amount,
        publicUrl: isStale ? "" : link.shareUrl,
        noUrlReason: link && translate("sharing.ledger.linkOutdated"),
        message: options.message,
        ...(!isStale && { expiryNote: expiryNote(link) }),
      }}
      expiry={options.expiryControl}
      showMessage={options.showMessage}
      canSend={!isStale && party.balance !== undefined}
      autoSend={autoSend}
      onSend={(channel, recipient, text) => openShareLink(channel, recipient, text, periodText)}
    >
      <div className="flex flex-wrap items-end gap-x-2 gap-y-1">
        <DateField
          label={translate("sharing.ledger.from")}
          className="w-36"
          value={period.from}
          max={period.to || undefined}
          onChange={(from) => setEdited({ ...period, from })}
          guide={`${GUIDE}.from`}
        />
        <DateField
          label={translate("sharing.ledger.to")}
          className="w-36"
          value={period.to}
          min={period.from || undefined}
          onChange={(to) => setEdited({ ...period, to })}
          guide={`${GUIDE}.to`}
        />
        <Button
          ref={makeRef}
          size="lg"
          variant={isStale ? "primary" : "ghost"}
          icon="linkChain"
          loading={create.isPending}
          // Made over links that nobody has seen, it would replace the one that the party holds.
          disabled={!links.data || !isStale || !isSharePeriod(period)}
          onClick={makeLink}
          guide={`${GUIDE}.generate`}
        >
          {translate(link ? "sharing.ledger.update" : "sharing.ledger.generate")}
        </Button>
        {link && (
          <Button
            size="lg"
            variant="subtle"
            icon="trash"
            disabled={revoke.isPending}
            onClick={() => revoke.mutate(link.id, { onError: tellFailure })}
            guide={`${GUIDE}.revoke`}
          >
            {translate("sharing.ledger.revoke")}
          </Button>
        )}
        {link && isStale && (
          <p className="w-full text-label text-ink-3">{translate("sharing.ledger.replaceNote")}</p>
        )}
        {[links, party.read].map(
          (read) =>
            read.isLoadingError && (
              <LoadFailed
                key={read === links ? "links" : "balance"}
                error={read.error}
                refetch={read.refetch}
              />
            ),
        )}
      </div>
    </ShareDialog>
  );
}

/** How a party is reached, and what stands on its account at the end of the period that is shared. */
function useSharedParty(kind: SharePartyKind, id: string, period: SharePeriod) {
  // Hooks may not be called conditionally, so those of both sides run on every render and the id
  // goes only to the side that `kind` names. The statement hooks also get null while the period is
  // unfinished or reversed, whereas phone and email do not depend on the dates.
  const isCustomer = kind === "customer";
  const ofCustomer = isCustomer && isSharePeriod(period) ? id : null;
  const ofSupplier = !isCustomer && isSharePeriod(period) ? id : null;
  const customer = useRead(api.customers.get, isCustomer ? id : null).data;
  const supplier = useRead(api.suppliers.get, isCustomer ? null : id).data;
  const customerRead = useCustomerStatement(ofCustomer, period);
  const supplierRead = useSupplierStatement(ofSupplier, period);
  // The whole read is handed back, not just its data, so that the panel can show a failed load and
  // offer to repeat it.
  const read = isCustomer ? customerRead : supplierRead;
  const party = customer ?? supplier;
  return {
    phone: party?.phone,
    email: party?.email,
    read,
    balance: read.data && balanceText(kind, read.data),
  };
}

/** "₹820.00 in your favour" */
function balanceText(kind: SharePartyKind, { closingBalance }: { closingBalance: string }): string {
  // A minus sign means that the balance is in the party's favour. "-820.00" loses its sign, is
  // formatted and then set into the wording for this kind of party; "820.00" is returned as the
  // bare amount.
  const amount = formatRupees(closingBalance.replace("-", ""));
  if (!closingBalance.startsWith("-")) return amount;
  return translate(`sharing.ledger.${kind}Ahead`, { amount });
}

/** A link up to the day on which it was made is meant to say what is owed now: made anew, up to today. */
const endsAsMade = ({ toDate, createdAt }: LedgerShare) => toDate === businessDate(createdAt);

/**
 * A link made on 12 June up to 12 June and opened on 20 June gives a period up to 20 June. That
 * differs from the link's own `toDate`, so the panel asks for an update before sending. A link
 * made on 12 June up to 31 May keeps 31 May.
 */
const periodOf = (link: LedgerShare | undefined): SharePeriod => ({
  from: link?.fromDate ?? monthsBefore(businessToday(), FIRST_PERIOD_MONTHS),
  to: link && !endsAsMade(link) ? link.toDate : businessToday(),
});

const expiryNote = ({ expiresAt }: LedgerShare) =>
  `${translate("sharing.ledger.expiresOn")} ${formatDayMonthYear(expiresAt)} · ${translate("common.share.changeInSettings")}`;

/**
 * Both days are texts, and an empty one stands for an empty field. They are compared as text,
 * which gives the order of days only while they are written year first with leading zeros, as in
 * "2026-06-12".
 */
interface SharePeriod {
  from: string;
  to: string;
}

/** A date field may be empty or only half typed, and typed dates stand in any order. */
const isSharePeriod = ({ from, to }: SharePeriod) => from !== "" && to !== "" && from <= to;

/**
 * Empty ends are dropped before formatting, so a period with one day missing reads as the other
 * day alone, without the joining word.
 */
const sharePeriodText = ({ from, to }: SharePeriod, joined: string) =>
  [from, to].filter(Boolean).map(formatDayMonthYear).join(joined);
