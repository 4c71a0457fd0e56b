/*
 * Lists the shop's devices with two filters, and lets a permitted user rename or revoke them. The
 * page checks the permission first and mounts the list only when it is granted, so the query never
 * starts otherwise. Filtering happens on the devices already read, without a new request. Renaming
 * opens a dialog kept in the list's state, whereas revoking goes through a confirmation that makes
 * the call itself.
 */
import { useState } from "react";
import { shopTime } from "#shared/rules/business-date.ts";
import {
  DEVICE_DISPLAY_NAME_MAX,
  DEVICE_STATUSES,
  DEVICE_TYPES,
  type DeviceResponse,
  type DeviceStatus,
  type DeviceType,
} from "#shared/server/devices.ts";
import { api } from "#ui/api/endpoints.ts";
import { useOwnBranchName } from "#ui/data/branch-view.ts";
import { useDevice } from "#ui/data/device-state.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatMoment } from "#ui/lib/date-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { SettingsSelectRow } from "../kit/controls.tsx";
import { SettingsNotice } from "../kit/notice.tsx";
import { TitledPanelFrame } from "../kit/panel.tsx";
import { RowIconButton } from "../kit/table-part.tsx";
import { textOptions } from "../kit/texts.ts";
import { WriteDialog } from "../kit/write-dialog.tsx";
import { filterDevices, isOnlineNow } from "./device-filter.ts";
import { useDevices, useRenameDevice } from "./queries.ts";

/** The counters, phones and browsers that were activated for the shop. */
export function DevicesSettingsPage() {
  // Both outcomes share the same frame and title; only the content differs.
  const canManage = usePermission("devices.manage");
  const title = translate("settings.nav.devices");
  return (
    <TitledPanelFrame title={title}>
      {canManage ? (
        <DeviceList />
      ) : (
        <SettingsNotice title={title} note={translate("settings.devices.denied")} />
      )}
    </TitledPanelFrame>
  );
}

/**
 * Each name is the end of a translation key, and the order must follow the cells of a row. The
 * head adds one blank cell after these for the row's buttons.
 */
const COLUMNS = [
  "colDevice",
  "colType",
  "colPlatform",
  "colCounter",
  "colVersion",
  "colLastSeen",
  "colActivated",
  "colStatus",
] as const;

/**
 * Each value is also the end of a translation key in textOptions, so "all" needs its own text
 * under both the type and the status keys.
 */
const TYPE_FILTERS = ["all", ...DEVICE_TYPES] as const;
const STATUS_FILTERS = ["all", ...DEVICE_STATUSES] as const;

/**
 * Shows exactly one of three things below the filters: the table, a notice that nothing is there
 * or nothing matches, or the pending state while no data has been read.
 */
