import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";

interface UnreadProfileProps {
  title: string;
  /** Null while the party is on its way; nothing shows then, as most are there at once. */
  error: Error | null;
  refetch: () => unknown;
  onClose: () => void;
}

/** In place of the profile of a party that could not be read. */
export const UnreadProfile = ({ title, error, refetch, onClose }: UnreadProfileProps) => (
  <Modal open={error !== null} onClose={onClose} size="sm" title={title}>
    <LoadFailed error={error} refetch={refetch} />
  </Modal>
);
