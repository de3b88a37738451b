import { linkIn } from './links.web';

test.each(['/', '/index.html?edition=ZEBAPP', '/#/settings', '/registered'])(
  'finds no app link in the URL %s',
  (url) => expect(linkIn(new URL(url, 'http://app.example'))).toBeNull(),
);

test.each([
  ['/public/accept/42', 'http://app.example/public/accept/42'],
  ['/public/feedback?booking_id=42', 'http://app.example/public/feedback?booking_id=42'],
  ['/#/password/reset/abc', 'http://app.example/password/reset/abc'],
  ['/app/register?step=2', 'http://app.example/register?step=2'],
  ['/#vtapp://login-as/abc', 'vtapp://login-as/abc'],
])('reads the URL %s as the app link %s', (url, link) => {
  expect(linkIn(new URL(url, 'http://app.example'))).toBe(link);
});
