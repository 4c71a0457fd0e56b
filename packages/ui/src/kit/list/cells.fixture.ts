/** What stands in the rows of a part of the table, "tbody" or "tfoot"; a line that only fills room is none. */
export const cellsOf = (part: string) =>
  [...document.querySelectorAll(`${part} tr`)]
    .map((line) => [...line.querySelectorAll("td")].map((cell) => cell.textContent))
    .filter((cells) => cells.length > 1);
