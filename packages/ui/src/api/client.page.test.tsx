/*
 * Tests both API clients, from the building of a request to the error that a caller sees. Most
 * tests put a fake fetch into the shared configuration, make a call, then look at what was sent or
 * how the failure is classed. That classing matters most: whether the server refused, did not
 * answer, or never got the request decides what a caller may do next. The fakes stay in place
 * until afterEach restores apiConfig.
 */
import { afterEach, expect, test, vi } from "vitest";
import { NEVER_SENT_HEADER } from "#shared/server/headers.ts";
import { authApi, authApiConfig } from "./auth-client.ts";
import { end, get, path, post } from "./calls.ts";
import { apiConfig, apiRequest, configureApi, toQueryString } from "./client.ts";
import { ApiError, AuthApiError, errorText, isApiUnreachable, isRefusal, wasNeverSent } from "./errors.ts";

/**
 * A copy, taken before any test runs; the object itself would change along with the tests.
 */
const untouched = { ...apiConfig };
afterEach(() => {
  // configureApi merges settings and removes none, so fields that a test added, such as
  // getBranchHeader, must be deleted before the old ones are put back. authApiConfig is not reset
  // here: a test that uses authApi sets its fetch first.
  for (const name of Object.keys(apiConfig)) Reflect.deleteProperty(apiConfig, name);
  configureApi(untouched);
});

/** The server answers every request with this. */
function answer(body: string | null, status = 200) {
  // Each call gets a Response of its own, because a body can be read only once. The body may be
  // null since a Response with status 204 accepts no other.
  const requests = vi.fn((_url: unknown, _request?: RequestInit) =>
    Promise.resolve(new Response(body, { status })),
  );
  configureApi({ fetch: requests });
  authApiConfig.fetch = requests;
  return requests;
}

/**
 * Gives null when the request succeeds, so a test that expects an error fails at its comparison.
 */
const errorOf = (request: Promise<unknown>) =>
  request.then(
    () => null,
    (reason: unknown) => reason,
  );
/**
 * Other errors come back unchanged, which lets a test check for a bare TypeError.
 */
const partsOf = (error: unknown) =>
  error instanceof ApiError || error instanceof AuthApiError
    ? [error.code, error.status, error.message]
    : error;
const failureOf = async (request: Promise<unknown>) => partsOf(await errorOf(request));

const PROBLEM = "The shop's server has a problem. Try again in a moment.";
const refusal = (code: string) => JSON.stringify({ success: false, error: { code, message: "Sorry" } });

test("a reply gives its data", async () => {
  answer('{"success":true,"data":{"id":"7"}}');
  expect(await apiRequest("GET", "/api/v1/items/7")).toEqual({ id: "7" });
});

// The third column says how the failure must be classed. "refused" takes an error status as well
// as an envelope with an error code: the same NOT_FOUND with status 200 is merely "failed", and so
// is a 500 without a code. Replies without an envelope count as no answer, whatever their status.
test.each([
  ["<html>", 502, "no answer", ["BAD_RESPONSE", 502, PROBLEM]],
  [null, 204, "no answer", ["BAD_RESPONSE", 204, PROBLEM]],
  ["", 200, "no answer", ["BAD_RESPONSE", 200, PROBLEM]],
  ["null", 200, "no answer", ["BAD_RESPONSE", 200, PROBLEM]],
  ['{"message":"no route"}', 404, "no answer", ["BAD_RESPONSE", 404, PROBLEM]],
  ['{"success":false}', 500, "failed", ["UNKNOWN", 500, PROBLEM]],
  [refusal("NOT_FOUND"), 200, "failed", ["NOT_FOUND", 200, "Sorry"]],
  [refusal("NOT_FOUND"), 404, "refused", ["NOT_FOUND", 404, "Sorry"]],
  [refusal("UPGRADE_REQUIRED"), 426, "refused", ["UPGRADE_REQUIRED", 426, "Sorry"]],
])("the reply %j with status %i: %s", async (body, status, meaning, failure) => {
  answer(body, status);
  const error = await errorOf(apiRequest("DELETE", "/api/v1/items/7"));
  expect(partsOf(error)).toEqual(failure);
  expect([isRefusal(error), isApiUnreachable(error), wasNeverSent(error)]).toEqual([
    meaning === "refused",
    meaning === "no answer",
    false,
  ]);
});

