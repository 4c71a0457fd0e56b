/**
 * Whether this moment is somebody's key, click or step back: what happens now was called for. What an answer of the
 * server brings comes by itself.
 */
export const isPersonActing = () =>
  [UIEvent, SubmitEvent, PopStateEvent].some((byPerson) => window.event instanceof byPerson);
