/*
 * Draws one device as a table row: name, type, platform, counter code, version, last contact,
 * activation and status. The row writes nothing itself; renaming and revoking are handed to the
 * two callbacks. A revoked device is greyed and loses both buttons, and its last contact is shown
 * by a cell of its own.
 */
import { shopTime } from "#shared/rules/business-date.ts";
import type { DeviceResponse } from "#shared/server/devices.ts";
import { useOwnBranchName } from "#ui/data/branch-view.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatMoment } from "#ui/lib/date-format.ts";
import { RowIconButton } from "../kit/table-part.tsx";
import { isOnlineNow } from "./device-filter.ts";

interface DeviceRowProps {
  device: DeviceResponse;
  /**
   * Adds the badge with the name of the branch, or without it when there is none.
   */
  isThisDevice: boolean;
  /**
   * Called only from the button, which a revoked row does not have.
   */
  onRename: () => void;
  onRevoke: () => void;
}

export function DeviceRow({ device, isThisDevice, onRename, onRevoke }: DeviceRowProps) {
  // Stands in for a missing platform or version; a missing counter code shows "-" instead.
  const unknown = translate("settings.devices.unknown");
  const branch = useOwnBranchName();
  const isRevoked = device.status === "revoked";
  return (
    <TableRow named={device.displayName} className={classList(isRevoked && "text-ink-3")}>
      <TableCell className="w-1/4 max-w-0">
        <span className="flex items-center gap-2">
          <span className="truncate font-medium" title={device.displayName}>
            {device.displayName}
          </span>
          {isThisDevice && (
            <ToneBadge tone="accent">
              {[translate("settings.devices.thisDevice"), branch].filter(Boolean).join(" · ")}
            </ToneBadge>
          )}
        </span>
      </TableCell>
      <TableCell>{translate(`settings.devices.type.${device.deviceType}`)}</TableCell>
      <TableCell>
        {device.platform ? translate(`settings.devices.platform.${device.platform}`) : unknown}
      </TableCell>
      <TableCell className="input-mono">{device.seriesCode ?? "-"}</TableCell>
      <TableCell>{device.appVersion ?? unknown}</TableCell>
      <LastSeenCell at={device.lastSeenAt} />
      <TableCell>{formatMoment(device.enrolledAt)}</TableCell>
      <TableCell className={classList(!isRevoked && "text-success-ink")}>
        {translate(`settings.devices.status.${device.status}`)}
      </TableCell>
      <TableCell>
        {!isRevoked && (
          <span className="flex justify-end gap-1">
            <RowIconButton
              icon="edit"
              label={translate("settings.devices.rename")}
              onClick={onRename}
              guide="settings.devices.rename"
            />
            <RowIconButton
              icon="ban"
              label={translate("settings.devices.revoke")}
              onClick={onRevoke}
              isDanger
              guide="settings.devices.revoke"
            />
          </span>
        )}
      </TableCell>
    </TableRow>
  );
}

/**
 * Picks one of three texts: never seen, online now, or the moment of the last contact.
 */
function LastSeenCell({ at }: { at: string | null }) {
  // Has to come first, since isOnlineNow parses a date and null is none.
  if (!at) return <TableCell>{translate("settings.devices.never")}</TableCell>;
  // The clock is read while rendering, so "online now" gives way to a date only when the cell
  // renders again.
  if (!isOnlineNow(at, shopTime().getTime())) return <TableCell>{formatMoment(at)}</TableCell>;
  return (
    <TableCell className="text-success-ink">
      <span className="flex items-center gap-1">
        <Icon name="check" size={14} />
        {translate("settings.devices.onlineNow")}
      </span>
    </TableCell>
  );
}
