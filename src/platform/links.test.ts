import { Linking } from 'react-native';
import { launchLink } from './links';
import { linkIn } from './links.web';

test.each([
  ['/', null],
  ['/index.html?edition=ZEBAPP', null],
  ['/#/settings', null],
  ['/registered', null],
  ['/public/accept/42', 'http://app.example/public/accept/42'],
  ['/public/feedback?booking_id=42', 'http://app.example/public/feedback?booking_id=42'],
  ['/#/password/reset/abc', 'http://app.example/password/reset/abc'],
  ['/app/register?step=2', 'http://app.example/register?step=2'],
  ['/#vtapp://login-as/abc', 'vtapp://login-as/abc'],
])('the page %s is opened as the link %s', (page, link) => {
  expect(linkIn(new URL(page, 'http://app.example'))).toBe(link);
});

test('the link that started the app is told once, however often the app is drawn', async () => {
  const asked = jest.spyOn(Linking, 'getInitialURL').mockResolvedValue('vtapp://login-as/abc');
  expect([await launchLink(), await launchLink()]).toEqual(['vtapp://login-as/abc', null]);
  asked.mockResolvedValue('vtapp://public/accept/42');
  expect(await launchLink()).toBe('vtapp://public/accept/42');
});
