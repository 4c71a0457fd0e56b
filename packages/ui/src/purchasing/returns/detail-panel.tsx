import { useState } from "react";
import { useNavigate } from "react-router";
import type { PurchaseReturnResponse } from "#shared/commerce/purchase-returns.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { EarlierMonthNote } from "#ui/data/earlier-month.tsx";
import { useRead, useReadNow } from "#ui/data/reads.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { DetailFacts } from "#ui/kit/record/detail-line.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { RecordDrawer } from "#ui/kit/record/record-drawer.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useWayToSetting } from "#ui/session/use-way-to-setting.ts";
import { GoodsRow } from "../goods-row.tsx";
import { PurchaseReturnStatusPill } from "../status-pills.tsx";

const GUIDE = "purchase-returns.list";
const GUIDES = { panel: `${GUIDE}.detail-panel`, close: `${GUIDE}.detail-close` };

interface PurchaseReturnDetailPanelProps {
  returnId: string;
  onClose: () => void;
  /** Stands beside the list of returns, in place of over another screen. */
  isBesideList?: boolean;
}

/** One debit note, with what may still be done about it. */
export function PurchaseReturnDetailPanel(props: PurchaseReturnDetailPanelProps) {
  const { returnId, onClose, isBesideList = false } = props;
  const { data: goods, error, refetch } = useRead(api.purchaseReturns.get, returnId);
  // Asked again in the other way, the question still knows what was typed.
  const [reason] = useState({ text: "" });
  const takeBack = async (mode: "void" | "delete") => {
    if (goods && (await takeBackPurchaseReturn(goods, mode, reason))) onClose();
  };
  return (
    <RecordDrawer
      title={goods?.returnNumber ?? translate("returns.detail.title")}
      badge={goods && <PurchaseReturnStatusPill status={goods.status} />}
      onClose={onClose}
      problem={error && { error, refetch, title: translate("purchaseReturns.loadError") }}
      panes={goods ? { summary: () => <ReturnSummary goods={goods} /> } : null}
      footer={goods && <ReturnActions goods={goods} onAsk={takeBack} />}
      floats={!isBesideList}
      guides={GUIDES}
    />
  );
}

function ReturnSummary({ goods }: { goods: PurchaseReturnResponse }) {
  const { reason, note, voidReason } = goods;
  const modelOf = useModels(goods.lines);
  return (
    <>
      <div className="mb-4.5">
        <DetailFacts
          of={[
            ["purchaseReturns.col.againstReceipt", goods.receiptNumber],
            ["purchaseReturns.col.supplier", goods.supplierName],
            ["purchaseReturns.col.date", formatDayMonthYear(goods.returnDate)],
            reason && ["purchaseReturns.col.reason", reason],
            note && ["purchaseReturns.note", note],
            voidReason && ["purchaseReturns.voidReason", voidReason],
          ]}
        />
      </div>
      <DetailBlock label={translate("purchaseReturns.items")}>
        {goods.lines.map((line) => (
          <GoodsRow key={line.id} name={line.name} model={modelOf(line)} value={formatRupees(line.lineTotal)}>
            {formatQty(line.quantity)} {unitShortLabel(line.unit)} × {formatRupees(line.unitCost)}
          </GoodsRow>
        ))}
      </DetailBlock>
      <FigureRow label={translate("purchaseReturns.value")} amount={formatRupees(goods.subtotal)} />
      <FigureRow label={translate("purchaseReturns.gst")} amount={formatRupees(goods.taxAmount)} />
      <FigureRow isSum label={translate("purchaseReturns.total")} amount={formatRupees(goods.total)} />
    </>
  );
}

interface ReturnActionsProps {
  goods: PurchaseReturnResponse;
  onAsk: (mode: "void" | "delete") => Promise<void>;
}

function ReturnActions({ goods, onAsk }: ReturnActionsProps) {
  const navigate = useNavigate();
  const canEdit = usePermission("purchasing.edit_issued");
  const canVoid = usePermission("purchasing.return.void") && goods.status === "issued";
  const { data: editability } = useReadNow(api.purchaseReturns.editability, canEdit ? goods.id : null);
  const wayToSetting = useWayToSetting();
  return (
    <>
      {editability?.editBlockedReason === null && (
        <Button
          variant="ghost"
          onClick={() => void navigate(PURCHASE_RETURN_ROUTES.editFor(goods.id))}
          guide={`${GUIDE}.edit`}
        >
          {translate("common.edit")}
        </Button>
      )}
      {editability?.editBlockedReason === "disabled" && wayToSetting && (
        <Button
          variant="ghost"
          onClick={() =>
            wayToSetting("billing", translate("settings.billing.docEdit.purchaseReturn.allowEdit"))
          }
          guide={`${GUIDE}.edit`}
        >
          {translate("common.allowEditing")}
        </Button>
      )}
      {canVoid && (
        <Button variant="danger" onClick={() => void onAsk("void")} guide={`${GUIDE}.void`}>
          {translate("purchaseReturns.void")}
        </Button>
      )}
      {canVoid && editability?.deleteBlockedReason === null && (
        <Button variant="subtle" onClick={() => void onAsk("delete")} guide={`${GUIDE}.delete`}>
          {translate("common.delete")}
        </Button>
      )}
    </>
  );
}

const TEXTS = {
  void: {
    title: "purchaseReturns.voidTitle",
    body: "purchaseReturns.voidBody",
    confirm: "purchaseReturns.voidConfirm",
    done: "purchaseReturns.voided",
  },
  delete: {
    title: "purchaseReturns.deleteTitle",
    body: "purchaseReturns.deleteBody",
    confirm: "purchaseReturns.deleteConfirm",
    done: "purchaseReturns.deleted",
  },
} as const;

/** As the record of each has it. */
const SHORTEST_REASON = { void: 1, delete: 3 };

/** Takes a debit note back: it stays on record as voided, or leaves every list. `kept` is what was typed before. */
function takeBackPurchaseReturn(
  { id, returnNumber, returnDate }: PurchaseReturnResponse,
  mode: keyof typeof TEXTS,
  kept: { text: string },
) {
  const texts = TEXTS[mode];
  const fill = (text: string) => fillPlaceholders(text, { number: returnNumber });
  const label = translate("purchaseReturns.voidReason");
  return askDeed({
    title: fill(translate(texts.title)),
    text: (
      <>
        <p>{fill(translate(texts.body))}</p>
        <EarlierMonthNote date={returnDate} />
      </>
    ),
    confirmLabel: translate(texts.confirm),
    asksReason: { label, shortest: SHORTEST_REASON[mode], longest: 200, kept },
    run: async (reason) => {
      if (mode === "void") await api.purchaseReturns.void(id, reason);
      else await api.purchaseReturns.remove(id, { reason });
    },
    done: translate(texts.done),
    failed: "purchaseReturns.voidError",
    guide: "purchase-returns.list.void-confirm",
    dialogGuide: "purchase-returns.list.void-modal",
  });
}
