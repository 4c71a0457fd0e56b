import { Inflate } from "fflate";

export interface ZipEntry {
  name: string;
  /** What it unpacks to, as the archive says. */
  size: number;
  /** Throws as soon as it comes to more than it should: the archive may not tell the truth. */
  unpack: (maxBytes: number) => Uint8Array<ArrayBuffer>;
}

const END = 0x06054b50;
const ENTRY = 0x02014b50;
const LONGEST_COMMENT = 0xffff;
/** In the place of a size that needs more room: it follows in the entry's extra fields. */
const ELSEWHERE = 0xffffffff;
const ZIP64_FIELD = 1;
const STORED = 0;
const DEFLATED = 8;
/** A packed byte unpacks to a thousand at the most: so little is unpacked before somebody looks at it. */
const STEP = 16 * 1024;

/** What an archive holds; nothing is unpacked yet. */
export function zipEntries(archive: Uint8Array): ZipEntry[] {
  const view = new DataView(archive.buffer, archive.byteOffset, archive.byteLength);
  const short = (at: number) => view.getUint16(at, true);
  const long = (at: number) => view.getUint32(at, true);
  const huge = (at: number) => Number(view.getBigUint64(at, true));

  let end = archive.length - 22;
  const earliest = Math.max(0, end - LONGEST_COMMENT);
  while (end >= earliest && long(end) !== END) end -= 1;
  if (end < earliest) throw new Error("no archive");
  let at = long(end + 16);
  // The list of a large archive is found by a record before the end.
  if (at === ELSEWHERE) at = huge(huge(end - 12) + 48);

  const entries: ZipEntry[] = [];
  while (at + 46 <= end && long(at) === ENTRY) {
    const [nameLength, extraLength, commentLength] = [short(at + 28), short(at + 30), short(at + 32)];
    const nameAt = at + 46;
    const extraEnd = nameAt + nameLength + extraLength;
    let field = nameAt + nameLength;
    while (field < extraEnd && short(field) !== ZIP64_FIELD) field += 4 + short(field + 2);
    let wide = field + 4;
    const [size = 0, packedSize = 0, start = 0] = [24, 20, 42].map((place) => {
      const value = long(at + place);
      if (value !== ELSEWHERE) return value;
      wide += 8;
      return huge(wide - 8);
    });
    const method = short(at + 10);
    const isUtf8 = (short(at + 8) & 0x800) !== 0;
    const name = new TextDecoder(isUtf8 ? "utf-8" : "latin1").decode(
      archive.subarray(nameAt, nameAt + nameLength),
    );
    entries.push({
      name,
      size,
      unpack(maxBytes) {
        const from = start + 30 + short(start + 26) + short(start + 28);
        const packed = archive.subarray(from, from + packedSize);
        if (method !== STORED && method !== DEFLATED) throw new Error(`${name} is packed in an unknown way`);
        return method === STORED ? new Uint8Array(packed) : inflated(packed, maxBytes);
      },
    });
    at = extraEnd + commentLength;
  }
  return entries;
}

function inflated(packed: Uint8Array, maxBytes: number): Uint8Array<ArrayBuffer> {
  const parts: Uint8Array[] = [];
  let size = 0;
  const stream = new Inflate((part) => {
    size += part.length;
    if (size > maxBytes) throw new Error("an archive unpacks to more than it may");
    parts.push(part);
  });
  for (let at = 0; at < packed.length; at += STEP) {
    stream.push(packed.subarray(at, at + STEP), at + STEP >= packed.length);
  }
  const whole = new Uint8Array(size);
  let filled = 0;
  for (const part of parts) {
    whole.set(part, filled);
    filled += part.length;
  }
  return whole;
}
