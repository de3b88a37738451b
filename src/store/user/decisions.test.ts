/*
 * Checks small decisions of the user modules by calling their functions directly, without a store
 * or a server. Most tests are tables in which each row pairs an input with its result. The two
 * builders below fill in the fields that a test doesn't care about.
 */
import { Config } from '@/core/config';
import { extensionOfType, safeName } from '@/core/http/files';
import { get } from '@/i18n';
import { attachmentEntries, groupIssues } from './inbox';
import { hasPreferences, shownPreferences } from './profile';
import type { BookingIssueComment, Survey } from './records';
import { refusalText } from './registration';
import { meanRating } from './interpreting';

/**
 * `more` is spread last, so it can replace any field. The upper-case `type_name` lets a test tell
 * a group's title from its key.
 */
const comment = (id: number, type: string, more: object = {}): BookingIssueComment => ({
  id,
  booking_issue_id: id,
  comment: '',
  actions: null,
  booking_issue: { booking_id: 1, solved_at: null, type: { type, type_name: type.toUpperCase() } },
  ...more,
});
const survey = (end_date: string, status = 'pending'): Survey => ({
  id: 1,
  end_date,
  pivot: { status },
});

// Comment 4 is solved, 5 already has an action and 6 has no issue, so 1, 2 and 3 remain. Of the
// surveys, one has ended and one is completed. The year 2999 keeps the open one from expiring.
test('issues are grouped by type in the order they came, surveys first, the settled ones left out', () => {
  const solved = comment(4, 'late');
  solved.booking_issue!.solved_at = '2024-01-01 10:00:00';
  const open = survey('2999-01-01 00:00:00');
  const groups = groupIssues(
    [
      comment(1, 'late'),
      comment(2, 'low'),
      comment(3, 'late'),
      solved,
      comment(5, 'low', { actions: 'issue_replied' }),
      comment(6, 'low', { booking_issue: null }),
    ],
    [open, survey('2020-01-01 00:00:00'), survey('2999-01-01 00:00:00', 'completed')],
  );
  // Compares a list of entries because `toEqual` ignores the order of an object's keys.
  expect(
    Object.entries(groups).map(([key, { issueTypeName, issues }]) => [
      key,
      issueTypeName,
      issues.map(({ id }) => id),
    ]),
  ).toEqual([
    ['surveys', 'Surveys', [1]],
    ['late', 'LATE', [1, 3]],
    ['low', 'LOW', [2]],
  ]);
  expect(groupIssues([solved], null)).toEqual({});
});

// 13 / 3 is 4.33 and becomes 4.3; 17 / 4 is exactly 4.25 and rounds up to 4.3. No ratings give 0,
// not NaN.
test.each([
  [[5, 4, 4], 4.3],
  [[4, 4, 4, 5], 4.3],
  [[], 0],
])('ratings %j give %d', (ratings, mean) => {
  expect(meanRating(ratings.map((rating) => ({ rating })))).toBe(mean);
});

// The ending of the path beats the type. A path that ends in a dot gives "jpg", and one without
// any dot gives the whole text.
test.each([
  ['file:///docs/report.pdf', 'application/pdf', 'pdf'],
  ['file:///docs/report.', 'application/pdf', 'jpg'],
  ['photo', 'image/png', 'photo'],
  ['blob:http://localhost:8081/0f-1a', 'image/png', 'png'],
  ['content://downloads.v2/document/12', 'application/msword', 'docx', 'Brev 1.2.docx'],
])('the attachment %s of type %s is a "%s"', (uri, type, extension, name = '') => {
  const file = { key: 'k', uuid: 'u', url: '' };
  expect(attachmentEntries([{ rawFile: { uri, type, name }, file, key: 'u' }], 'filename')).toEqual(
    [{ key: 'k', extension, filename: 'attachment', name: 'attachment' }],
  );
});

// Slashes and percent signs disappear and a run of dots shrinks to one, so no result can name a
// parent folder.
test.each([
  ['../etc/passwd', '.etcpasswd'],
  ['..%2F12.pdf', '.2F12.pdf'],
  ['12.svg+xml', '12.svg+xml'],
])('the name %s is saved as %s', (name, saved) => expect(safeName(name)).toBe(saved));

// Parameters after the semicolon and a third path part are left out. A type without a slash stands
// for itself.
test.each([
  ['application/pdf; charset=binary', 'pdf'],
  ['image/png/x', 'png'],
  ['text', 'text'],
  ['image/..', '.'],
])('the content type %s gives "%s"', (type, extension) =>
  expect(extensionOfType(type)).toBe(extension),
);

describe('notification preferences', () => {
  const { ENV, NEW_NOTIFICATION_PREFERENCE } = Config;
  // `Config` is shared by the whole module, so each test must leave the two settings as they were.
  afterEach(() => Object.assign(Config, { ENV, NEW_NOTIFICATION_PREFERENCE }));

  // Only the setting "true" makes `templates` count; otherwise `preferences` counts. An empty
  // object holds nothing to save.
  test.each([
    ['true', { templates: { a: 1 } }, true],
    ['true', { templates: {}, preferences: { a: 1 } }, false],
    [undefined, { preferences: { a: 1 } }, true],
    ['false', { templates: { a: 1 } }, false],
    ['true', undefined, false],
  ])('with the setting "%s", %j hold something to save: %s', (setting, preferences, expected) => {
    Config.NEW_NOTIFICATION_PREFERENCE = setting;
    expect(hasPreferences(preferences)).toBe(expected);
  });

  test('one edition shows none for single interpreters', () => {
    const answer = { specific_templates: [1], templates: [2] };
    expect(shownPreferences(answer)).toEqual(answer);
    Config.ENV = 'ZEBAPP';
    expect(shownPreferences(answer)).toEqual({ templates: [2] });
    expect(shownPreferences(undefined)).toEqual({});
  });
});

// An error about the email address is more precise than the general message and wins. Errors of
// other fields, such as `city`, leave the message in place.
test.each([
  [{ message: 'Invalid', errors: { email: ['Taken'] } }, 'Taken'],
  [{ message: 'Invalid', errors: { city: ['Unknown'] } }, 'Invalid'],
  [{ errors: { email: ['Taken'] } }, 'Taken'],
  [undefined, get('SOMETHING_WENT_WRONG')],
])('a job application refused with %j says "%s"', (data, text) =>
  expect(refusalText({ isAxiosError: true, response: { status: 422, data } })).toBe(text),
);
