/*
 * Draws one estimate as a table row: tick box, number with an edited badge, the chosen columns
 * and, if offers are given, its actions. `EstimateCell` fills the columns in the order of the
 * array. The tick box and action cells stop their clicks from bubbling, so using them does not set
 * off a click handler on the row. The row's `group` class lets hover and focus anywhere in it
 * reveal the hidden controls.
 */
import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { RowName } from "#ui/kit/list/row-name.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { type Ticks, turnTick, useIsTicked } from "#ui/kit/list/ticks.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import type { RecordRowProps } from "#ui/kit/record/beside-list.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { useEditionCapability } from "#ui/session/modules.ts";
import { ActionIcon, menuOf } from "../actions.tsx";
import { EstimateCell } from "./cell.tsx";
import type { EstimateColumn } from "./columns.ts";
import type { EstimateOffers } from "./use-estimate-actions.tsx";

const GUIDE = "estimates.estimate-list";
/**
 * Hides by opacity instead of removal, so the controls keep their space and can still take the
 * keyboard focus, which then reveals them. Devices without hover show them all the time. It works
 * only below an element with the class `group`.
 */
const ON_HOVER =
  "opacity-0 group-hover:opacity-100 group-focus-within:opacity-100 [@media(hover:none)]:opacity-100";

interface EstimateRowProps {
  estimate: EstimateResponse;
  /**
   * Drawn in this order, after the tick box and the number, which are not part of the array.
   */
  columns: readonly EstimateColumn[];
  /** None beside an open estimate, which offers them itself. */
  offers: EstimateOffers | null;
  /**
   * Holds back share and edit; the other actions are not wrapped by it.
   */
  isOffline: boolean;
  ticks: Ticks;
  /**
   * Spread onto the row before its other props, so `selected`, the class and the guide set here
   * win over the same names in it.
   */
  row: RecordRowProps;
}

export function EstimateRow({ estimate, columns, offers, isOffline, ticks, row }: EstimateRowProps) {
  // Drives three things: the row's highlight, the state of the box and its visibility. A ticked
  // box drops the hover class and stays in view, so a selection can be seen without pointing at
  // it.
  const isTicked = useIsTicked(ticks, estimate.id);
  return (
    <TableRow {...row} selected={isTicked} className="group cursor-default" {...guideId(`${GUIDE}.row`)}>
      <TableCell className="pr-0" onClick={(event) => event.stopPropagation()}>
        <CheckboxInput
          aria-label={`${translate("estimates.list.selectRow")} - ${estimate.estimateNumber}`}
          className={classList("align-middle", !isTicked && ON_HOVER)}
          checked={isTicked}
          onChange={() => turnTick(ticks, estimate.id)}
          {...guideId(`${GUIDE}.select-row`)}
        />
      </TableCell>
      <TableCell className="font-medium">
        {estimate.estimateNumber}
        {estimate.editCount > 0 && (
          <span className="block">
            <ToneBadge tone="warning">{translate("billing.edit.edited")}</ToneBadge>
          </span>
        )}
      </TableCell>
      {columns.map((column) => (
        <EstimateCell key={column} column={column} estimate={estimate} />
      ))}
      {offers && (
        <TableCell align="right" className="px-0! pr-1!" onClick={(event) => event.stopPropagation()}>
          <span className={classList("inline-flex items-center", ON_HOVER)}>
            <RowName value={estimate.estimateNumber}>
              <EstimateRowActions offers={offers} isOffline={isOffline} />
            </RowName>
          </span>
        </TableCell>
      )}
    </TableRow>
  );
}

/**
 * Rendered inside `RowName`, which is given the estimate's number. Convert, print and download
 * stay outside `NeedsConnection`, unlike share and edit, so the connection wrapper does not hold
 * them back.
 */
function EstimateRowActions({ offers, isOffline }: { offers: EstimateOffers; isOffline: boolean }) {
  // Decides whether the share button exists at all; the connection only affects one that does.
  const canShare = useEditionCapability("publicSharing");
  const { share, convert, edit, print, downloadPdf } = offers;
  // The reason handed to both convert and edit, the two actions that a conversion brings to an
  // end.
  const whyInert = translate("estimates.list.alreadyConverted");
  return (
    <>
      {canShare && (
        <NeedsConnection active={isOffline}>
          <ActionIcon action={share} guide={`${GUIDE}.row-share`} />
        </NeedsConnection>
      )}
      <ActionIcon action={convert} guide={`${GUIDE}.row-convert`} whyInert={whyInert} />
      <NeedsConnection active={isOffline}>
        <ActionIcon action={edit} guide={`${GUIDE}.row-edit`} whyInert={whyInert} />
      </NeedsConnection>
      <RowMenu size={28} guide={`${GUIDE}.row-more`} items={menuOf([print, downloadPdf], [offers.delete])} />
    </>
  );
}