test("a request that never left the counter did nothing", async () => {
  const stopped = vi.fn(
    async () => new Response(null, { status: 503, headers: { [NEVER_SENT_HEADER]: "1" } }),
  );
  configureApi({ fetch: stopped });
  authApiConfig.fetch = stopped;
  // Both clients send through the same function, so the header must have the same effect on each.
  for (const call of [apiRequest("POST", "/api/v1/bills", {}), authApi.signOut()]) {
    const error = await errorOf(call);
    // The 503 is not taken for a refusal: the header alone decides, before the body is read.
    expect([isRefusal(error), isApiUnreachable(error), wasNeverSent(error)]).toEqual([false, true, true]);
    expect(errorText(error)).toBe("Could not reach the server. Check the connection and try again.");
  }
});

test("no answer at all means that the server is out of reach", async () => {
  // This uses the real fetch, on a port where nothing is expected to listen. A GET keeps the
  // original TypeError; a write would become UNANSWERED, since it may have been done.
  configureApi({ baseUrl: "http://127.0.0.1:1" });
  const error = await failureOf(apiRequest("GET", "/api/v1/me"));
  expect(error).toBeInstanceOf(TypeError);
  expect([isRefusal(error), isApiUnreachable(error), wasNeverSent(error)]).toEqual([false, true, false]);
  expect(errorText(error)).toBe("Could not reach the server. Check the connection and try again.");
});

test("a request carries the page's version and branch, and a body only when one is given", async () => {
  const requests = answer('{"success":true}');
  // The empty branch for GET must leave the header out, not send it empty.
  configureApi({ appVersion: "1.2.3", getBranchHeader: (method) => (method === "GET" ? "" : "b1") });
  await apiRequest("GET", "/api/v1/me");
  // Null is a body like any other and goes out as "null", with a content type.
  await apiRequest("POST", "/api/v1/me", null);
  expect(requests.mock.calls.map(([, request]) => request)).toEqual([
    { method: "GET", credentials: "include", headers: { "x-tobrenk-app-version": "1.2.3" } },
    {
      method: "POST",
      credentials: "include",
      body: "null",
      headers: {
        "content-type": "application/json",
        "x-tobrenk-app-version": "1.2.3",
        "x-tobrenk-branch": "b1",
      },
    },
  ]);
});

test("filters that are not set are left out", () => {
  // Zero and false are real values and stay, while null, empty text and empty lists go. The list
  // of ids becomes "a,b", with its comma encoded as %2C.
  const filters = { status: "all", search: "", tags: [], ids: ["a", "b"], page: 0, active: false, by: null };
  expect(toQueryString(filters)).toBe("?status=all&ids=a%2Cb&page=0&active=false");
  expect(toQueryString({ search: "two words", custom: { size: "L" }, none: {} })).toBe(
    "?search=two+words&custom=%7B%22size%22%3A%22L%22%7D",
  );
  expect([toQueryString(), toQueryString({})]).toEqual(["", ""]);
});

test("a name is sent in one spelling, and found in the other one too", async () => {
  // Both look the same on screen, but the first begins with one code point, U+0958, and the second
  // with U+0915 followed by U+093C. As strings they differ, so the fake server finds a different
  // row for each.
  const [onePiece, twoPieces] = ["\u0958िस्म", "\u0915\u093cिस्म"];
  const rows = { [onePiece]: { id: "old", tags: [] }, [twoPieces]: { id: "new", tags: [] } };
  const asked = vi.fn(async (url: unknown, _request?: RequestInit) => {
    // The path has no origin, so URL needs the page's address as a base.
    const search = new URL(String(url), location.href).searchParams.get("search") ?? "";
    return Response.json({
      success: true,
      data: { items: [rows[search]].filter(Boolean), nextCursor: null },
    });
  });
  configureApi({ fetch: asked });
  const found = {
    items: [
      { id: "new", tags: [] },
      { id: "old", tags: [] },
    ],
    nextCursor: null,
  };
  // Either spelling finds both rows, in the same order, merged into one answer.
  expect(await get(path`/items`, { search: onePiece })).toEqual(found);
  expect(await get(path`/items`, { search: twoPieces })).toEqual(found);
  // Forgets the earlier calls, so that the count below covers the search for "rice" alone, which
  // has one spelling and needs one request.
  asked.mockClear();
  await get(path`/items`, { search: "rice" });
  expect(asked).toHaveBeenCalledOnce();
  // A write uses a single spelling: the name changes to the two-piece form, while the password
  // stays as typed.
  await post(path`/items`, { name: onePiece, password: onePiece });
  expect(asked.mock.lastCall?.[1]?.body).toBe(JSON.stringify({ name: twoPieces, password: onePiece }));
});

