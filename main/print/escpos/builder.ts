import type { ThermalWidth } from "#shared/printing/config.ts";
import type { ThermalSymbology } from "#shared/printing/payloads.ts";
import { asPrintedOnRoll, rule, THERMAL_COLUMNS, twoColumn, wrap } from "#shared/printing/roll-text.ts";

export const ESC = 0x1b;
export const GS = 0x1d;
export const LF = 0x0a;

export const CMD = {
  INIT: [ESC, 0x40],
  ALIGN_LEFT: [ESC, 0x61, 0],
  ALIGN_CENTER: [ESC, 0x61, 1],
  ALIGN_RIGHT: [ESC, 0x61, 2],
  BOLD_ON: [ESC, 0x45, 1],
  BOLD_OFF: [ESC, 0x45, 0],
  SIZE_NORMAL: [GS, 0x21, 0],
  SIZE_DOUBLE_HEIGHT: [GS, 0x21, 0x01],
  SIZE_DOUBLE: [GS, 0x21, 0x11],
  /** Feeds to the blade and leaves a small bridge of paper. */
  CUT: [GS, 0x56, 0x42, 0],
  /** 50 ms on, 500 ms off. */
  DRAWER_KICK: [ESC, 0x70, 0, 25, 250],
  DRAWER_KICK_PIN2: [ESC, 0x70, 1, 25, 250],
} as const;

const ALIGNMENTS = { left: CMD.ALIGN_LEFT, center: CMD.ALIGN_CENTER, right: CMD.ALIGN_RIGHT };
const SIZES = {
  normal: CMD.SIZE_NORMAL,
  "double-height": CMD.SIZE_DOUBLE_HEIGHT,
  double: CMD.SIZE_DOUBLE,
};
const ERROR_CORRECTION = { L: 0x30, M: 0x31, Q: 0x32, H: 0x33 };
const SYMBOLOGIES: Record<ThermalSymbology, number> = {
  upca: 0x41,
  ean13: 0x43,
  ean8: 0x44,
  code39: 0x45,
  code128: 0x49,
};

/** One byte a character, in the printer's Latin-1. */
const printedBytes = (text: string) => Buffer.from(asPrintedOnRoll(text), "latin1");

const clamp = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));
const utf8 = (text: string) => new TextEncoder().encode(text);

/** Collects what one print job sends to a receipt printer. */
export class EscPosBuilder {
  readonly columns: number;
  readonly #bytes: number[] = [];

  constructor(width: ThermalWidth = "80mm") {
    this.columns = THERMAL_COLUMNS[width];
    this.raw(CMD.INIT);
  }

  raw(bytes: Iterable<number>): this {
    for (const byte of bytes) this.#bytes.push(byte);
    return this;
  }

  text(value: string): this {
    return this.lines(wrap(value, this.columns));
  }

  /** A line that is laid out already. */
  line(value = ""): this {
    return this.raw(printedBytes(value)).raw([LF]);
  }

  lines(values: readonly string[]): this {
    for (const value of values) this.line(value);
    return this;
  }

  row(left: string, right: string): this {
    return this.lines(twoColumn(left, right, this.columns));
  }

  rule(char?: string): this {
    return this.line(rule(this.columns, char));
  }

  bold(on: boolean): this {
    return this.raw(on ? CMD.BOLD_ON : CMD.BOLD_OFF);
  }

  /** The printer itself places the lines: they must not be padded as well. */
  align(where: keyof typeof ALIGNMENTS): this {
    return this.raw(ALIGNMENTS[where]);
  }

  size(scale: keyof typeof SIZES): this {
    return this.raw(SIZES[scale]);
  }

  feed(count = 1): this {
    return this.raw(Array<number>(count).fill(LF));
  }

  cut(): this {
    // The blade stands above the print head: without the feed it cuts through the last lines.
    return this.feed(4).raw(CMD.CUT);
  }

  openDrawer(pin: 1 | 2 = 1): this {
    return this.raw(pin === 2 ? CMD.DRAWER_KICK_PIN2 : CMD.DRAWER_KICK);
  }

  qr(value: string, size = 6, errorCorrection: keyof typeof ERROR_CORRECTION = "M"): this {
    const data = utf8(value);
    const command = (parameters: number[], length = parameters.length) =>
      this.raw([GS, 0x28, 0x6b, length & 0xff, (length >> 8) & 0xff, ...parameters]);
    command([0x31, 0x41, 0x32, 0]);
    command([0x31, 0x43, clamp(size, 1, 16)]);
    command([0x31, 0x45, ERROR_CORRECTION[errorCorrection]]);
    command([0x31, 0x50, 0x30], data.length + 3).raw(data);
    return command([0x31, 0x51, 0x30]);
  }

  barcode(value: string, symbology: ThermalSymbology = "code128", height = 60): this {
    // In Code 128 "{" begins a command of its own; doubled, it stands for itself.
    const data = symbology === "code128" ? `{B${value.replaceAll("{", "{{")}` : value;
    // After a character that bars can't hold, a printer runs the rest as commands: such a value is printed as text.
    if (!/^[ -~]{1,255}$/.test(data)) return this.text(value);
    return this.raw([GS, 0x68, clamp(height, 1, 255), GS, 0x77, 2, GS, 0x48, 2])
      .raw([GS, 0x6b, SYMBOLOGIES[symbology], data.length])
      .raw(utf8(data));
  }

  build(): Uint8Array {
    return Uint8Array.from(this.#bytes);
  }
}

/** Opens the cash drawer that hangs on the printer. */
export const renderDrawerKick = (pin?: 1 | 2) => new EscPosBuilder().openDrawer(pin).build();
