/*
 * Exercises how a counter behaves when its link to a server is in doubt: unknown or revoked, moved
 * to a new address, facing a server not yet set up, or signed in to another shop. The bridge to
 * the device is replaced by mocks, and each test overrides just the part of the device state it
 * needs. The checks pair what the screen says with the arguments passed to enrol or use, and with
 * whether a sync followed. Since the mocks hand out queued answers in turn, the order of the steps
 * matters.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { TobrenkBridge } from "#bridge/types.ts";
import type { DeviceState } from "#shared/sync/device-state.ts";
import { useServerSetUp } from "#ui/app/gates/first-run-gate.tsx";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { counterAuth, openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";

/**
 * An outbox with nothing waiting, spread into the cases below so that each names a single count.
 */
const nothing = { pending: 0, quarantined: 0, oldestPendingAt: null };
/**
 * A healthy, activated counter of shop t1 in branch b1, and also what the mocked enrol and sync
 * answer by default.
 */
const state: DeviceState = {
  enrolled: true,
  deviceId: "d1",
  tenantId: "t1",
  seriesCode: "C",
  displayName: "Back counter",
  branchId: "b1",
  sync: {
    phase: "idle",
    table: null,
    tableIndex: 0,
    tableCount: 0,
    rows: 0,
    lastCompletedAt: "2026-07-14T09:00:00Z",
    error: null,
    outbox: nothing,
  },
};

type Enrol = TobrenkBridge["device"]["enrol"];

/**
 * The overrides go into state() alone. A successful enrol or sync answers with the healthy state,
 * which is how a notice can disappear after activation.
 */
function counter(shown: Partial<DeviceState>) {
  const enrol = vi.fn<Enrol>().mockResolvedValue(state);
  const sync = vi.fn(() => Promise.resolve(state));
  const device = {
    state: () => Promise.resolve({ ...state, ...shown }),
    enrol,
    sync,
    // Subscribing returns a function that unsubscribes, as a caller's cleanup expects. No change
    // is ever announced, so the screen must act on the answers themselves.
    onStateChanged: () => () => {},
  };
  return { device, enrol, sync };
}

/**
 * The clerk from the test frame with two more rights, so that the activation is offered without
 * somebody else's approval.
 */
const owner = { ...clerk, permissions: [...clerk.permissions, "devices.manage", "settings.global"] };

test("a counter that its server does not know says so above every screen, until a manager activates it", async () => {
  const { device, enrol } = counter({ activateAgain: "unknown" });
  const { screen } = await openFrame("/any", {
    answers: { "GET /api/v1/me": owner },
    platform: { auth: counterAuth, device },
  });
  const notice = screen.getByText("The shop’s server does not know this counter.");
  await expect.element(notice).toBeVisible();
  await screen.getByRole("button", { name: "Activate this counter" }).click();
  await expect.element(notice).not.toBeInTheDocument();
  // The counter keeps the name it had, taken from its device state, without anybody typing it.
  expect(enrol.mock.lastCall?.[0]).toBe("Back counter");
});

test("a counter that was switched off is activated again in the branch where it stands", async () => {
  const { device, enrol } = counter({ activateAgain: "revoked" });
  // Two branches make the dialog ask for one; the test above had no such step.
  const { screen } = await openFrame("/any", {
    answers: { "GET /api/v1/me": { ...owner, branchIds: ["b1", "b2"] } },
    platform: { auth: counterAuth, device },
  });
  await screen.getByRole("button", { name: "Activate this counter" }).click();
  const dialog = screen.getByRole("dialog", { name: "Activate this counter" });
  await dialog.getByRole("combobox", { name: "Branch" }).selectOptions("b2");
  await dialog.getByRole("textbox", { name: "Counter name" }).click();
  await userEvent.keyboard("{Enter}");
  // The middle argument is the approval, which stays undefined because the signed-in manager needs
  // none. The chosen b2 replaces the stored b1.
  await expect.poll(() => enrol.mock.lastCall).toEqual(["Back counter", undefined, "b2"]);
  // The shop's server has the last word.
  await expect.element(screen.getByText(/This counter belongs to/)).toBeVisible();
});

