import { expect, test } from "vitest";
import { fromBase64, toBase64 } from "./base64.ts";
import { readPlainData, writePlainData } from "./plain-data.ts";

test("values cross as equal copies, bytes and gaps in lists included", () => {
  const large = Uint8Array.from({ length: 100_000 }, (_, index) => index);
  const args = [
    "₹",
    1.5,
    null,
    undefined,
    [undefined, { deep: large }],
    { photo: Buffer.from("jpg"), none: false },
  ];
  const [text, amount, nothing, missing, list, record] = args;
  expect(readPlainData(writePlainData(args, toBase64), fromBase64)).toEqual([
    ...[text, amount, nothing, missing, list],
    { ...(record as object), photo: new Uint8Array([106, 112, 103]) },
  ]);
});
