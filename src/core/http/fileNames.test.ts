/*
 * Checks that names and content types are reduced to characters that can't lead to another folder.
 */
import { extensionOfType, safeName } from './fileNames';

// Slashes go first, then runs of dots shrink: "../etc/passwd" becomes "..etcpasswd" and then
// ".etcpasswd".
test.each([
  ['../etc/passwd', '.etcpasswd'],
  ['..%2F12.pdf', '.2F12.pdf'],
  ['12.svg+xml', '12.svg+xml'],
])('removes unsafe characters from a file name: "%s" becomes "%s"', (name, saved) =>
  expect(safeName(name)).toBe(saved),
);

test.each([
  ['application/pdf; charset=binary', 'pdf'],
  ['image/png/x', 'png'],
  ['text', 'text'],
  ['image/..', '.'],
])('turns the content type %s into the extension "%s"', (type, extension) =>
  expect(extensionOfType(type)).toBe(extension),
);