test("a new server that nobody has confirmed is named; a manager's password does it, or else one who is signed in", async () => {
  const paired = { origin: "http://10.0.0.2:3001", serverId: "s", pairedAt: "", formerOrigin: "" };
  const use = vi.fn<TobrenkBridge["discovery"]["use"]>();
  const asha = { id: "asha", name: "Asha Rao", hasPin: false, lockedUntil: null, roleName: "Owner" };
  const refusal = { ok: false, reason: "wrong-pin", attemptsRemaining: 1 } as const;
  // Three answers in the order of the calls: the first attempt learns who may approve, the second
  // is refused, and the third succeeds.
  for (const answer of [{ approvers: [asha] }, { approvers: [asha], refusal }, true])
    use.mockResolvedValueOnce(answer);
  const discovery = { paired: vi.fn().mockResolvedValue(paired), use };
  const { device, sync } = counter({});
  const platform = { auth: counterAuth, device, discovery };
  const { screen } = await openFrame("/any", { answers: { "GET /api/v1/me": owner }, platform });
  await screen.getByRole("button", { name: "It is our server" }).click();
  const password = screen.getByLabelText(/^Password/);
  // The focus must be in the field both now and after the refusal, because the test types without
  // clicking.
  await expect.element(password).toHaveFocus();
  await userEvent.keyboard("guessed{Enter}");
  await expect.element(screen.getByText("Incorrect password")).toBeVisible();
  await expect.element(password).toHaveFocus();
  // Nothing may be exchanged with the new server until it has been confirmed.
  expect(sync).not.toHaveBeenCalled();
  // Set before the password is sent, so that reading the pairing again after the success finds
  // nothing left to confirm.
  discovery.paired.mockResolvedValue(null);
  await userEvent.keyboard("known here{Enter}");
  await expect.element(screen.getByText(/another server than before/)).not.toBeInTheDocument();
  expect(use.mock.lastCall).toEqual([paired.origin, { userId: "asha", secret: "known here" }]);
  expect(sync).toHaveBeenCalled();
  // The mocks are shared by the three parts of this test, so each page is closed before their
  // answers are changed for the next.
  await screen.unmount();

  discovery.paired.mockResolvedValue(paired);
  // This sets the standing answer, used now that the three queued ones are spent.
  use.mockResolvedValue(true);
  // Opened without the owner's answer, so the ordinary clerk is signed in and has to be told who
  // can do this.
  const clerks = await openFrame("/any", { platform });
  await clerks.screen.getByRole("button", { name: "It is our server" }).click();
  await expect.element(clerks.screen.getByText("An owner or manager can do this.")).toBeVisible();
  await clerks.screen.unmount();

  // Where the counter knows no manager, the former server does.
  const former = "http://10.0.0.1:3001";
  discovery.paired.mockResolvedValue({ ...paired, formerOrigin: former, formerAnswers: true });
  const { screen: owners } = await openFrame("/any", { platform });
  await owners.getByRole("button", { name: "It is our server" }).click();
  // The former server does not take the counter back this time, so the question must stay on the
  // screen instead of closing.
  use.mockResolvedValue(false);
  await owners.getByRole("button", { name: "Go back to it" }).click();
  await expect.element(owners.getByRole("button", { name: "It is our server" })).toBeVisible();
  // Going back passes the former address alone, with no approver, unlike the confirmation by
  // password above.
  expect(use.mock.lastCall).toEqual([former]);
});

test("another server at the old address is confirmed like one that has moved", async () => {
  const paired = { origin: "http://10.0.0.2:3001", serverId: "s", pairedAt: "" };
  const use = vi.fn<TobrenkBridge["discovery"]["use"]>().mockResolvedValue(true);
  // The doubt comes from the device state here, not from a changed address: the pairing names no
  // former server.
  const { device, sync } = counter({ stranger: "another" });
  const discovery = { paired: () => Promise.resolve(paired), use };
  const { screen } = await openFrame("/any", { platform: { auth: counterAuth, device, discovery } });
  await expect.element(screen.getByText(/Another server answers at the address/)).toBeVisible();
  await screen.getByRole("button", { name: "It is our server" }).click();
  // A confirmed server is followed by one sync, which the test waits for because it starts after
  // the click has been handled.
  await expect.poll(() => sync.mock.calls.length).toBe(1);
  expect(use.mock.lastCall).toEqual([paired.origin]);
});

