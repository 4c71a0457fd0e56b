import { type ReactNode, useState } from "react";
import type { CounterpartyLinkResponse } from "#shared/accounting/counterparty.ts";
import { errorText } from "#ui/api/errors.ts";
import { type PartySide, useCounterparty, useLinkCounterparty } from "#ui/data/counterparty.ts";
import { useCustomerList } from "#ui/data/customers.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { SEARCH_DEBOUNCE_MS } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { BALANCE_TONE_CLASSES, formatBalance, formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import type { PartySection } from "./sections.ts";

interface CounterpartyCardProps {
  /** Whose record this is. */
  side: PartySide;
  id: string;
}

/** A business that the shop both sells to and buys from has two records: links them, and shows what is owed. */
export function CounterpartyCard(props: CounterpartyCardProps) {
  const seesCustomers = usePermission("customers.view");
  const seesSuppliers = usePermission("suppliers.view");
  return seesCustomers && seesSuppliers ? <Card {...props} /> : null;
}

function Card({ side, id }: CounterpartyCardProps) {
  const editsCustomers = usePermission("customers.edit");
  const editsSuppliers = usePermission("suppliers.edit");
  const canLink = editsCustomers && (side === "customer" || editsSuppliers);
  const { data: record, error, refetch } = useCounterparty(side, id);
  const link = useLinkCounterparty(side, id);
  const guide = `counterparty.${side}`;

  const linkButton = (otherId: string, control: "link-suggested" | "link-searched") =>
    canLink && (
      <Button
        variant="ghost"
        size="sm"
        disabled={link.isPending}
        onClick={() => link.mutate(otherId)}
        guide={`${guide}.${control}`}
      >
        {translate("counterparty.link")}
      </Button>
    );

  return (
    <section className="border-t border-line pt-3" {...guideId(`${guide}.card`)}>
      <h3 className="mb-1 font-semibold">
        {translate(side === "customer" ? "counterparty.alsoSupplier" : "counterparty.alsoCustomer")}
      </h3>
      {error && !record && (
        <LoadFailed error={error} title={translate("counterparty.loadError")} refetch={refetch} />
      )}
      {record?.linked && (
        <Linked record={record}>
          <span className="truncate font-medium">{record.linked.name}</span>
          {canLink && (
            <Button
              variant="subtle"
              size="sm"
              disabled={link.isPending}
              onClick={() => link.mutate(null)}
              guide={`${guide}.unlink`}
            >
              {translate("counterparty.unlink")}
            </Button>
          )}
        </Linked>
      )}
      {record && !record.linked && (
        <>
          {record.suggestions.length > 0 && (
            <p className="text-ink-2">{translate("counterparty.suggested")}</p>
          )}
          {record.suggestions.map((party) => (
            <CounterpartyRow
              key={party.id}
              name={party.name}
              sub={translate(party.match === "gstin" ? "counterparty.sameGstin" : "counterparty.samePhone")}
              action={linkButton(party.id, "link-suggested")}
            />
          ))}
          {canLink && (
            <CounterpartySearch side={side} guide={`${guide}.search`}>
              {(party) => (
                <CounterpartyRow
                  key={party.id}
                  name={party.name}
                  sub={party.phone}
                  action={linkButton(party.id, "link-searched")}
                />
              )}
            </CounterpartySearch>
          )}
          {!canLink && record.suggestions.length === 0 && (
            <p className="text-ink-3">{translate("counterparty.notLinked")}</p>
          )}
        </>
      )}
      {link.error && (
        <p role="alert" className="mt-1 text-danger-ink">
          {errorText(link.error)}
        </p>
      )}
    </section>
  );
}

function Linked({ record, children }: { record: CounterpartyLinkResponse; children: ReactNode }) {
  const { receivable, payable, net } = record;
  const isOwedByShop = net.startsWith("-");
  const { tone } = formatBalance(net);
  return (
    <>
      <div className="mb-2 flex items-center gap-2">{children}</div>
      <RecordFigures>
        <RecordFigure label={translate("counterparty.theyOwe")} value={formatRupees(receivable)} />
        <RecordFigure label={translate("counterparty.youOwe")} value={formatRupees(payable)} />
        <RecordFigure
          label={translate(isOwedByShop ? "counterparty.netYouOwe" : "counterparty.netTheyOwe")}
          value={formatRupees(net.replace("-", ""))}
          tone={tone === "settled" ? undefined : BALANCE_TONE_CLASSES[tone]}
        />
      </RecordFigures>
      <p className="mt-2 text-label text-ink-3">{translate("counterparty.separateLedgers")}</p>
    </>
  );
}

const CounterpartyRow = ({ name, sub, action }: { name: string; sub: string | null; action: ReactNode }) => (
  <div className="flex h-8 items-center gap-2">
    <span className="truncate font-medium" title={name}>
      {name}
    </span>
    <span className="min-w-0 flex-1 truncate text-label text-ink-3">{sub}</span>
    {action}
  </div>
);

const MATCH_LIMIT = 5;

interface Match {
  id: string;
  name: string;
  phone: string | null;
}

interface CounterpartySearchProps {
  /** Whose record this is: the other side is searched. */
  side: PartySide;
  guide: string;
  /** One match. */
  children: (party: Match) => ReactNode;
}

function CounterpartySearch({ side, guide, children }: CounterpartySearchProps) {
  const [typed, setTyped] = useState("");
  const search = useDebouncedValue(typed.trim(), SEARCH_DEBOUNCE_MS);
  const Matches = side === "customer" ? SupplierMatches : CustomerMatches;
  const label = translate(
    side === "customer" ? "counterparty.searchSupplier" : "counterparty.searchCustomer",
  );
  return (
    <>
      <TextInput
        className="mt-1 max-w-90"
        aria-label={label}
        placeholder={label}
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
        guide={guide}
      />
      {search && <Matches search={search}>{children}</Matches>}
    </>
  );
}

interface MatchesProps {
  search: string;
  children: (party: Match) => ReactNode;
}

const SupplierMatches = ({ search, children }: MatchesProps) => (
  <Found section="suppliers" pages={useSupplierList({ search, status: "active" }).data?.pages}>
    {children}
  </Found>
);

const CustomerMatches = ({ search, children }: MatchesProps) => (
  <Found section="customers" pages={useCustomerList({ search, status: "active" }).data?.pages}>
    {children}
  </Found>
);

interface FoundProps extends Pick<MatchesProps, "children"> {
  section: PartySection;
  /** None while they are read. */
  pages: readonly { items: readonly Match[] }[] | undefined;
}

function Found({ section, pages, children }: FoundProps) {
  const matches = pages?.[0]?.items;
  if (matches?.length === 0)
    return <p className="py-1 text-ink-3">{translate(`${section}.list.noResults`)}</p>;
  return matches?.slice(0, MATCH_LIMIT).map(children);
}
