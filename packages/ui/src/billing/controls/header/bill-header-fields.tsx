/*
 * Draws the head of a billing screen, with the customer picker on the left and a card of bill
 * fields on the right. The card measures its grid, turns the width into a number of columns,
 * counts the built-in fields it will show and then splits the extra fields between the grid and
 * the details button. The bill's values and their changes pass through props, while rules, price
 * tiers, policy and the day come from hooks. The quick prop marks the quick grid, where the bill
 * type and the price tier are left out and poReference may be shown.
 */
import { memo } from "react";
import { type BillToDetail, useBillCustomFields } from "#ui/billing/cart/use-bill-details.ts";
import type { PosDocType } from "#ui/billing/constants.ts";
import { DOC_TYPE_LABELS, useDocTypes } from "#ui/billing/use-doc-types.ts";
import { PosCustomerPicker } from "#ui/customers/pos-customer-picker.tsx";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { estimateValidTillDefault } from "#ui/data/billing-rules.ts";
import { useToday } from "#ui/data/day.ts";
import { usePriceTiers } from "#ui/data/price-tiers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { formatLedgerDate } from "#ui/lib/date-format.ts";
import { useSalespersonFieldMode } from "#ui/session/modules.ts";
import { BillDetailsButton } from "../details/details-button.tsx";
import { BillExtraFieldInput } from "../details/extra-field-input.tsx";
import { billExtraFieldSpecs, useBillFieldRules } from "../details/field-specs.ts";
import { DocumentNumberField } from "./document-number-field.tsx";
import { BillFieldSlot } from "./field-slot.tsx";
import { headerColumns, splitHeaderFields } from "./layout.ts";
import { BillSalespersonSelect } from "./salesperson-select.tsx";
import { useCardWidth } from "./use-card-width.ts";

/**
 * The header is memoised with a shallow comparison, so details, quick and the callbacks must keep
 * their identity while goods are added. A quick object written inline by the parent would be new
 * each time and redraw the header with every item.
 */
interface BillHeaderFieldsProps {
  billId: string;
  billedByName: string;
  showDues: boolean;
  salespersonId: string;
  onSalespersonChange: (id: string) => void;
  priceTierId: string;
  onPriceTierChange: (id: string) => void;
  /** The one that holds while none is chosen. */
  usualTierId: string | null;
  invoiceSeries: string;
  onInvoiceSeries?: (series: string) => void;
  /** Null for today. */
  documentDate: string | null;
  docType: PosDocType;
  onDocType: (docType: PosDocType) => void;
  /** "" for the shop's usual term. */
  validUntil: string;
  onValidUntil: (date: string) => void;
  details: BillToDetail;
  /** The number of an issued bill that is being corrected. */
  editNumber: string | null;
  /** On the quick grid, which has fewer fields of its own. */
  quick?: { poReference: string; onPoReference: (text: string) => void };
}

/**
 * Gives the beginning of those guide ids that differ between the two screens. Other ids in this
 * header begin with "billing.pos" on both.
 */
const guideOf = (quick: unknown) => (quick ? "billing.quick-pos" : "billing.pos");

/** Whom the bill is for, and what it is. Drawn again only when one of these changes, not with the goods. */
export const BillHeaderFields = memo(function BillHeaderFields(props: BillHeaderFieldsProps) {
  return (
    <header className="flex min-h-28.5 flex-none items-stretch px-3 py-2">
      <section aria-label={translate("billing.pos.customer")} className="w-68 flex-none">
        <h2 className="h-5 text-label font-medium text-ink-2">{translate("billing.pos.customer")}</h2>
        <PosCustomerPicker bill={props.details} showDues={props.showDues} guide={guideOf(props.quick)} />
      </section>
      <BillDetailsCard {...props} />
    </header>
  );
});

