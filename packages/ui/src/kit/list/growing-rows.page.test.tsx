import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { GrowingRows } from "./growing-rows.tsx";
import { TableScroll } from "./table.tsx";

test("of a long table only the rows near those in sight are drawn, and scrolling brings the others", async () => {
  const rows = Array.from({ length: 20_000 }, (_, index) => index);
  await render(
    <div style={{ display: "flex", height: "20rem" }}>
      <TableScroll>
        <table>
          <tbody>
            <GrowingRows rows={rows}>
              {(row) => (
                <tr key={row}>
                  <td>row {row}</td>
                </tr>
              )}
            </GrowingRows>
          </tbody>
        </table>
      </TableScroll>
    </div>,
  );
  const drawn = () => document.querySelectorAll("td").length;
  await new Promise((resolve) => setTimeout(resolve, 300));
  const first = drawn();
  expect(first).toBeLessThan(400);
  const scroller = document.querySelector(".table-scroll");
  scroller?.scrollTo(0, scroller.scrollHeight);
  await expect.poll(drawn).toBeGreaterThan(first);
  expect(drawn()).toBeLessThan(1000);
});