test.each(["cloud", "standalone"] as const)(
  "a shop's counter keeps its sign-in screen beside a server that waits for its set-up, and leads there: %s",
  async (edition) => {
    // Nobody is signed in and the server waits for its owner, so the page under test is the
    // sign-in screen.
    testServer({
      "GET /api/v1/me": new Refused(401, "UNAUTHORIZED"),
      "GET /api/v1/first-run/status": { stage: "owner", profile: null },
    });
    const { device } = counter({ stranger: "not-set-up" });
    // Marks this machine as the host of the server.
    const here = {
      origin: "http://127.0.0.1:3001",
      serverId: "this-pc",
      pairedAt: "",
      serverHost: true as const,
    };
    const discovery = { paired: () => Promise.resolve(here) };
    const { screen } = await openPage("/login", { edition, auth: counterAuth, device, discovery });
    await expect.element(screen.getByText("The server at this address is not set up yet.")).toBeVisible();
    await screen.getByText("Set up this server").click();
    // The edition decides which first step of the set-up appears, so each run expects its own
    // heading.
    const begins = edition === "cloud" ? "Create your account" : "Create the owner account";
    await expect.element(screen.getByText(begins)).toBeVisible();
    // The store lives outside the page and would stay open for the next test, which would then
    // start in the set-up.
    useServerSetUp.setState({ isOpen: false });
  },
);

test("in another shop the counter opens nothing before it is activated there, and names what waits for its own", async () => {
  const organizationName = "Mangalam Stores";
  // The person signed in belongs to t2 while the counter's state says t1. That difference alone
  // makes it another shop's counter.
  testServer({
    "GET /api/v1/me": { ...signedIn, tenantId: "t2" },
    "GET /api/v1/users/invitations/mine": { items: [{ id: "i1", organizationName }] },
  });
  // Two unsent entries belong to the former shop, and the screen must name them before anything is
  // activated.
  const { device, enrol } = counter({ sync: { ...state.sync, outbox: { ...nothing, pending: 2 } } });
  const owner = { id: "ila", name: "Ila Rao", hasPin: true, lockedUntil: null, roleName: "Owner" };
  // The first call is answered with the people who may approve; later calls fall back to the
  // healthy state.
  enrol.mockResolvedValueOnce({ approvers: [owner] });
  const { screen } = await openPage("/dashboard", { auth: counterAuth, device });
  await expect.element(screen.getByText("This counter belongs to another shop.")).toBeVisible();
  await expect.element(screen.getByText("Not sent to the other shop yet: 2.")).toBeVisible();
  await expect.element(screen.getByText("To work for Mangalam Stores, be invited under")).toBeVisible();
  await expect.element(screen.getByText("An owner or manager can do this.")).toBeVisible();
  await screen.getByRole("button", { name: "Activate this counter" }).click();
  await expect.element(screen.getByText(/somebody who may manage the shop that it belongs to/)).toBeVisible();
  // Typed straight away, which relies on the approval field having the focus.
  await userEvent.keyboard("482913");
  await screen.getByRole("button", { name: "Approve" }).click();
  // The second call repeats the first with the approver's id and what was typed. No branch is
  // passed, because none was chosen.
  await expect
    .poll(() => enrol.mock.lastCall)
    .toMatchObject(["Back counter", { userId: "ila", secret: "482913" }, undefined]);
});

// Each case changes one part of the sync state, so the text in the top bar can be traced to a
// single cause.
test.each<[what: string, sync: Partial<DeviceState["sync"]>]>([
  ["1 needs attention", { outbox: { ...nothing, quarantined: 1 } }],
  ["2 not synced", { outbox: { ...nothing, pending: 2 } }],
  [
    "1 for your former shop",
    { outbox: { ...nothing, forFormerShops: [{ shop: "Old", numbers: ["I-A-1"] }] } },
  ],
  ["sign in with your password", { signInNeeded: true }],
])("a shop with a server of its own reads in the top bar: %s", async (what, sync) => {
  // Merged over the idle sync state, so the fields a case does not name keep their healthy values.
  const { device } = counter({ sync: { ...state.sync, ...sync } });
  const { screen } = await openFrame("/any", {
    platform: { edition: "standalone", auth: counterAuth, device },
  });
  await expect.element(screen.getByText(what)).toBeVisible();
});
