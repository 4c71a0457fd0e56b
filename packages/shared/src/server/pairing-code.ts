/** Crockford's Base32: no letter that is taken for a digit when a code is read out. */
const ALPHABET = "0123456789ABCDEFGHJKMNPQRSTVWXYZ";
const DECODE = new Map(
  [...ALPHABET].flatMap((symbol, value) => [
    [symbol, value] as const,
    [symbol.toLowerCase(), value] as const,
  ]),
);
for (const alias of "IiLl") DECODE.set(alias, 1);
for (const alias of "Oo") DECODE.set(alias, 0);

export const PAIRING_CODE_PREFIX = "PAIR";
const PAIRING_CODE_BYTES = 6;
const PAIRING_CHECK_CHARS = 2;
const ADDRESS_CHARS = Math.ceil((PAIRING_CODE_BYTES * 8) / 5);

export interface ServerAddress {
  /** Dotted IPv4. */
  host: string;
  port: number;
}

export function base32Encode(bytes: readonly number[]): string {
  let text = "";
  let bits = 0;
  let held = 0;
  for (const byte of bytes) {
    held = ((held << 8) | byte) & 0xfff;
    bits += 8;
    while (bits >= 5) {
      bits -= 5;
      text += ALPHABET.charAt((held >> bits) & 31);
    }
  }
  return bits ? text + ALPHABET.charAt((held << (5 - bits)) & 31) : text;
}

/** Takes either case, the aliases, white space and hyphens. Undefined when a character is none of these. */
export function base32Decode(text: string): number[] | undefined {
  const bytes: number[] = [];
  let bits = 0;
  let held = 0;
  for (const character of scrub(text)) {
    const value = DECODE.get(character);
    if (value === undefined) return undefined;
    held = ((held << 5) | value) & 0xfff;
    bits += 5;
    if (bits < 8) continue;
    bits -= 8;
    bytes.push((held >> bits) & 255);
  }
  return bytes;
}

export const scrub = (text: string) => text.replace(/[\s-]/g, "");

export function canonicalise(text: string): string | undefined {
  const values = [...text].map((character) => DECODE.get(character));
  return values.includes(undefined) ? undefined : values.map((value) => ALPHABET.charAt(value ?? 0)).join("");
}

/** The CRC-32 of zlib and PNG. */
export function crc32(bytes: readonly number[]): number {
  let crc = 0xffffffff;
  for (const byte of bytes) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit += 1) crc = (crc >>> 1) ^ (crc & 1 ? 0xedb88320 : 0);
  }
  return ~crc >>> 0;
}

export const group = (text: string) => text.match(/.{1,5}/g)?.join("-") ?? "";

export function parseIpv4(text: string): number[] | undefined {
  const parts = text.split(".");
  const octets = parts.map(Number);
  const valid = parts.length === 4 && parts.every((part) => /^[0-9]{1,3}$/.test(part) && Number(part) <= 255);
  return valid ? octets : undefined;
}

/** False for addresses that mean another computer, or none, when they are typed at a counter. */
export function isPrivateOrRoutable([first, second]: readonly number[]): boolean {
  return first !== 127 && first !== 0 && !(first === 169 && second === 254);
}

/** Undefined for an address that no counter on the network could reach. */
export function encodePairingCode({ host, port }: ServerAddress): string | undefined {
  const octets = parseIpv4(host);
  if (!octets || !isPrivateOrRoutable(octets)) return undefined;
  if (!Number.isInteger(port) || port < 1 || port > 65535) return undefined;
  const bytes = [...octets, port >> 8, port & 255];
  const check = crc32(bytes) & 1023;
  const checkChars = base32Encode([(check >> 5) & 255, (check << 3) & 255]).slice(0, PAIRING_CHECK_CHARS);
  return `${PAIRING_CODE_PREFIX}-${group(base32Encode(bytes) + checkChars)}`;
}

export function parsePairingCode(text: string): ServerAddress | undefined {
  const typed = scrub(text).toUpperCase();
  const symbols = canonicalise(
    typed.startsWith(PAIRING_CODE_PREFIX) ? typed.slice(PAIRING_CODE_PREFIX.length) : typed,
  );
  if (symbols?.length !== ADDRESS_CHARS + PAIRING_CHECK_CHARS) return undefined;
  const [a, b, c, d, high = 0, low = 0] = base32Decode(symbols.slice(0, ADDRESS_CHARS)) ?? [];
  const address = { host: [a, b, c, d].join("."), port: high * 256 + low };
  // Forming the code again refuses a wrong check, stray bits and unreachable addresses alike.
  return encodePairingCode(address) === `${PAIRING_CODE_PREFIX}-${group(symbols)}` ? address : undefined;
}
