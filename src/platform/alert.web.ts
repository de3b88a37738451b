import type { AlertButton } from './alert';

const FONT = 'NunitoSans-Regular, system-ui, sans-serif';
const BOLD = { fontFamily: 'NunitoSans-Bold, system-ui, sans-serif' };
const TEXT_COLORS = { default: '#054266', cancel: '#545454', destructive: '#A52A2E' };

const createElement = <Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  style: Partial<CSSStyleDeclaration>,
  text = '',
) => {
  const element = document.createElement(tag);
  Object.assign(element.style, style);
  element.textContent = text;
  return element;
};

let notifyPress = () => {};

export const onAlertPress = (listener: () => void) => {
  notifyPress = listener;
};

let getTextScale = () => 1;

export const setAlertTextScale = (getScale: () => number) => {
  getTextScale = getScale;
};

/** Gives the text of each dialog its own id: several dialogs can be open. */
let dialogCount = 0;

const createDialog = (title: string, message: string) => {
  const dialog = createElement('dialog', {
    border: '0',
    borderRadius: '14px',
    padding: '24px 24px 16px',
    width: 'min(320px, calc(100vw - 48px))',
    boxSizing: 'border-box',
    boxShadow: '0 12px 40px rgba(0, 0, 0, 0.3)',
    fontFamily: FONT,
    fontSize: `${16 * getTextScale()}px`,
    color: '#333333',
  });
  dialog.setAttribute('role', 'alertdialog');
  dialog.setAttribute('aria-label', title);
  const heading = createElement('h2', { ...BOLD, margin: '0 0 8px', fontSize: '1.125em' }, title);
  // `pre-line` keeps the line breaks of the message, as on native.
  const textStyle = { margin: '0 0 16px', lineHeight: '1.45', whiteSpace: 'pre-line' };
  const text = createElement('p', textStyle, message);
  text.id = `dialog-text-${++dialogCount}`;
  dialog.setAttribute('aria-describedby', text.id);
  dialog.append(heading, text);
  return dialog;
};

const createButton = ({ text, style = 'default' }: AlertButton) =>
  createElement(
    'button',
    {
      ...BOLD,
      minHeight: '44px',
      minWidth: '64px',
      padding: '0 12px',
      border: '0',
      borderRadius: '8px',
      background: 'none',
      fontSize: '1em',
      cursor: 'pointer',
      color: TEXT_COLORS[style],
    },
    text,
  );

/**
 * A dialog ignores presses for this time (in ms) after it opens: the second press of a double tap
 * mustn't answer a question that the user hasn't read.
 */
const DOUBLE_TAP_MS = 400;

const openQuestions = new Set<() => void>();

export const cancelOpenAlerts = () => {
  for (const dismiss of openQuestions) dismiss();
};

/**
 * The dialogs of browsers have fixed buttons, so this one is built from HTML elements. Escape
 * presses its cancel button.
 */
export function showAlert(
  title: string,
  message: string,
  buttons: AlertButton[] = [{ text: 'OK' }],
  onDismissed?: () => void,
): void {
  const cancel = buttons.find(({ style }) => style === 'cancel');
  const dialog = createDialog(title, message);

  const close = (action?: () => void) => {
    openQuestions.delete(dismiss);
    window.removeEventListener('keydown', onKeyDown, true);
    dialog.close();
    dialog.remove();
    notifyPress();
    action?.();
  };
  const dismiss = () => close(onDismissed ?? cancel?.onPress);

  const buttonRow = createElement('div', {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    pointerEvents: 'none',
  });
  setTimeout(() => (buttonRow.style.pointerEvents = ''), DOUBLE_TAP_MS);
  for (const button of buttons) {
    const element = createButton(button);
    element.addEventListener('click', () => close(button.onPress));
    buttonRow.append(element);
  }
  dialog.append(buttonRow);

  const onEscape = (event: Event) => {
    event.preventDefault();
    // As on native, a dialog without a cancel button only closes when the user makes a choice.
    if (cancel || buttons.length === 1) close((cancel ?? buttons[0]).onPress);
  };
  // Registered for the capture phase, to run before other listeners: Escape would otherwise also
  // close what is under the dialog.
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !dialog.matches(':last-of-type')) return;
    event.stopImmediatePropagation();
    onEscape(event);
  };
  window.addEventListener('keydown', onKeyDown, true);
  dialog.addEventListener('cancel', onEscape);

  if (onDismissed || buttons.length > 1) openQuestions.add(dismiss);
  document.body.append(dialog);
  const isTyping = !!document.activeElement?.matches('input, textarea');
  dialog.showModal();
  // Don't focus a button while the user is typing: the next space would press it.
  if (isTyping) {
    dialog.tabIndex = -1;
    dialog.focus();
  }
}
