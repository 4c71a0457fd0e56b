import "./index.css";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { Platform } from "#ui/platform/platform.ts";
import { NeedsConnection } from "./connection.tsx";
import { useTheme } from "./theme.ts";
import { useUiScaleStore } from "./ui-scale.ts";
import { useUiZoom } from "./use-ui-zoom.ts";

const root = document.documentElement;

beforeEach(() => useUiScaleStore.getState().reset());

function ThemeButton() {
  const { theme, toggle } = useTheme();
  return (
    <button type="button" onClick={toggle}>
      {theme}
    </button>
  );
}

test("every theme button follows the choice, which is kept", async () => {
  await render(
    <>
      <ThemeButton />
      <ThemeButton />
    </>,
  );
  expect(root.dataset.theme).toBe("light");
  await page.getByRole("button").first().click();
  const buttons = page.getByRole("button").elements();
  expect(buttons.map((button) => button.textContent)).toEqual(["dark", "dark"]);
  expect([root.dataset.theme, localStorage.getItem("tobrenk.theme")]).toEqual(["dark", "dark"]);
  await page.getByRole("button").first().click();
  expect(root.dataset.theme).toBe("light");
});

function Zoomed({ platform }: { platform: Parameters<typeof useUiZoom>[0] }) {
  useUiZoom(platform);
  return <p className="text-title">Bill</p>;
}

function platform(kind: Platform["kind"], zooms: boolean) {
  return { kind, shell: { setTitle: () => {}, setZoomFactor: vi.fn(() => zooms) } };
}

test("the zoom keys scale the page's own sizes where the shell does not zoom", async () => {
  await page.viewport(1366, 680);
  await render(<Zoomed platform={platform("desktop", false)} />);
  const size = () => getComputedStyle(page.getByText("Bill").element()).fontSize;
  await userEvent.keyboard("{Control>}={/Control}");
  expect([useUiScaleStore.getState().scale, size()]).toEqual([1.1, "17.6px"]);
  await userEvent.keyboard("{Control>}{Shift>}+{/Shift}{/Control}");
  expect(useUiScaleStore.getState().scale).toBe(1.15);
  await userEvent.keyboard("{Control>}0{/Control}");
  expect([useUiScaleStore.getState().scale, size()]).toEqual([1, "16px"]);
  await userEvent.keyboard("{Control>}{Alt>}={/Alt}{/Control}");
  expect(useUiScaleStore.getState().scale).toBe(1);
});

test("a shell that zooms gets the factor, and the page does not scale again", async () => {
  const zooming = platform("desktop", true);
  await render(<Zoomed platform={zooming} />);
  useUiScaleStore.getState().setScale(1.25);
  await expect.poll(() => zooming.shell.setZoomFactor.mock.lastCall).toEqual([1.25]);
  expect(root.style.getPropertyValue("--ui-scale")).toBe("1");
});

test("what needs the server cannot be reached while offline, and says why", async () => {
  await render(
    <>
      <NeedsConnection>
        <button type="button">Share</button>
      </NeedsConnection>
      <button type="button">Print</button>
    </>,
  );
  await userEvent.keyboard("{Tab}");
  await expect.element(page.getByText("Print")).toHaveFocus();
  await expect.element(page.getByTitle("Needs a connection")).toBeVisible();
});
