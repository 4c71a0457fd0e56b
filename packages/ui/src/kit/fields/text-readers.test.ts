import { expect, test } from "vitest";
import {
  digitsIn,
  readAmount,
  readDate,
  readNumber,
  readPhone,
  readQuantity,
  readSignedNumber,
  type Typed,
  webAddress,
} from "./text-readers.ts";

const UNFINISHED = null;

test.each<[(text: string) => Typed<string>, Record<string, string | null>]>([
  [
    readAmount,
    {
      "": "",
      "  ": "",
      "1250": "1250",
      "12.": "12",
      ".5": "0.5",
      "12.50": "12.50",
      "1,180": "1180",
      "12,50,000.5": "1250000.5",
      "125,000": "125000",
      "Rs. 500": "500",
      "Rs. 1,250.50": "1250.50",
      Rs75: "75",
      "₹ 450/-": "450",
      "INR 20": "20",
      "१,२५०.५०": "1250.50",
      ".": UNFINISHED,
      "1,18": UNFINISHED,
      "89,90": UNFINISHED,
      "1.2.3": UNFINISHED,
      "12.345": UNFINISHED,
      "12345678901": UNFINISHED,
      "-5": UNFINISHED,
      "5 kg": UNFINISHED,
      "98 110": "98110",
      "98\t110": UNFINISHED,
      "98\n110": UNFINISHED,
    },
  ],
  [readQuantity, { "१२.५": "12.5", "০.১২৫": "0.125", "0.1255": UNFINISHED }],
  [readNumber, { "0.000012": "0.000012", "123456789012": "123456789012" }],
  [readSignedNumber, { "-1,200.50": "-1200.50", "5": "5", "": "", "-": UNFINISHED, "--5": UNFINISHED }],
  [
    readDate,
    {
      "": "",
      "5/12/26": "2026-12-05",
      "05-12-2026": "2026-12-05",
      "5.1.2026": "2026-01-05",
      "2026-03-15": "2026-03-15",
      "05 Sep 2026": "2026-09-05",
      "५/१२/२०२६": "2026-12-05",
      "05122026": "2026-12-05",
      "20261205": "2026-12-05",
      "5th Dec 2026": "2026-12-05",
      "1st August 2026": "2026-08-01",
      "2026-12-05 10:30": "2026-12-05",
      "Dec 5, 2026": "2026-12-05",
      "2026-12-05T10:30:00Z": "2026-12-05",
      "5/12": UNFINISHED,
      "31/04/2026": UNFINISHED,
      "5/12/206": UNFINISHED,
      tomorrow: UNFINISHED,
    },
  ],
  [
    readPhone,
    {
      "98765 43210": "9876543210",
      "+91 98765-43210": "9876543210",
      "919876543210": "9876543210",
      "09876543210": "9876543210",
      "0091 98765 43210": "9876543210",
      "Mob: +91 60001 00000": "6000100000",
      "tel:+916000100000": "6000100000",
      "\u202a+91 60001 00000\u202c": "6000100000",
      "98111/77601": "9811177601",
      // A number may begin like the country's code.
      "9198765432": "9198765432",
      "Mob: +91 98765/43210": "9876543210",
      "tel:+919876543210": "9876543210",
      "\u202a+91 98765 43210\u202c": "9876543210",
      "98765.43210": "9876543210",
      "9876543210 / 9123456780": UNFINISHED,
      "+91 98765": UNFINISHED,
      "98765432101": UNFINISHED,
      "+1 98765 43210": UNFINISHED,
      "९८७६५४३२१०": "9876543210",
    },
  ],
])("%o reads what people type", (read, table) => {
  const found = Object.keys(table).map((text) => {
    const typed = read(text);
    return [text, typed.is === "value" ? typed.value : typed.is === "empty" ? "" : UNFINISHED];
  });
  expect(Object.fromEntries(found)).toEqual(table);
});

test("digits of every Indian script are 0 to 9", () => {
  expect(digitsIn("०१२ ৩৪ ੫੬ ૭૮ ୯ ௦௧ ౨ ೩ ൪ ۵ ٦ ᱗ ꯸")).toBe("01234567890123" + "45678");
});

test("a web address is kept with its scheme, and anything else as it is typed", () => {
  const typed = [" www.lokmanya.in", "shop.in:8080/a", "http://shop.in", "none", "on the bill.", ""];
  expect(typed.map(webAddress)).toEqual([
    "https://www.lokmanya.in",
    "https://shop.in:8080/a",
    "http://shop.in",
    "none",
    "on the bill.",
    "",
  ]);
});
