import type { AlertButton } from './alert';

const element = <Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  style: Partial<CSSStyleDeclaration>,
  text = '',
) => {
  const made = document.createElement(tag);
  Object.assign(made.style, style);
  made.textContent = text;
  return made;
};

const font = 'NunitoSans-Regular, system-ui, sans-serif';
const bold = { fontFamily: 'NunitoSans-Bold, system-ui, sans-serif' };
const ink = { default: '#054266', cancel: '#545454', destructive: '#A52A2E' };

let tellOfAnswer = () => {};

export const onAlertPress = (hear: () => void) => {
  tellOfAnswer = hear;
};

/** Longer than it takes to tap twice, in ms: the second tap would answer what nobody has read. */
const UNREAD = 400;

const open = new Set<() => void>();

export const cancelOpenAlerts = () => {
  for (const leave of open) leave();
};

/** Browsers' own dialogs have fixed buttons, so this one is drawn; Escape means the cancel button. */
export function showAlert(
  title: string,
  message: string,
  buttons: AlertButton[] = [{ text: 'OK' }],
  onLeft?: () => void,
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
    color: '#333333',
  });
  dialog.setAttribute('role', 'alertdialog');
  dialog.setAttribute('aria-label', title);

  const end = (answer?: () => void) => {
    open.delete(leave);
    window.removeEventListener('keydown', hear, true);
    dialog.close();
    dialog.remove();
    tellOfAnswer();
    answer?.();
  };
  const leave = () => end(onLeft ?? cancel?.onPress);
  const row = element('div', {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    pointerEvents: 'none',
  });
  setTimeout(() => (row.style.pointerEvents = ''), UNREAD);
  for (const button of buttons) {
    const drawn = element(
      'button',
      {
        ...bold,
        minHeight: '44px',
        minWidth: '64px',
        padding: '0 12px',
        border: '0',
        borderRadius: '8px',
        background: 'none',
        fontSize: '16px',
        cursor: 'pointer',
        color: ink[button.style ?? 'default'],
      },
      button.text,
    );
    drawn.addEventListener('click', () => end(button.onPress));
    row.append(drawn);
  }
  const escape = (event: Event) => {
    event.preventDefault();
    // As on the phones: without a cancel button only a choice closes it.
    if (cancel || buttons.length === 1) end((cancel ?? buttons[0]).onPress);
  };
  // Heard before anybody else: what lies under the dialog must not close in its place.
  const hear = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !dialog.matches(':last-of-type')) return;
    event.stopImmediatePropagation();
    escape(event);
  };
  window.addEventListener('keydown', hear, true);
  dialog.addEventListener('cancel', escape);

  dialog.append(
    element('h2', { ...bold, margin: '0 0 8px', fontSize: '18px' }, title),
    element('p', { margin: '0 0 16px', fontSize: '16px', lineHeight: '1.45' }, message),
    row,
  );
  if (onLeft || buttons.length > 1) open.add(leave);
  document.body.append(dialog);
  dialog.showModal();
}
