import qrcode from "qrcode-generator";
import { darkRuns } from "./runs.ts";

type QrErrorCorrection = "L" | "M" | "Q" | "H";

export interface QrMatrix {
  /** Row by row; true is dark. */
  modules: boolean[][];
  size: number;
}

export class QrCodeError extends Error {
  override readonly name = "QrCodeError";
}

const QR_QUIET_MODULES = 4;

export function qrMatrix(value: string, errorCorrection: QrErrorCorrection = "M"): QrMatrix {
  if (value === "") throw new QrCodeError("A QR code needs a value.");
  const code = qrcode(0, errorCorrection);
  // The encoder keeps the low byte of each character, so it gets one character for each byte of UTF-8.
  code.addData(String.fromCharCode(...new TextEncoder().encode(value)), "Byte");
  try {
    code.make();
  } catch {
    throw new QrCodeError(`This value is too long to encode as a QR code (${value.length} characters).`);
  }
  const size = code.getModuleCount();
  const along = Array.from({ length: size }, (_, index) => index);
  return { modules: along.map((row) => along.map((column) => code.isDark(row, column))), size };
}

// What the versions 1, 2, 3 … hold at level H, in bytes (ISO/IEC 18004).
const BYTES_AT_H = [
  7, 14, 24, 34, 44, 58, 64, 84, 98, 119, 137, 155, 177, 194, 220, 250, 280, 310, 338, 382, 403, 439, 461,
  511, 535, 593, 625, 658, 698, 742, 790, 842, 898, 958, 983, 1051, 1093, 1139, 1219, 1273,
];

/** How many modules wide a code at level H gets, without the work of drawing it; null where none holds the value. */
export function qrWidthAtH(value: string): number | null {
  const { length } = new TextEncoder().encode(value);
  const index = BYTES_AT_H.findIndex((capacity) => length <= capacity);
  return index < 0 ? null : 21 + 4 * index;
}

export function qrSvg(options: {
  value: string;
  sizePt: number;
  errorCorrection?: QrErrorCorrection;
}): string {
  const { value, sizePt, errorCorrection } = options;
  const { modules, size } = qrMatrix(value, errorCorrection);
  const side = size + 2 * QR_QUIET_MODULES;
  const dark = modules.flatMap((row, y) =>
    darkRuns(row).map(
      ({ start, length }) =>
        `<rect x="${start + QR_QUIET_MODULES}" y="${y + QR_QUIET_MODULES}" width="${length}" height="1"/>`,
    ),
  );
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${side} ${side}" width="${sizePt}pt" height="${sizePt}pt" shape-rendering="crispEdges" role="img" aria-label="QR code"><rect width="${side}" height="${side}" fill="#ffffff"/><g fill="#000000">${dark.join("")}</g></svg>`;
}
