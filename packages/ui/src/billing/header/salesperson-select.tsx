import { useState } from "react";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSalespersonList } from "#ui/data/salespersons.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { useLookup } from "#ui/kit/popover/use-lookup.ts";
import { useSalespersonFieldMode } from "#ui/session/modules.ts";

function useActiveSalespeople(search: string) {
  const { data, isFetching } = useSalespersonList({ status: "active", search });
  return { rows: data?.pages[0]?.items, isFetching };
}

interface BillSalespersonSelectProps {
  /** "" for nobody. */
  value: string;
  onChange: (id: string) => void;
  /** Where nothing beside it says what it is. */
  placeholder?: string;
  className?: string;
  guide: string;
}

/** Who sold what is on the bill. */
export function BillSalespersonSelect({
  value,
  onChange,
  placeholder = translate("billing.salesperson.none"),
  className,
  guide,
}: BillSalespersonSelectProps) {
  const isRequired = useSalespersonFieldMode() === "required";
  const [text, setText] = useState("");
  const { rows: listed, isCurrent } = useLookup(useActiveSalespeople, text.trim());
  // Whoever has left the team, or stands further down a long list, is on the bill all the same.
  const { data: unlisted } = useRead(
    api.salespersons.get,
    listed.some(({ id }) => id === value) ? null : value,
  );

  return (
    <div className="contents" data-bill-field="salesperson">
      <SelectDropdown
        ariaLabel={translate("billing.pos.salesperson")}
        value={value}
        onChange={onChange}
        options={[
          ...(isRequired || text ? [] : [{ value: "", label: translate("billing.salesperson.none") }]),
          ...(unlisted && !text ? [{ value, label: unlisted.name }] : []),
          ...listed.map(({ id, name }) => ({ value: id, label: name })),
        ]}
        placeholder={placeholder}
        triggerContent={unlisted?.name}
        searchable
        onSearch={setText}
        isAnswered={text === "" || isCurrent()}
        required={isRequired}
        chevronSize={12}
        className={className}
        guide={guide}
      />
    </div>
  );
}
