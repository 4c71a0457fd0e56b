/*
 * Renders a table of up to 20,000 rows in a real browser and checks that its body grows in steps
 * as the end comes near. Each row has one cell, so counting cells counts rows.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { Table, TableBody, TableCell, TableRow, TableScroll } from "./table.tsx";

test("of a long table only the rows near those in sight are drawn, and scrolling brings the others, each drawn once", async () => {
  const { rerender } = await render(<Book lines={20_000} />);
  const drawn = () => document.querySelectorAll("td").length;
  const shown = () => document.querySelector("tbody")?.textContent ?? "";
  // Gives the observer time to add the steps that are near enough without scrolling.
  await new Promise((resolve) => setTimeout(resolve, 300));
  const first = drawn();
  expect(first).toBeLessThan(200);
  // Text content joins the cells without blanks between them.
  expect(shown()).toMatch(/^openingrow 0row 1row 2/);
  expect(shown()).not.toContain("closing");

  const scroller = document.querySelector(".table-scroll");
  scroller?.scrollTo(0, scroller.scrollHeight);
  await expect.poll(drawn).toBeGreaterThan(first);
  expect(drawn()).toBeLessThan(1000);
  // Must come before the rerender, which makes new elements for rows 0 to 2 and would record them
  // twice.
  expect(new Set(drawings).size).toBe(drawings.length);

  // Three lines fit in the count reached, so the closing row appears.
  await rerender(<Book lines={3} />);
  expect(shown()).toBe("openingrow 0row 1row 2closing");
});

test("whoever comes back to a row far down finds it drawn, and it stays when it is left", async () => {
  const { rerender } = await render(<Book lines={20_000} upTo={300} />);
  const shown = () => document.querySelector("tbody")?.textContent ?? "";
  expect(shown()).toContain("row 299row 300");
  // Without `upTo` the count, raised to 325 by the first render, does not shrink.
  await rerender(<Book lines={20_000} />);
  expect(shown()).toContain("row 299row 300");
});

/**
 * Shared by the whole module: one entry for each time a `Line` is rendered.
 */
const drawings: number[] = [];

function Line({ index }: { index: number }) {
  drawings.push(index);
  return (
    <TableRow>
      <TableCell>row {index}</TableCell>
    </TableRow>
  );
}

const Book = ({ lines, upTo }: { lines: number; upTo?: number }) => (
  <div style={{ display: "flex", height: "20rem" }}>
    <TableScroll>
      <Table>
        <TableBody upTo={upTo}>
          <TableRow>
            <TableCell>opening</TableCell>
          </TableRow>
          {Array.from({ length: lines }, (_, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows are numbers.
            <Line key={index} index={index} />
          ))}
          <TableRow>
            <TableCell>closing</TableCell>
          </TableRow>
        </TableBody>
      </Table>
    </TableScroll>
  </div>
);
