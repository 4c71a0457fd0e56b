import { guideId } from "#ui/guides/registry.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TableCell } from "#ui/kit/list/table.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

export const AgeingPartyCell = ({ name, sub }: { name: string; sub: string }) => (
  <TableCell title={name}>
    <span className="flex items-center gap-3">
      <Avatar name={name} />
      <span className="min-w-0">
        <span className="block truncate font-medium">{name}</span>
        <span className="block truncate text-label text-ink-3">{sub}</span>
      </span>
    </span>
  </TableCell>
);

interface AgeingRowActionProps {
  label: string;
  title: string;
  /** Shown, but does nothing. */
  inert: boolean;
  onClick: () => void;
  guide: string;
}

export const AgeingRowAction = ({ label, title, inert, onClick, guide }: AgeingRowActionProps) => (
  <TableCell align="right">
    <Button
      type="button"
      variant="ghost"
      size="sm"
      title={title}
      aria-disabled={inert || undefined}
      leftIcon={<Icon name="plus" />}
      className={classList(
        "opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:opacity-100",
        inert &&
          "cursor-not-allowed group-focus-within:opacity-40! group-hover:opacity-40! [@media(hover:none)]:opacity-40!",
      )}
      onClick={(event) => {
        event.stopPropagation();
        if (!inert) onClick();
      }}
      {...guideId(guide)}
    >
      {label}
    </Button>
  </TableCell>
);
