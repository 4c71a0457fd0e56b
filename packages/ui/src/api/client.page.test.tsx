import { afterEach, expect, test, vi } from "vitest";
import { authApi, authApiConfig } from "./auth-client.ts";
import { path } from "./calls.ts";
import { apiConfig, apiRequest, configureApi, toQueryString } from "./client.ts";
import { ApiError, AuthApiError, errorText, isApiUnreachable } from "./errors.ts";

const untouched = { ...apiConfig };
afterEach(() => {
  for (const name of Object.keys(apiConfig)) Reflect.deleteProperty(apiConfig, name);
  configureApi(untouched);
});

/** The server answers every request with this. */
function answer(body: string | null, status = 200) {
  const requests = vi.fn((_url: unknown, _request?: RequestInit) =>
    Promise.resolve(new Response(body, { status })),
  );
  configureApi({ fetch: requests });
  authApiConfig.fetch = requests;
  return requests;
}

const failureOf = async (request: Promise<unknown>) => {
  const error = await request.then(
    () => null,
    (reason: unknown) => reason,
  );
  return error instanceof ApiError || error instanceof AuthApiError
    ? [error.code, error.status, error.message]
    : error;
};

test("a reply gives its data", async () => {
  answer('{"success":true,"data":{"id":"7"}}');
  expect(await apiRequest("GET", "/api/v1/items/7")).toEqual({ id: "7" });
});

test.each([
  ["<html>", 502, ["BAD_RESPONSE", 502, "Server returned a non-JSON response (502)"]],
  [null, 204, ["BAD_RESPONSE", 204, "Server returned a non-JSON response (204)"]],
  ["", 200, ["BAD_RESPONSE", 200, "Server returned a non-JSON response (200)"]],
  ['{"success":false}', 500, ["UNKNOWN", 500, "Request failed (500)"]],
  ["null", 200, ["UNKNOWN", 200, "Request failed (200)"]],
  [
    '{"success":false,"error":{"code":"NOT_FOUND","message":"No such item"}}',
    200,
    ["NOT_FOUND", 200, "No such item"],
  ],
  [
    '{"success":false,"error":{"code":"UPGRADE_REQUIRED","message":"Too old"}}',
    426,
    ["UPGRADE_REQUIRED", 426, "Too old"],
  ],
])("the reply %j with status %i is a failure of the server's own", async (body, status, failure) => {
  answer(body, status);
  expect(await failureOf(apiRequest("DELETE", "/api/v1/items/7"))).toEqual(failure);
});

test("no answer at all means that the server is out of reach", async () => {
  configureApi({ baseUrl: "http://127.0.0.1:1" });
  const error = await failureOf(apiRequest("GET", "/api/v1/me"));
  expect(error).toBeInstanceOf(TypeError);
  expect(
    [error, new ApiError("API_UNREACHABLE", "", 0), new ApiError("FORBIDDEN", "", 403)].map(isApiUnreachable),
  ).toEqual([true, true, false]);
  expect(errorText(error)).toBe("Could not reach the server. Check the connection and try again.");
});

test("a request carries the page's version and branch, and a body only when one is given", async () => {
  const requests = answer('{"success":true}');
  configureApi({ appVersion: "1.2.3", getBranchHeader: (method) => (method === "GET" ? "" : "b1") });
  await apiRequest("GET", "/api/v1/me");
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
  const filters = { status: "all", search: "", tags: [], ids: ["a", "b"], page: 0, active: false, by: null };
  expect(toQueryString(filters)).toBe("?status=all&ids=a%2Cb&page=0&active=false");
  expect(toQueryString({ search: "two words", custom: { size: "L" }, none: {} })).toBe(
    "?search=two+words&custom=%7B%22size%22%3A%22L%22%7D",
  );
  expect([toQueryString(), toQueryString({})]).toEqual(["", ""]);
});

test("no parameter of a path leads to another route", () => {
  expect(path`/customers/${"../users?x=1#"}/stats`).toBe("/api/v1/customers/..%2Fusers%3Fx%3D1%23/stats");
  for (const id of ["", ".", ".."]) expect(() => path`/customers/${id}`).toThrow(ApiError);
});

test("the sign-in routes answer without an envelope", async () => {
  answer("");
  expect(await authApi.signOut()).toEqual({});
  answer('{"code":"INVALID_PASSWORD","message":"Wrong"}', 401);
  const refused = authApi.signInUsernamePassword("asha", "x");
  expect(await failureOf(refused)).toEqual(["INVALID_PASSWORD", 401, "Wrong"]);
  answer("{}", 500);
  expect(await failureOf(authApi.getSession())).toEqual([
    "AUTH_ERROR",
    500,
    "Authentication request failed (500)",
  ]);
  answer("<html>");
  expect(await failureOf(authApi.getSession())).toBeInstanceOf(SyntaxError);
});