test("a payment code that was scanned by mistake is sought as far as the server takes it", async () => {
  const requests = answer('{"success":true,"data":{"items":[],"nextCursor":null}}');
  // Of the 300 characters the first 100 are sent.
  await get(path`/items`, { search: "u".repeat(300) });
  expect(requests.mock.lastCall?.[0]).toBe(`/api/v1/items?search=${"u".repeat(100)}`);
});

// The last column is the message of the third try; null means that it succeeds.
test.each([
  ["its own reason stands on the record", { status: "void", voidReason: "Typed twice" }, null],
  ["a colleague was faster", { status: "void", voidReason: "Lost" }, "Sorry"],
  ["something else forbids it", { status: "paid", voidReason: null }, "Sorry"],
])("a void that was not answered and is then refused: %s", async (_, record, failure) => {
  // Unanswered tries are remembered by path for as long as the module lives, so a new id keeps the
  // rows from affecting each other.
  const id = crypto.randomUUID();
  const voidIt = () => end(path`/expenses/${id}`, "void", { reason: "Typed twice" });
  // First try: no earlier one went unanswered, so the refusal is passed on as it is.
  answer(refusal("CONFLICT"), 409);
  expect(await failureOf(voidIt())).toEqual(["CONFLICT", 409, "Sorry"]);
  // Second try: the connection fails, so the void may have been done, and its reason is remembered
  // under this path.
  configureApi({ fetch: () => Promise.reject(new TypeError("Failed to fetch")) });
  expect((await errorOf(voidIt())) as ApiError).toMatchObject({ code: "UNANSWERED" });
  // Third try: the refusal now leads to a GET of the record. Its status must be an ended one and
  // its reason "Typed twice" for the record to stand in for the lost answer; otherwise the refusal
  // is thrown.
  configureApi({
    fetch: async (_url, request) =>
      request?.method === "GET"
        ? new Response(JSON.stringify({ success: true, data: record }))
        : new Response(refusal("CONFLICT"), { status: 409 }),
  });
  expect(((await errorOf(voidIt())) as Error | null)?.message ?? null).toBe(failure);
});

test("no parameter of a path leads to another route", () => {
  // The slash, question mark and hash are encoded, so the whole text stays one segment of the
  // path.
  expect(path`/customers/${"../users?x=1#"}/stats`).toBe("/api/v1/customers/..%2Fusers%3Fx%3D1%23/stats");
  // Encoding leaves dots as they are, and ".." would climb to the parent route while an empty id
  // would address the list, so these throw instead.
  for (const id of ["", ".", ".."]) expect(() => path`/customers/${id}`).toThrow(ApiError);
});

test("the sign-in routes answer without an envelope", async () => {
  answer("");
  expect(await authApi.signOut()).toEqual({});
  answer('{"code":"INVALID_PASSWORD","message":"Wrong"}', 401);
  const refused = authApi.signInUsernamePassword("asha", "x");
  expect(await failureOf(refused)).toEqual(["INVALID_PASSWORD", 401, "Wrong"]);
  // The reply is valid JSON but has neither code nor message, so both fall back to the defaults.
  answer("{}", 500);
  expect(await failureOf(authApi.getSession())).toEqual(["AUTH_ERROR", 500, PROBLEM]);
  // The status is 200, yet a page that is not JSON cannot have come from the sign-in routes and
  // counts as no answer.
  answer("<html>");
  expect(isApiUnreachable(await errorOf(authApi.getSession()))).toBe(true);
});
