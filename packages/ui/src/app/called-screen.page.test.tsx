import { useState } from "react";
import { createMemoryRouter, NavLink, Outlet, RouterProvider, useNavigate } from "react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { CalledScreen } from "./called-screen.tsx";

function Expense() {
  const [name, setName] = useState("");
  return (
    <>
      {/* biome-ignore lint/a11y/noAutofocus: as forms for a new record do. */}
      <input aria-label="Name" autoFocus value={name} onChange={(event) => setName(event.target.value)} />
      <input aria-label="Amount" />
    </>
  );
}

function ExpenseList() {
  const navigate = useNavigate();
  useShortcut("create", () => void navigate("/new"));
  return <input aria-label="Search" />;
}

test("what is typed right after the key that calls a form stands in that form", async () => {
  const form = heldBack();
  const router = createMemoryRouter([
    { path: "/", Component: ExpenseList },
    { path: "/new", lazy: () => form.wait.then(() => ({ Component: Expense })) },
  ]);
  await render(
    <>
      <RouterProvider router={router} />
      <CalledScreen router={router} />
    </>,
  );
  const search = page.getByLabelText("Search");
  await search.click();
  await userEvent.keyboard("{Control>}n{/Control}Tea for stx{Backspace}aff{Tab}50");
  await expect.element(search).toHaveValue("");
  form.letGo();
  await expect.element(page.getByLabelText("Name")).toHaveValue("Tea for staff");
  await expect.element(page.getByLabelText("Amount")).toHaveValue("50");
  await userEvent.keyboard("0");
  await expect.element(page.getByLabelText("Amount")).toHaveValue("500");
});

const dialog = heldBack();
const Dialog = onDemand(() => dialog.wait.then(() => Expense));

function ChartOfAccounts() {
  const [isOpen, setOpen] = useState(false);
  useShortcut("create", () => setOpen(true));
  return isOpen ? <Dialog /> : <input aria-label="Search" />;
}

test("and so in a dialog that is still being fetched", async () => {
  await render(<ChartOfAccounts />);
  await userEvent.keyboard("{Control>}n{/Control}Petty cash");
  dialog.letGo();
  await expect.element(page.getByLabelText("Name")).toHaveValue("Petty cash");
});

function Frame() {
  return (
    <>
      <nav>
        <NavLink to="/">Dashboard</NavLink>
        <NavLink to="/reports">Reports</NavLink>
      </nav>
      <main>
        <Outlet />
      </main>
    </>
  );
}

test("Tab leads from the navigation into a screen that was called there", async () => {
  const children = [
    { path: "/", element: <button type="button">Today</button> },
    { path: "/reports", element: "Reports" },
  ];
  const router = createMemoryRouter([{ Component: Frame, children }], { initialEntries: ["/reports"] });
  await render(
    <>
      <RouterProvider router={router} />
      <CalledScreen router={router} />
    </>,
  );
  const focused = () => document.activeElement?.textContent;
  await userEvent.keyboard("{Tab}{Enter}");
  await expect.element(page.getByText("Today")).toBeVisible();
  expect(focused()).toBe("Dashboard");
  await userEvent.keyboard("{Tab}");
  expect(focused()).toBe("Today");
  // Whoever goes back is on the way to another screen.
  await userEvent.keyboard("{Shift>}{Tab}{Tab}{/Shift}{Tab}");
  expect(focused()).toBe("Reports");
});
