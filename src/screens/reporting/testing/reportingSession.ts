import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { setUpSession, until } from '@/store/testing/session';

export const setUpReporting = () => {
  const session = setUpSession();
  let buttons: ModalButton[] = [];
  beforeEach(() =>
    plugInButtons((rendered) => {
      buttons = rendered;
      return null;
    }),
  );
  const waitUntil = async (condition: () => unknown) => act(() => until(condition));
  return Object.assign(session, {
    waitUntil,
    waitForLoad: () => waitFor(() => expect(screen.queryByLabelText(get('LOADING'))).toBeNull()),
    press: (title: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(title) })),

    /** Returns the server's record of a completed booking, and the booking as the app loads it. */
    addCompleted(changes: Parameters<typeof session.addBooking>[0] = {}) {
      const stored = session.addBooking({
        status_id: 4,
        translator_id: 201,
        session_time: '01:30:45',
        duration: 60,
        ...structuredClone(changes),
      });
      return { stored, booking: { ...stored } as unknown as Booking };
    },

    /** Presses a button in the open modal. */
    answer(title: TextKey) {
      app.scenes.at(-1)!.params!.renderButtons();
      return act(() => buttons.find((each) => each.title === get(title))!.onPress());
    },

    /** Waits for a message and closes it. Returns its type, such as "success". */
    async nextMessage() {
      await waitUntil(() => app.scenes.at(-1)?.key === 'notificationModal');
      return app.scenes.pop()!.params!.notificationType;
    },
  });
};