function BillDetailsCard(props: BillHeaderFieldsProps) {
  const { docType, details, editNumber, quick } = props;
  const guide = guideOf(quick);
  const isEstimate = docType === "estimate";
  const docTypes = useDocTypes(docType);
  // Stands in as the bill's date while documentDate is null.
  const today = useToday();
  // For an estimate this decides whether the last valid day is a date field or plain text. Both
  // forms fall back on estimateValidTillDefault when validUntil is empty.
  const policy = useBillingPolicy();
  const rules = useBillFieldRules();
  const tiers = usePriceTiers().data;
  // "hidden" drops the slot, "required" marks it as such, and another mode shows it without the
  // mark.
  const salespersonMode = useSalespersonFieldMode();
  const specs = billExtraFieldSpecs(rules, useBillCustomFields());
  const { ref, width } = useCardWidth<HTMLDivElement>();

  // The tiers are undefined until they are loaded, and undefined !== 0 holds, so the slot is there
  // from the start and goes only when the list is known to be empty. A shop with tiers thus
  // doesn't see its grid shift on loading.
  const showsTier = !isEstimate && !quick && rules.isShown("saleType") && tiers?.length !== 0;
  const showsSalesperson = salespersonMode !== "hidden";
  // The check for undefined also lets TypeScript treat quick as present where the slot is drawn
  // below.
  const showsPoReference = quick !== undefined && rules.isShown("poReference");
  // The number of built-in slots in the grid. Three are shown in any case: number, date and billed
  // by. The validity date and the price tier share one entry, because showsTier is false for an
  // estimate. An ordinary invoice with tier and salesperson gives 1 + 1 + 1 + 0 + 3 = 6; an
  // estimate on the quick grid with neither salesperson nor poReference gives 0 + 1 + 0 + 0 + 3 =
  // 4. A slot added to or taken from the grid must be counted here too, or the extra fields are
  // split by a wrong number.
  const fixed =
    [!quick, isEstimate || showsTier, showsSalesperson, showsPoReference].filter(Boolean).length + 3;
  // The same number goes into the split and into the grid template, so the fields are dealt out
  // for the columns that are really drawn.
  const columns = headerColumns(width);
  const { inline, overflow } = splitHeaderFields(specs, fixed, columns);

  // While an issued bill is corrected its number is plain text, without a choice of series, and
  // the bill types are cut down to the one it has, so it can't be turned from an invoice into an
  // estimate here. On a new bill, a chosen type other than "estimate" is passed on as "invoice".
  return (
    <section
      aria-label={translate("billing.pos.billDetails")}
      className="ml-3 min-w-0 flex-1 border-l border-line pl-3"
    >
      <div className="flex h-5 items-start gap-2">
        <h2 className="mr-auto text-label font-medium text-ink-2">{translate("billing.pos.billDetails")}</h2>
        {editNumber !== null && <EditingBadge />}
        <BillDetailsButton details={details} overflow={overflow} />
      </div>
      <div
        ref={ref}
        className="grid gap-x-5 gap-y-0.5"
        style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}
      >
        <BillFieldSlot label={translate(isEstimate ? "billing.pos.estimateNo" : "billing.pos.invoiceNo")}>
          {editNumber !== null ? (
            <span className="truncate">{editNumber}</span>
          ) : (
            <DocumentNumberField
              docType={docType}
              series={props.invoiceSeries}
              onSeries={props.onInvoiceSeries}
              seriesGuide="billing.pos.series-select"
            />
          )}
        </BillFieldSlot>
        <BillFieldSlot label={translate("billing.pos.date")}>
          {formatLedgerDate(props.documentDate || today)}
        </BillFieldSlot>
        {isEstimate && (
          <BillFieldSlot label={translate("billing.pos.validTill")}>
            {policy.allowEditEstimateValidity ? (
              <DateInput
                dense
                value={props.validUntil || estimateValidTillDefault(policy)}
                onChange={props.onValidUntil}
                ariaLabel={translate("billing.pos.validTill")}
                guide={`${guide}.valid-till`}
              />
            ) : (
              props.validUntil || estimateValidTillDefault(policy)
            )}
          </BillFieldSlot>
        )}
        {showsTier && <PriceTierSlot {...props} />}
        {!quick && (
          <BillFieldSlot label={translate("billing.pos.billType")}>
            <SelectDropdown
              ariaLabel={translate("billing.pos.billType")}
              value={docType}
              options={docTypes
                .filter((type) => editNumber === null || type === docType)
                .map((type) => ({ value: type, label: translate(DOC_TYPE_LABELS[type]) }))}
              onChange={(type) => props.onDocType(type === "estimate" ? "estimate" : "invoice")}
              chevronSize={12}
              className="slot-field"
              guide="billing.pos.bill-type-select"
            />
          </BillFieldSlot>
        )}
        <BillFieldSlot label={translate("billing.pos.billedBy")}>
          <span className="truncate text-ink-2">{props.billedByName}</span>
        </BillFieldSlot>
        {showsSalesperson && (
          <BillFieldSlot
            label={translate("billing.pos.salesperson")}
            required={salespersonMode === "required"}
          >
            <BillSalespersonSelect
              // Who is still sought for one bill must not come onto the next.
              key={props.billId}
              value={props.salespersonId}
              onChange={props.onSalespersonChange}
              className="slot-field"
              guide={`${guide}.salesperson-select`}
            />
          </BillFieldSlot>
        )}
        {showsPoReference && (
          <BillFieldSlot
            label={translate("billing.invoice.poRef")}
            required={rules.isRequired("poReference")}
          >
            <input
              value={quick.poReference}
              onChange={(event) => quick.onPoReference(event.target.value)}
              placeholder={translate("billing.invoice.poRefPlaceholder")}
              maxLength={60}
              aria-label={translate("billing.invoice.poRef")}
              autoComplete="off"
              className="slot-field"
              {...guideId("billing.quick-pos.po-ref")}
            />
          </BillFieldSlot>
        )}
        {inline.map((spec) => (
          <BillFieldSlot key={spec.key} label={spec.label} required={spec.required}>
            <BillExtraFieldInput
              spec={spec}
              extras={details.extras}
              onExtras={details.setExtras}
              variant="inline"
              guidePrefix="billing.pos"
            />
          </BillFieldSlot>
        ))}
      </div>
    </section>
  );
}

