import { useState } from "react";
import {
  DEVICE_DISPLAY_NAME_MAX,
  DEVICE_STATUSES,
  DEVICE_TYPES,
  type DeviceResponse,
  type DeviceStatus,
  type DeviceType,
} from "#shared/server/devices.ts";
import { api } from "#ui/api/endpoints.ts";
import { useDeviceState } from "#ui/data/device-state.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { Table, TableBody, TableHead, TableHeadCell, TableScroll } from "#ui/kit/list/table.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { useAttempt } from "../kit/attempt.ts";
import { SettingsSelectRow } from "../kit/controls.tsx";
import { SettingsNotice } from "../kit/notice.tsx";
import { TitledPanelFrame } from "../kit/panel.tsx";
import { textOptions } from "../kit/texts.ts";
import { filterDevices } from "./device-filter.ts";
import { DeviceRow } from "./device-row.tsx";
import { useDevices, useRenameDevice } from "./queries.ts";

/** The counters, phones and browsers that were activated for the shop. */
export function DevicesSettingsPage() {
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

const TYPE_FILTERS = ["all", ...DEVICE_TYPES] as const;
const STATUS_FILTERS = ["all", ...DEVICE_STATUSES] as const;

function DeviceList() {
  const read = useDevices(true);
  const devices = read.data;
  const thisDevice = useDeviceState().data?.deviceId;
  const [type, setType] = useState<DeviceType | "all">("all");
  const [status, setStatus] = useState<DeviceStatus | "all">("all");
  const [renamed, setRenamed] = useState<DeviceResponse | null>(null);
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
              {shown.map((device) => (
                <DeviceRow
                  key={device.id}
                  device={device}
                  isThisDevice={device.id === thisDevice}
                  onRename={() => setRenamed(device)}
                  onRevoke={() => askRevoke(device)}
                />
              ))}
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

interface DeviceDialogProps {
  device: DeviceResponse;
  onClose: () => void;
}

function RenameDialog({ device, onClose }: DeviceDialogProps) {
  const rename = useRenameDevice();
  const { failure, attempt } = useAttempt();
  const [typed, setTyped] = useState(device.displayName);
  const displayName = typed.trim();
  return (
    <FormDialog
      title={translate("settings.devices.renameTitle")}
      onClose={onClose}
      onSave={async () => {
        if (await attempt(() => rename.mutateAsync({ id: device.id, input: { displayName } }))) onClose();
      }}
      canSave={displayName !== ""}
      saving={rename.isPending}
      failure={failure}
      guide="settings.devices.rename-modal"
    >
      <TextField
        label={translate("settings.devices.name")}
        hint={translate("settings.devices.renameHint")}
        maxLength={DEVICE_DISPLAY_NAME_MAX}
        value={typed}
        onChange={setTyped}
      />
    </FormDialog>
  );
}

const askRevoke = ({ id, seriesCode }: DeviceResponse) =>
  askDeed({
    title: translate("settings.devices.revokeTitle"),
    text: (
      <>
        <p>{translate("settings.devices.revokeBody")}</p>
        {seriesCode && (
          <p className="font-semibold">
            {fillPlaceholders(translate("settings.devices.revokeCounterNote"), { code: seriesCode })}
          </p>
        )}
      </>
    ),
    confirmLabel: translate("settings.devices.revokeConfirm"),
    run: () => api.devices.revoke(id),
    moves: "settings",
    guide: "settings.devices.revoke-modal",
  });
