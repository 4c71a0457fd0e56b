import { Button, type ButtonSize, type ButtonVariant } from "#ui/kit/button/button.tsx";
import { ChoiceCard } from "#ui/kit/button/choice-card.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { SplitButton } from "#ui/kit/button/split-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { KeyCap, ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { Specimen, States } from "./specimen.tsx";

const VARIANTS: ButtonVariant[] = ["primary", "ghost", "subtle", "danger", "dangerSolid"];
const SIZES: ButtonSize[] = ["sm", "md", "lg", "commitBar"];
const nothing = () => {};

export function Buttons() {
  return (
    <>
      <Specimen title="Button">
        <table>
          <tbody>
            {SIZES.map((size) => (
              <tr key={size} className="h-11">
                <th className="pr-4 text-left font-normal text-ink-3">{size}</th>
                {VARIANTS.map((variant) => (
                  <td key={variant} className="pr-3">
                    <Button type="button" size={size} variant={variant}>
                      {variant === "dangerSolid" ? "Delete bill" : "Save"}
                    </Button>
                  </td>
                ))}
              </tr>
            ))}
            <tr className="h-11">
              <th className="pr-4 text-left font-normal text-ink-3">disabled</th>
              {VARIANTS.map((variant) => (
                <td key={variant}>
                  <Button type="button" variant={variant} disabled>
                    Save
                  </Button>
                </td>
              ))}
            </tr>
            <tr className="h-11">
              <th className="pr-4 text-left font-normal text-ink-3">busy</th>
              {VARIANTS.map((variant) => (
                <td key={variant}>
                  <Button type="button" variant={variant} leftIcon={<Icon name="check" />} loading>
                    Save
                  </Button>
                </td>
              ))}
            </tr>
          </tbody>
        </table>
      </Specimen>

      <Specimen title="With icons and keys">
        <States>
          <Button type="button" size="commitSave">
            Save item <ShortcutKey id="save" />
          </Button>
          <Button type="button" size="commitGhost" variant="ghost">
            Cancel <ShortcutKey id="close" />
          </Button>
          <Button type="button" size="commitGhost" variant="ghost" disabled>
            Hold <KeyCap>F9</KeyCap>
          </Button>
        </States>
        <div className="w-52">
          <Button type="button" size="railSave">
            Save and print <KeyCap>F12</KeyCap>
          </Button>
        </div>
        <States>
          <Button type="button" variant="ghost" leftIcon={<Icon name="print" />} autoFocus>
            Print
          </Button>
          <Button type="button" variant="ghost" leftIcon={<Icon name="edit" />}>
            A button whose label is far too long for its place
          </Button>
        </States>
        <States>
          <Spinner size="sm" />
          <Spinner />
          <Spinner size="lg" tone="muted" />
        </States>
      </Specimen>

      <Specimen title="Split button">
        <States>
          {(["sm", "toolbar"] as const).map((size) => (
            <SplitButton
              key={size}
              size={size}
              label="New item"
              caretLabel={`More ways to add (${size})`}
              onClick={nothing}
              actions={[
                { label: "Add many", icon: "columns", hint: "In a grid, row by row", onSelect: nothing },
                { label: "Import a spreadsheet", icon: "importTray", onSelect: nothing },
                { label: "Copy from branch", icon: "duplicate", disabled: true, onSelect: nothing },
              ]}
            />
          ))}
        </States>
      </Specimen>

      <Specimen title="Badges and cards">
        <States>
          <ToneBadge tone="success">Paid</ToneBadge>
          <ToneBadge tone="warning">Part paid</ToneBadge>
          <ToneBadge tone="error">Overdue</ToneBadge>
          <ToneBadge>Draft</ToneBadge>
          <ToneBadge tone="accent" dot>
            This counter
          </ToneBadge>
        </States>
        <ChoiceCard
          icon="snCompany"
          title="Start a new shop"
          desc="You are the owner and set it up"
          onClick={nothing}
        />
      </Specimen>
    </>
  );
}
