import type { IncomingMessage } from "node:http";

const SESSION = "tobrenk.session_token";
// A second cookie, as real sign-in servers set one: a client that keeps only the first is found out.
const COMPANION = "tobrenk.session_data";
const WEEK = 7 * 24 * 60 * 60;

export function sessionToken(request: IncomingMessage): string | undefined {
  const cookies = (request.headers.cookie ?? "").split("; ").map((pair) => pair.split("="));
  return cookies.find(([name]) => name === SESSION)?.[1];
}

export const sessionCookies = (token: string) => [
  `${SESSION}=${token}; Path=/; HttpOnly; Max-Age=${WEEK}`,
  `${COMPANION}=1; Path=/; HttpOnly; Max-Age=300`,
];

export const expiredCookies = () => [
  `${SESSION}=; Path=/; HttpOnly; Max-Age=0`,
  `${COMPANION}=; Path=/; HttpOnly; Max-Age=0`,
];
