/*
 * The browser's back button, as the back key of a phone. What somebody opened in the app is a step of
 * the page's history: going back spends one, instead of leaving the page and all that was typed there.
 */
type State = { step: number } | null;

const stepOf = (state: State) => state?.step ?? 0;

const handlers: (() => boolean)[] = [];
let step = 0;
// Browsers pass over steps that nobody asked for.
let isTouched = false;

const touch = ({ isTrusted }: Event) => {
  isTouched ||= isTrusted;
};

function hear({ state }: PopStateEvent) {
  // A link written into the address is no way back, but a step that the browser has counted itself.
  if (!state && window.location.hash) {
    step += 1;
    isTouched = false;
    return window.history.replaceState({ step }, '');
  }
  const isBack = stepOf(state) < step;
  step = stepOf(state);
  isTouched = false;
  if (!isBack) return;
  // What the Escape key closes lies over everything else.
  const escape = new KeyboardEvent('keydown', { key: 'Escape', cancelable: true });
  if (document.dispatchEvent(escape)) handlers.findLast((handler) => handler());
}

export function onBackKey(handler: () => boolean): () => void {
  if (!handlers.length) {
    step = stepOf(window.history.state);
    window.addEventListener('popstate', hear);
    for (const type of ['pointerdown', 'keydown']) window.addEventListener(type, touch, true);
  }
  handlers.push(handler);
  return () => void handlers.splice(handlers.indexOf(handler), 1);
}

/** The app shows something else than before. */
export function pushHistoryEntry(): void {
  if (!isTouched) return;
  isTouched = false;
  step += 1;
  window.history.pushState({ step }, '');
}
