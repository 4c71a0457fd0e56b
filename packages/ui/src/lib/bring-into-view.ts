/** For the `ref` of what appears where a low window or a long list may hide it. */
export const bringIntoView = (element: Element | null) => element?.scrollIntoView({ block: "nearest" });