/** Which prices hold. Without a choice it says which ones do. */
function PriceTierSlot({ priceTierId, onPriceTierChange, usualTierId }: BillHeaderFieldsProps) {
  // A list that isn't loaded yet counts as empty, so the dropdown can be drawn at once without
  // options.
  const tiers = usePriceTiers().data ?? [];
  // Finds nothing when usualTierId is null or not in the list, and the placeholder is then the
  // general one. Otherwise it names the tier: a usual tier called Wholesale is shown by that name.
  // It stays a placeholder, so priceTierId isn't changed and no choice is made on the user's
  // behalf.
  const usual = tiers.find(({ id }) => id === usualTierId);
  const label = translate("billing.pos.priceTier");
  return (
    <BillFieldSlot label={label}>
      <SelectDropdown
        ariaLabel={label}
        value={priceTierId}
        options={tiers.map(({ id, name }) => ({ value: id, label: name }))}
        onChange={onPriceTierChange}
        placeholder={
          usual
            ? fillPlaceholders(translate("billing.pos.tierDefaultNamed"), { tier: usual.name })
            : translate("billing.pos.tierDefault")
        }
        chevronSize={12}
        className="slot-field"
      />
    </BillFieldSlot>
  );
}

/**
 * The hint and the guide id sit on a span around the badge, which itself gets only its tone and
 * text.
 */
export const EditingBadge = () => (
  <span title={translate("billing.edit.note")} {...guideId("billing.edit.badge")}>
    <ToneBadge tone="warning">{translate("billing.edit.editing")}</ToneBadge>
  </span>
);
