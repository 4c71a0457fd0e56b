/** How long the window may stand still, in milliseconds: less than a frame. */
const SLICE_MS = 8;

/** Goes through a long table in slices, so that the window answers its user meanwhile. */
export async function eachInSlices<Row>(rows: Iterable<Row>, visit: (row: Row) => void): Promise<void> {
  let sliceEnd = performance.now() + SLICE_MS;
  for (const row of rows) {
    visit(row);
    if (performance.now() < sliceEnd) continue;
    await letOthersWork();
    sliceEnd = performance.now() + SLICE_MS;
  }
}

/** A timer would do, but in a window that is out of sight it fires once a second. */
function letOthersWork(): Promise<void> {
  return new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(null);
  });
}
