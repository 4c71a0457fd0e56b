/*
 * Turns the message history of a document and the sending of a new message into one state for the
 * share window. The history gives the label of what was sent before, while the result of the
 * latest try is held in local state and becomes the notice and its tone.
 */
import { useState } from "react";
import type {
  MessageChannel,
  MessageDocKind,
  MessageSendRequest,
  MessageSendResponse,
} from "#shared/messaging/messages.ts";
import { formatDateIN } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { useDocumentMessages, useSendDocumentMessage } from "./queries.ts";

/** Sending from the shop's own account, as the share window shows it. */
export interface ShopSendState {
  pending: boolean;
  lastSentLabel: string | null;
  notice: string | null;
  noticeTone: "success" | "danger";
  onSend: (channel: MessageChannel, recipient: string) => void;
}

type Outcome = Pick<MessageSendResponse, "status" | "failureCode">;

function outcomeNotice({ status, failureCode }: Outcome): string {
  if (status === "sent") return translate("common.share.fromShop.sent");
  const reason = translate(`common.share.fromShop.failure.${failureCode ?? "provider-error"}`);
  return `${translate("common.share.fromShop.failed")} - ${reason}`;
}

function sentLabel({ channel, createdAt }: MessageSendResponse): string {
  const time = formatDateIN(new Date(createdAt), { hour: "2-digit", minute: "2-digit" });
  return [translate("common.share.fromShop.sent"), translate(`common.share.channels.${channel}`), time].join(
    " · ",
  );
}

/** Null where the shop's server sends no messages or there is nothing to send yet. */
export function useShopMessaging(
  kind: MessageDocKind,
  id: string,
  shareable: boolean,
  fields: Pick<MessageSendRequest, "expiry" | "partyKind">,
): ShopSendState | null {
  // The hook stands left of && so that it runs on every render; behind shareable it would be
  // skipped at times and upset React's hook order.
  const offered = useEditionCapability("messaging") && shareable;
  const { data: messages } = useDocumentMessages(kind, id, offered);
  const { mutate, isPending } = useSendDocumentMessage(kind, id);
  const [outcome, setOutcome] = useState<Outcome | null>(null);
  if (!offered) return null;

  // Takes the first sent entry in the order of the list, so the label is that of the latest
  // message as long as the list starts with the newest.
  const lastSent = messages?.find(({ status }) => status === "sent");
  return {
    pending: isPending,
    lastSentLabel: lastSent ? sentLabel(lastSent) : null,
    notice: outcome && outcomeNotice(outcome),
    noticeTone: outcome?.status === "sent" ? "success" : "danger",
    onSend: (channel, typed) => {
      // A blank recipient becomes an empty string, which the spread below drops, so the request
      // then has no recipient field.
      const recipient = typed.trim();
      setOutcome(null);
      mutate(
        { channel, ...(recipient && { recipient }), ...fields },
        {
          // An answered request may still carry a failed status, which is why the tone goes by the
          // status.
          onSuccess: ({ send }) => setOutcome(send),
          onError: () => setOutcome({ status: "failed", failureCode: "provider-error" }),
        },
      );
    },
  };
}
