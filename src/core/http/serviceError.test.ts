/*
 * Checks how `parsedError` turns failures of different shapes into a status, a text for the user
 * and reason keys. The table feeds it axios errors, JavaScript errors and plain objects.
 */
import { AxiosError } from 'axios';
import '../testing/app';
import { parsedError, SESSION_ENDED } from './serviceError';

const CONNECTION = 'Theres a problem with your connection. Please try again';
const WRONG = 'Something went wrong. Contact support, thank You!';

/**
 * Builds an axios error with just the parts of a response that `parsedError` reads.
 */
const answered = (data: unknown, status = 422) => {
  const failure = new AxiosError(`Request failed with status code ${status}`);
  failure.response = { status, data } as never;
  return failure;
};

// The rows show the precedence: reasons win over `message`, which wins over a text in `data`, then
// `data.status`, then `data.message`. Empty values are skipped, so a status of '' gives "Full".
// Without a response, the status is 0.
test.each([
  [
    'reasons',
    answered({ data: { reasons: ['a', 'b'], reason_keys: ['k'] }, message: 'm' }),
    422,
    'a,b',
    ['k'],
  ],
  ['reasons without keys', answered({ data: { reasons: ['a'], reason_keys: null } }), 422, 'a', []],
  ['a message', answered({ data: null, message: 'Taken' }), 422, 'Taken', []],
  ['a message beside a text', answered({ data: 'No', message: 'Taken' }), 422, 'Taken', []],
  ['a message for each field', answered({ message: { due: ['Too late'] } }), 422, 'Too late', []],
  ['a text as data', answered({ data: 'No' }), 422, 'No', []],
  ['a status in data', answered({ data: { status: 'Closed', message: 'm' } }), 422, 'Closed', []],
  ['a message in data', answered({ data: { status: '', message: 'Full' } }), 422, 'Full', []],
  ['a response without a message', answered({ data: { id: 3 } }, 500), 500, WRONG, []],
  ['an HTML page', answered('<html>', 502), 502, WRONG, []],
  ['a network error', new AxiosError('Network Error'), 0, CONNECTION, []],
  ['an error while reading the response', new TypeError("reading 'booking'"), 0, WRONG, []],
  ['any other error', new Error('No position'), 0, 'No position', []],
  ['undefined', undefined, 0, CONNECTION, []],
  ['a response body', { message: { due: ['Too late'] } }, 0, 'Too late', []],
  ['a service error without keys', { status: 0, message: 'Offline' }, 0, 'Offline', []],
])('converts %s to an error message for the user', (_, failure, status, message, reasonKeys) => {
  const error = parsedError(failure);
  expect(error).toEqual({ status, message, reasonKeys });
  // Parsing twice must change nothing, since operations wrapped in `parsed` can be nested.
  expect(parsedError(error)).toEqual(error);
});

test('returns the error `SESSION_ENDED` without parsing it', () => {
  expect(parsedError(SESSION_ENDED)).toBe(SESSION_ENDED);
});