function DeviceList() {
  // The query may run at once, because this component is mounted only for users with the
  // permission.
  const read = useDevices(true);
  const devices = read.data;
  // Compared with each device's id to put the badge on the device in use.
  const thisDevice = useDevice(({ deviceId }) => deviceId);
  const unknown = translate("settings.devices.unknown");
  const branch = useOwnBranchName();
  // Both filters live in this component alone, so leaving the page resets them to "all".
  const [type, setType] = useState<DeviceType | "all">("all");
  const [status, setStatus] = useState<DeviceStatus | "all">("all");
  // The device whose rename dialog is open; null means that no dialog is shown.
  const [renamed, setRenamed] = useState<DeviceResponse | null>(null);
  // Before the first answer this is an empty list, so the notices below look at devices itself to
  // tell "not read yet" from "empty". With 3 devices read and none matching, the title is the
  // "noMatch" one; with 0 read it is "empty".
  const shown = filterDevices(devices ?? [], type, status);

  return (
    <>
      <ListFilterBar>
        <SettingsSelectRow
          size="small"
          ariaLabel={translate("settings.devices.typeFilter")}
          value={type}
          onChange={setType}
          options={textOptions(TYPE_FILTERS, "settings.devices.type.")}
          guide="settings.devices.type-filter"
        />
        <SettingsSelectRow
          size="small"
          ariaLabel={translate("settings.devices.statusFilter")}
          value={status}
          onChange={setStatus}
          options={textOptions(STATUS_FILTERS, "settings.devices.status.")}
          guide="settings.devices.status-filter"
        />
      </ListFilterBar>
      {shown.length > 0 && (
        <TableScroll>
          <Table>
            <TableHead>
              <tr>
                {COLUMNS.map((column) => (
                  <TableHeadCell key={column}>{translate(`settings.devices.${column}`)}</TableHeadCell>
                ))}
                <TableHeadCell />
              </tr>
            </TableHead>
            <TableBody>
              {shown.map((device) => {
                // Decides three things in the row: grey text, the colour of the status, and
                // whether the buttons exist at all.
                const isRevoked = device.status === "revoked";
                return (
                  <TableRow
                    key={device.id}
                    named={device.displayName}
                    className={classList(isRevoked && "text-ink-3")}
                  >
                    <TableCell className="w-1/4 max-w-0">
                      <span className="flex items-center gap-2">
                        <span className="truncate font-medium" title={device.displayName}>
                          {device.displayName}
                        </span>
                        {device.id === thisDevice && (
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
                            onClick={() => setRenamed(device)}
                            guide="settings.devices.rename"
                          />
                          <RowIconButton
                            icon="ban"
                            label={translate("settings.devices.revoke")}
                            onClick={() => askRevoke(device)}
                            isDanger
                            guide="settings.devices.revoke"
                          />
                        </span>
                      )}
                    </TableCell>
                  </TableRow>
                );
              })}
            </TableBody>
          </Table>
        </TableScroll>
      )}
      {devices && shown.length === 0 && (
        <ListNotice title={translate(`settings.devices.${devices.length === 0 ? "empty" : "noMatch"}`)} />
      )}
      {!devices && <RowsPending {...read} title={translate("settings.devices.loadError")} />}
      {renamed && <RenameDialog device={renamed} onClose={() => setRenamed(null)} />}
    </>
  );
}

/**
 * Shows the last contact as never, as online now, or as a moment in time. With the five-minute
 * window, a device seen 4 minutes ago gets the check mark and one seen 6 minutes ago gets its
 * date.
 */
function LastSeenCell({ at }: { at: string | null }) {
  // A device without any contact has no date to compare, so it is settled before the online check.
  if (!at) return <TableCell>{translate("settings.devices.never")}</TableCell>;
  // The time is taken at each render and no timer runs here, so the cell can keep saying "online
  // now" until something renders it again.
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

/**
 * Edits the name of one device and sends it through WriteDialog. The list mounts it only while a
 * device is chosen, so each opening starts from that device's current name.
 */
function RenameDialog({ device, onClose }: { device: DeviceResponse; onClose: () => void }) {
  const rename = useRenameDevice();
  // Keeps the text exactly as typed, so that spaces can be entered in the middle of typing; the
  // device's name is read only when the dialog mounts.
  const [typed, setTyped] = useState(device.displayName);
  // This trimmed form is what is checked and sent: " Till 1 " goes out as "Till 1", and a field of
  // spaces alone cannot be saved.
  const displayName = typed.trim();
  return (
    <WriteDialog
      title={translate("settings.devices.renameTitle")}
      onClose={onClose}
      write={() => rename.mutateAsync({ id: device.id, input: { displayName } })}
      canSave={displayName !== ""}
      guide="settings.devices.rename-modal"
    >
      <TextField
        label={translate("settings.devices.name")}
        hint={translate("settings.devices.renameHint")}
        maxLength={DEVICE_DISPLAY_NAME_MAX}
        value={typed}
        onChange={setTyped}
      />
    </WriteDialog>
  );
}

/**
 * Asks before revoking and adds a bold note when the device has a counter code. A phone without a
 * code gets the general text only.
 */
const askRevoke = ({ id, seriesCode }: DeviceResponse) =>
  askDeed({
    title: translate("settings.devices.revokeTitle"),
    text: (
      <>
        <p>{translate("settings.devices.revokeBody")}</p>
        {seriesCode && (
          <p className="font-semibold">
            {translate("settings.devices.revokeCounterNote", { code: seriesCode })}
          </p>
        )}
      </>
    ),
    confirmLabel: translate("settings.devices.revokeConfirm"),
    // Passed as a function, so that building the question does not already revoke the device.
    run: () => api.devices.revoke(id),
    moves: "settings",
    guide: "settings.devices.revoke-modal",
  });
