import type { OrderForm } from './order';

/** What the customer had entered in each order form when its order was last sent. */
const sentInputs = new WeakMap<object, string>();

const inputOf = (form: Pick<OrderForm, 'changes'>) =>
  JSON.stringify({ ...form.changes(), sent: undefined });

export const rememberSentInput = (form: OrderForm) => void sentInputs.set(form, inputOf(form));

/** False if the form has never sent an order. */
export const isEditedSinceSent = (form: Pick<OrderForm, 'changes'>) =>
  sentInputs.has(form) && sentInputs.get(form) !== inputOf(form);
