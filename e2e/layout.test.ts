import assert from 'node:assert/strict';
import { beforeEach, describe, test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { KARIN } from '../dev-server/seed/people.ts';
import { acceptOffer, bookingCard } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import { findOverlappingTexts } from './overlaps.ts';
import { button, openFromMenu, openTab, signIn, waitForDashboard, waitUntil } from './steps.ts';

const device = await setUpDevice();

test('renders no overlapping texts on the tabs of interpreters and customers', async () => {
  const { page: samira } = device;
  const karin = await device.openSecondDevice();
  await signIn(karin, 'karin@example.com');
  await signIn(samira, 'samira@example.com');
  // Wait until the urgent message has moved the content down.
  await button(samira, 'Close message').waitFor();

  const findOverlapsOnTabs = async (page: Page, tabs: string[]) => {
    const overlaps: string[] = [];
    for (const tab of tabs) {
      await openTab(page, tab);
      overlaps.push(...(await findOverlappingTexts(page)).map((texts) => `${tab}: ${texts}`));
    }
    return overlaps;
  };
  const overlaps = await Promise.all([
    findOverlapsOnTabs(samira, ['Potential bookings', 'My bookings', 'Notifications']),
    findOverlapsOnTabs(karin, ['New booking', 'My bookings', 'Emergency booking']),
  ]);
  assert.deepEqual(overlaps.flat(), []);
});

test('keeps all buttons within the width of a large tablet in a wide window', async () => {
  const { page } = device;
  await page.setViewportSize({ width: 1920, height: 1080 });
  await signIn(page, 'samira@example.com');
  const findButtonsAtEdges = () =>
    page
      .getByRole('button')
      .or(page.getByRole('tab'))
      .evaluateAll((elements) => {
        const margin = (innerWidth - 1024) / 2;
        const isAtEdge = (element: Element) => {
          const { left, right } = element.getBoundingClientRect();
          return left < margin || right > innerWidth - margin;
        };
        return elements
          .filter(isAtEdge)
          .map(({ ariaLabel, textContent }) => ariaLabel ?? textContent);
      });

  await button(page, 'Close message').waitFor();
  assert.deepEqual(await findButtonsAtEdges(), []);
  await openFromMenu(page, 'Calendar');
  await page.getByRole('tab', { name: 'Day' }).click();
  await button(page, /^BOKN/).waitFor();
  assert.deepEqual(await findButtonsAtEdges(), []);
});

test('keeps buttons above the safe area at the bottom of the screen', async () => {
  const { page } = device;
  const SAFE_AREA = 48;
  const developerTools = await page.context().newCDPSession(page);
  await developerTools.send('Emulation.setSafeAreaInsetsOverride', {
    insets: { bottom: SAFE_AREA },
  });
  const waitUntilAboveSafeArea = (element: Locator) =>
    waitUntil(async () => {
      const { y, height } = (await element.boundingBox())!;
      return y + height <= page.viewportSize()!.height - SAFE_AREA;
    });
  const FLEXIBLE_OFFER = 5018;
  await signIn(page, 'samira@example.com');
  await openTab(page, 'Potential bookings');
  // Check a sheet and a menu, which cover the tab bar, and a screen without a tab bar: their lowest
  // buttons are at the bottom of the screen.
  await acceptOffer(page, FLEXIBLE_OFFER);
  await waitUntilAboveSafeArea(button(page, 'Accept'));
  await button(page, 'Close').click();
  const viewMenu = button(page, 'View');
  await viewMenu.evaluate((element) => element.scrollIntoView({ block: 'end' }));
  await viewMenu.click();
  await waitUntilAboveSafeArea(page.getByRole('menuitem').last());
  await page.keyboard.press('Escape');
  await bookingCard(page, FLEXIBLE_OFFER).click();
  await waitUntilAboveSafeArea(button(page, 'Show time slots'));
});

test('wraps a long e-mail address in the profile', async () => {
  const { page, server } = device;
  await signIn(page, 'karin@example.com');
  await button(page, 'Menu').waitFor();
  const email = 'karin.margareta.lindstrom-andersson@universitetssjukhuset.example.com';
  server.data.people.find(({ id }) => id === KARIN)!.email = email;
  await page.reload();
  await openFromMenu(page, 'Profile');
  const { x, width } = (await page.getByText(email).boundingBox())!;
  assert.ok(x + width <= page.viewportSize()!.width);
});

test('keeps the next field in sight when hundreds of organisations are suggested', async () => {
  const { server } = device;
  server.data.links.set('nils', 'nils@example.com');
  const companies = Array.from({ length: 300 }, (_, id) => ({ id, name: `Vårdcentral ${id}` }));
  server.respond('companies-get', { data: { companies } });
  await device.restart('/register?token=nils');
  const { page } = device;
  await page.getByRole('button', { name: /^Din e-postadress matchar/ }).click();
  await page.getByRole('radio', { name: 'Göteborg' }).click();
  await page.getByRole('button', { name: /, Göteborg$/ }).waitFor();
  await button(page, 'Next').click();
  for (const [name, text] of [
    ['Namn', 'Nils Berg'],
    ['Lösenord', 'hemligt'],
    ['Bekräfta lösenordet', 'hemligt'],
  ])
    await page.getByRole('textbox', { name, exact: true }).fill(text);
  await button(page, 'Next').click();
  await page.getByRole('textbox', { name: /^Namn på förvaltning/ }).pressSequentially('vård');
  await button(page, 'Vårdcentral 0').waitFor();
  const { y } = (await page.getByRole('textbox', { name: 'Namn på enhet' }).boundingBox())!;
  assert.ok(y < page.viewportSize()!.height);
});

// Browsers then replace the colours of the app by a few of the user's.
describe('with a contrast theme', () => {
  beforeEach(() => device.page.emulateMedia({ forcedColors: 'active' }));

  /** Whether the element looks different after the change. */
  async function changesLook(element: Locator, change: () => Promise<unknown>) {
    const clip = (await element.boundingBox())!;
    const before = await device.page.screenshot({ clip });
    await change();
    return !before.equals(await device.page.screenshot({ clip }));
  }
  const hide = (element: Locator) =>
    element.evaluate((node: HTMLElement) => void (node.style.visibility = 'hidden'));
  const isVisible = (element: Locator) => changesLook(element, () => hide(element));

  test('shows the edges of buttons, and what is chosen', async () => {
    const { page } = device;
    const logIn = button(page, 'Log in');
    await hide(logIn.getByText('Log in'));
    assert.ok(await isVisible(logIn));
    await page.reload();
    await signIn(page, 'karin@example.com');

    await openTab(page, 'New booking');
    const types = page.getByRole('radiogroup');
    // The title of the chosen type is bold: hide it, to see only the circles.
    for (const title of ['Telephone', 'On-site'])
      await hide(types.getByText(title, { exact: true }));
    // A click with the mouse would also fade the control for a moment.
    const press = (control: Locator) => () => control.dispatchEvent('click');
    const onSite = page.getByRole('radio', { name: 'On-site', exact: true });
    assert.ok(await changesLook(types, press(onSite)));
    const tab = page.getByRole('tab', { name: 'Advanced Booking' });
    assert.ok(await changesLook(tab, press(tab)));
    await openTab(page, 'Notifications');
    const unread = page.getByRole('switch', { name: 'Show only unread' });
    assert.ok(await changesLook(unread, press(unread)));
  });

  test('hides the screen below the side menu, and marks the days with bookings', async () => {
    const { page } = device;
    await signIn(page, 'samira@example.com');
    await waitForDashboard(page);
    await button(page, 'Menu').click();
    await button(page, 'Log out').waitFor();
    assert.equal(await isVisible(page.getByText('Manage your tasks')), false);

    await button(page, 'Calendar').click();
    // The message moves the calendar when it appears.
    await button(page, 'Close message').click();
    await button(page, 'Close message').waitFor({ state: 'detached' });
    const day = page.getByRole('button', { name: /, Booking id/ }).first();
    await hide(day.getByText(/^\d+$/));
    assert.ok(await isVisible(day));
  });
});
