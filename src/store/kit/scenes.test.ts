/*
 * Checks that closing a scene also removes the messages that carry its scene id, and no others.
 * The tests push scenes onto the stack `app.scenes`, call a closing function, and compare what is
 * left, from the bottom up, with the expected labels.
 */
import { Router } from '@/core/router';
import { app } from '@/core/testing/app';
import { closeIfInFront, closeScenesOf } from '.';

const open = (key: string, params = {}) => void app.scenes.push({ key, params });
const labels = () => app.scenes.map(({ key, params }) => params?.label ?? key);

beforeEach(() => {
  app.reset();
  open('dashboard');
});

/** Opens two messages: one about the form in front, and one about a booking. */
const openMessages = () => {
  // Read the id before the first push, while the form is still in front.
  const sceneId = Router.sceneId();
  open('notificationModal', { label: 'Your expense was not saved', sceneId });
  open('notificationModal', { label: 'Booking 5001 was cancelled' });
};

test('closes a form with the messages about it, and leaves other messages open', () => {
  open('contactForm');
  const form = Router.sceneId();
  openMessages();
  expect(closeIfInFront(form)).toBe(true);
  expect(labels()).toEqual(['dashboard', 'Booking 5001 was cancelled']);
});

test("doesn't close a form that the user has opened again since it was sent", () => {
  open('contactForm');
  const form = Router.sceneId();
  app.scenes.pop();
  // The same key opened again gets another scene id, so the remembered one no longer matches.
  open('contactForm');
  expect(closeIfInFront(form)).toBe(false);
  expect(labels()).toEqual(['dashboard', 'contactForm']);
});

test('closes only the forms of the given booking, and returns whether a form was in front', () => {
  open('reportExpense', { booking: { id: 5001 } });
  open('reportExpense', { booking: { id: 5002 } });
  // Form 5001 lies beneath form 5002, so closing it doesn't change the scene in front.
  expect(closeScenesOf({ id: 5001 }, 'reportExpense')).toBe(false);
  openMessages();
  expect(closeScenesOf({ id: 5002 }, 'reportExpense')).toBe(true);
  expect(labels()).toEqual(['dashboard', 'Booking 5001 was cancelled']);
});
