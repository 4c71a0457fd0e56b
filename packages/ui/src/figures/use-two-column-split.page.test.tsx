import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { useTwoColumnSplit } from "./dashboard-cards.tsx";

/** The main column is taller while it has less width. */
function Columns({ onSplit }: { onSplit: (isSplit: boolean) => void }) {
  const { gridRef, mainRef, sideRef, isSplit } = useTwoColumnSplit(2);
  onSplit(isSplit);
  return (
    <div ref={gridRef} style={{ width: 1300 }}>
      <div ref={mainRef} style={{ height: isSplit ? 240 : 200 }} />
      <div ref={sideRef}>
        <div style={{ height: 190 }} />
        <div style={{ height: 190 }} />
      </div>
    </div>
  );
}

test("cards that have found their columns stay there", async () => {
  const shown: boolean[] = [];
  await render(<Columns onSplit={(isSplit) => shown.at(-1) !== isSplit && shown.push(isSplit)} />);
  // The sizes are looked at once a frame.
  for (let frame = 0; frame < 6; frame++) await new Promise(requestAnimationFrame);
  expect(shown).toEqual([false, true]);
});
