/*
 * Makes the browser's back button work like that of Android. The app adds a history entry for each
 * screen or dialog that the user opens. Back then closes it, instead of leaving the app and losing
 * what was typed.
 */
type State = { step: number } | null;

const stepOf = (state: State) => state?.step ?? 0;

const handlers: (() => boolean)[] = [];
let step = 0;
// Whether the user has pressed something since the last history entry. The browser's back button
// skips entries that were added without a user gesture.
let hasUserGesture = false;

const onGesture = ({ isTrusted }: Event) => {
  hasUserGesture ||= isTrusted;
};

function onPopState({ state }: PopStateEvent) {
  // The user has changed the hash of the URL, which adds a history entry. Number this entry, and
  // don't treat the event as a press on Back.
  if (!state && window.location.hash) {
    step += 1;
    hasUserGesture = false;
    return window.history.replaceState({ step }, '');
  }
  const isBack = stepOf(state) < step;
  step = stepOf(state);
  hasUserGesture = false;
  if (!isBack) return;
  // Try Escape first: it closes dialogs and menus, which cover everything else.
  const escape = new KeyboardEvent('keydown', { key: 'Escape', cancelable: true });
  if (document.dispatchEvent(escape)) handlers.findLast((handler) => handler());
}

export function onBackKey(handler: () => boolean): () => void {
  if (!handlers.length) {
    step = stepOf(window.history.state);
    window.addEventListener('popstate', onPopState);
    for (const type of ['pointerdown', 'keydown']) window.addEventListener(type, onGesture, true);
  }
  handlers.push(handler);
  return () => void handlers.splice(handlers.indexOf(handler), 1);
}

/**
 * Adds an entry to the browser's history. Call this when a screen, a dialog or the next page of a
 * form opens, so that the back button closes it.
 */
export function pushHistoryEntry(): void {
  if (!hasUserGesture) return;
  hasUserGesture = false;
  step += 1;
  window.history.pushState({ step }, '');
}
