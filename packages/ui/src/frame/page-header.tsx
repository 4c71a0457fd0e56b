import { createContext, type ReactNode, useContext, useLayoutEffect, useMemo, useState } from "react";

/** What a screen asks of the bar above it. */
export interface PageHeader {
  title: string;
  /** Small, beside the title. */
  meta?: ReactNode;
  /** Screens with a bar of their own hide the common one. */
  hideChrome?: boolean;
  pill?: string;
  backTo?: string;
  /** Stands before the title and leads back too. */
  crumb?: string;
  /** Shows the viewed branch in place of the title. */
  branchTitle?: boolean;
}

const HeaderValue = createContext<PageHeader>({ title: "" });
const HeaderSetter = createContext<(header: PageHeader) => void>(() => {});

export function PageHeaderProvider({ children }: { children: ReactNode }) {
  const [header, setHeader] = useState<PageHeader>({ title: "" });
  return (
    <HeaderSetter value={setHeader}>
      <HeaderValue value={header}>{children}</HeaderValue>
    </HeaderSetter>
  );
}

export const useCurrentPageHeader = () => useContext(HeaderValue);

interface AskedHeader extends PageHeader {
  /** A form inside another screen leaves the bar to that. */
  enabled?: boolean;
}

/**
 * Tells the bar what to show, until the next screen does. Published anew whenever a field changes: give a `meta` that
 * stays the same element.
 */
export function usePageHeader({ enabled = true, ...header }: AskedHeader): void {
  const { title, meta, hideChrome, pill, backTo, crumb, branchTitle } = header;
  const setHeader = useContext(HeaderSetter);
  useLayoutEffect(() => {
    if (enabled) setHeader({ title, meta, hideChrome, pill, backTo, crumb, branchTitle });
  }, [setHeader, title, meta, hideChrome, pill, backTo, crumb, enabled, branchTitle]);
}

const HiddenCount = createContext(0);
const AdjustHidden = createContext<(change: number) => void>(() => {});

export function BannerSuppressionProvider({ children }: { children: ReactNode }) {
  const [count, setCount] = useState(0);
  const adjust = useMemo(() => (change: number) => setCount((now) => Math.max(now + change, 0)), []);
  return (
    <AdjustHidden value={adjust}>
      <HiddenCount value={count}>{children}</HiddenCount>
    </AdjustHidden>
  );
}

/** False while a full-page editor is open. */
export const useBannersAllowed = () => useContext(HiddenCount) === 0;

export function useHideBanners(enabled = true): void {
  const adjust = useContext(AdjustHidden);
  useLayoutEffect(() => {
    if (!enabled) return;
    adjust(1);
    return () => adjust(-1);
  }, [adjust, enabled]);
}
