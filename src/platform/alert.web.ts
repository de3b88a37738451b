import type { AlertButton } from './alert';

const element = <Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  style: Partial<CSSStyleDeclaration>,
  text = '',
) => {
  const node = document.createElement(tag);
  Object.assign(node.style, style);
  node.textContent = text;
  return node;
};

const font = 'NunitoSans-Regular, system-ui, sans-serif';
const bold = { fontFamily: 'NunitoSans-Bold, system-ui, sans-serif' };
const textColors = { default: '#054266', cancel: '#545454', destructive: '#A52A2E' };

let notifyPress = () => {};

export const onAlertPress = (listener: () => void) => {
  notifyPress = listener;
};

let getTextScale = () => 1;

export const setAlertTextScale = (getScale: () => number) => {
  getTextScale = getScale;
};

/**
 * A dialog ignores presses for this time (in ms) after it opens: the second press of a double tap
 * mustn't answer a question that the user hasn't read.
 */
const DOUBLE_TAP = 400;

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
  const dialog = element('dialog', {
    border: '0',
    borderRadius: '14px',
    padding: '24px 24px 16px',
    width: 'min(320px, calc(100vw - 48px))',
    boxSizing: 'border-box',
    boxShadow: '0 12px 40px rgba(0, 0, 0, 0.3)',
    fontFamily: font,
    fontSize: `${16 * getTextScale()}px`,
    color: '#333333',
  });
  dialog.setAttribute('role', 'alertdialog');
  dialog.setAttribute('aria-label', title);

  const close = (action?: () => void) => {
    openQuestions.delete(dismiss);
    window.removeEventListener('keydown', onKeyDown, true);
    dialog.close();
    dialog.remove();
    notifyPress();
    action?.();
  };
  const dismiss = () => close(onDismissed ?? cancel?.onPress);
  const row = element('div', {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    pointerEvents: 'none',
  });
  setTimeout(() => (row.style.pointerEvents = ''), DOUBLE_TAP);
  for (const button of buttons) {
    const buttonElement = element(
      'button',
      {
        ...bold,
        minHeight: '44px',
        minWidth: '64px',
        padding: '0 12px',
        border: '0',
        borderRadius: '8px',
        background: 'none',
        fontSize: '1em',
        cursor: 'pointer',
        color: textColors[button.style ?? 'default'],
      },
      button.text,
    );
    buttonElement.addEventListener('click', () => close(button.onPress));
    row.append(buttonElement);
  }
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

  dialog.append(
    element('h2', { ...bold, margin: '0 0 8px', fontSize: '1.125em' }, title),
    // `pre-line` keeps the line breaks of the message, as on native.
    element('p', { margin: '0 0 16px', lineHeight: '1.45', whiteSpace: 'pre-line' }, message),
    row,
  );
  if (onDismissed || buttons.length > 1) openQuestions.add(dismiss);
  document.body.append(dialog);
  dialog.showModal();
}
