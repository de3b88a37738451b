/*
 * Runs the app as an interpreter and lets tests open scenes, wait for them and press modal
 * buttons. The `beforeEach` keeps rendered buttons in `buttons` instead of drawing them. A test
 * first waits for a message and then passes its params to `pressIn`, which presses a button by its
 * title.
 */
import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import type { SceneKey } from '@/core/sceneKeys';
import { app } from '@/core/testing/app';
import type { Booking as ServerBooking } from '../../../../../dev-server/seed/booking';
import '../../../testing/fastTimers';
import { setUpSession, until } from '../../../testing/session';
import { bookings } from '../..';
import type { Booking } from '../../records';

export const [KARIN, SAMIRA, YUSUF] = [101, 201, 202];

/** An app in which the interpreter Samira is signed in, and its server. */
export const session = setUpSession({ modules: [bookings], user: SAMIRA });
export const state = () => session.store.getState().bookings;
export const { actions } = bookings;

/** The fields of a booking that the interpreter has seen in a list. */
export const seen = ({ id, due }: ServerBooking) => ({ id, due }) as Booking;

export const open = (key: SceneKey, booking?: object) =>
  void app.scenes.push({ key, params: { booking } });
export const scenes = () => app.scenes.map(({ key }) => key);

/**
 * Leaves the scene open. To wait for a second message, the caller has to pop the first.
 */
export const waitForScene = async (key: string) => {
  await until(() => scenes().at(-1) === key);
  return app.scenes.at(-1)!.params!;
};
export const waitForMessage = () => waitForScene('notificationModal');

let buttons: ModalButton[] = [];
beforeEach(() => {
  plugInButtons((rendered) => {
    buttons = rendered;
    return null;
  });
});

export const pressIn = (title: string, { renderButtons }: Record<string, any>) => {
  // Fills `buttons` with those of this modal, in place of earlier ones.
  renderButtons();
  buttons.find((button) => button.title === title)!.onPress();
};
