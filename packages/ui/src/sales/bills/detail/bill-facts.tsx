import { useQuery } from "@tanstack/react-query";
import { Link } from "react-router";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { api } from "#ui/api/endpoints.ts";
import { useViewsAllBranches } from "#ui/data/branch-view.ts";
import { useHasMultipleBranches } from "#ui/data/branches.ts";
import { useInvoiceSeriesLabel } from "#ui/data/invoice-series.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine, type Facts } from "#ui/kit/record/detail-line.tsx";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { useOpenPath } from "#ui/session/places.ts";

/** Whom the bill went to; a known customer leads on to his profile, for who may see it. */
export function BillCustomer({ bill, guide }: { bill: BillDetailResponse; guide: string }) {
  const { customerId, customerName, customerPhone } = bill;
  const openPath = useOpenPath();
  const profile = customerId && openPath([CUSTOMER_PATHS.view(customerId)]);
  const name = customerName || translate("billing.bills.walkIn");
  return (
    <>
      {profile ? (
        <Link to={profile} className="font-medium text-accent-ink hover:underline" {...guideId(guide)}>
          {name}
        </Link>
      ) : (
        <p className="font-medium">{name}</p>
      )}
      {customerPhone && <p className="text-ink-2">{customerPhone}</p>}
    </>
  );
}

/**
 * Which branch made the bill, while those of all are shown: under two GSTINs the same number exists twice. The bill itself
 * does not say it, a search for its number does.
 */
export function BillBranchLine({ bill: { id, billNumber } }: { bill: BillDetailResponse }) {
  const hasSeveral = useHasMultipleBranches();
  const viewsAll = useViewsAllBranches();
  const isAsked = hasSeveral && viewsAll && billNumber !== null;
  const q = billNumber ?? "";
  const { data } = useQuery({
    queryKey: ["search", "branch-of-bill", id, q],
    queryFn: () => api.search.query({ q, scope: "invoices" }),
    enabled: isAsked,
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  });
  const branch =
    isAsked && data?.groups.flatMap(({ results }) => results).find((hit) => hit.id === id)?.branch;
  return branch && <DetailLine label={translate("words.branch")}>{branch}</DetailLine>;
}

/** Who sold it, and the buyer's own number for it. */
export const billReferences = ({ poReference, salespersonName }: BillDetailResponse): Facts => [
  poReference && ["billing.invoice.poRef", poReference],
  salespersonName && ["billing.edit.field.salespersonName", salespersonName],
];

/** Which series numbers the bill, if it is one of the shop's own. */
export function BillSeriesLine({ bill }: { bill: BillDetailResponse }) {
  const series = useInvoiceSeriesLabel(bill.invoiceSeriesId);
  return series && <DetailLine label={translate("invoiceSeries.series")}>{series}</DetailLine>;
}
