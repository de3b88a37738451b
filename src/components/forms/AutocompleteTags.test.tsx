/*
 * Checks how the tag field turns typed text into tags, offers suggestions and keeps the focus.
 * `show` renders it with shared mocks in place of a parent, so the given tags stay the same
 * whatever the field reports, and the tests read the result from the calls of the mocks. Only the
 * "Save" test stores tags in state. Timers are fake, so a delayed end of typing happens when a
 * test calls `pass`.
 */
import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import { useState, type ComponentProps } from 'react';
import { View } from 'react-native';
import { get } from '@/i18n';
import * as device from '@/platform/device';
import { Button } from '../basics/Button';
import { render } from '../testing/render';
import { AutocompleteTags, type TagFieldHandle } from './AutocompleteTags';

// Jest's mock of `focus()`, which all native components share.
const { focus } = require('@react-native/jest-preset/jest/MockNativeMethods').default;

type Email = { email: string };
type Props = Partial<ComponentProps<typeof AutocompleteTags<Email>>>;

const anna = { email: 'anna@klinik.example' };
/**
 * The capital letter, the dot and the parentheses show whether the search for suggestions is
 * literal and case-sensitive.
 */
const bo = { email: 'Bo.(x)@klinik.example' };
const add = jest.fn();
const change = jest.fn();

/**
 * `props` comes last, so a test can override each default, including the callbacks.
 */
const show = (props: Props = {}) =>
  render(
    <AutocompleteTags
      isMultiple
      name="email"
      stateName="emails"
      placeholder="Email"
      tags={[]}
      suggestions={[anna, bo]}
      labelExtractor={({ email }) => email}
      onChangeTags={change}
      onAddNewTag={add}
      {...props}
    />,
  );

const field = () => screen.getByLabelText('Email');
const type = (text: string) => fireEvent.changeText(field(), text);
/**
 * Sends no blur event: a test that needs both events also calls `leave`.
 */
const pressReturn = () => fireEvent(field(), 'submitEditing');
const leave = () => fireEvent(field(), 'blur');
const pass = () => act(() => jest.runAllTimers());

beforeEach(() => {
  jest.useFakeTimers();
  // Also resets the calls of the shared `focus` mock, which a later test counts.
  jest.clearAllMocks();
});
afterEach(() => {
  // Puts back the real `platform` after the test that replaces it.
  jest.restoreAllMocks();
  jest.useRealTimers();
});

// The first event empties the latest text at once, so the blur event finds nothing left to add.
// The spaces around the address are trimmed.
test('adds a tag only once when the return key also blurs the field', async () => {
  await show();
  await type(' eva@klinik.example ');
  await pressReturn();
  await leave();
  await pass();
  expect(add.mock.calls).toEqual([['eva@klinik.example', true, 'emails', 'email']]);
  expect(field().props.value).toBe('');
});

// "ev" is below the minimum length of 3, but still gives an error, because the length doesn't
// count for e-mail addresses. In the last row, the comma is cut off before the check, so
// "eva@klinik" stays in the field.
test.each([
  ['the return key', 'eva@klinik', pressReturn],
  ['a loss of focus', 'ev', leave],
  ['a closing character', 'eva@klinik', () => type('eva@klinik,')],
])(
  'keeps an incomplete e-mail address in the field and shows an error after %s',
  async (_, text, finish) => {
    await show({ allowCustomTags: true, parseChars: ', ' });
    await type(text);
    await finish();
    await pass();
    expect(add).not.toHaveBeenCalled();
    expect(field().props.value).toBe(text);
    expect(screen.getByRole('alert')).toHaveTextContent(get('INVALID_EMAIL_ADDRESS'));
  },
);

// The default `minLength` is 3 and inclusive. The name "reference" turns off the check for e-mail
// addresses.
test.each([
  ['turns three characters into a tag', 'Eva', 1],
  ['leaves two characters in the field', 'Ev', 0],
])('%s when the user leaves a field for references', async (_, text, calls) => {
  await show({ name: 'reference' });
  await type(text);
  await leave();
  await pass();
  expect(add).toHaveBeenCalledTimes(calls);
});

// "anna" is long enough to become a tag, so only the target of the focus can prevent it. The
// second blur event goes to an element outside of the list and does add the tag.
test("doesn't turn unfinished text into a tag when the focus moves to a suggestion", async () => {
  await show({ name: 'reference' });
  await type('anna');
  // Add `contains` to the views of the test: only web elements have this method.
  const suggestion = {};
  const contains = (element: unknown) => element === suggestion;
  Object.assign(View.prototype, { contains });
  await fireEvent(field(), 'blur', { nativeEvent: { relatedTarget: suggestion } });
  expect(add).not.toHaveBeenCalled();
  await fireEvent(field(), 'blur', { nativeEvent: { relatedTarget: {} } });
  expect(add).toHaveBeenCalledTimes(1);
});

test.each([
  ['a phone, where the keyboard stays open', 'ios', () => {}],
  // On the web, the field loses the focus when the press begins. If it added the tag at once, the
  // button would move away before the press ends.
  ['the web, where the field first loses the focus', 'web', leave],
] as const)(
  'saves unfinished text as a tag when "Save" is pressed on %s',
  async (_, platform, begin) => {
    jest.replaceProperty(device, 'platform', platform);
    const save = jest.fn();
    const Form = () => {
      // Real state is needed here: `save` gets the tags of the latest render, so the test fails if
      // the press runs before the new tag is rendered.
      const [tags, setTags] = useState([bo]);
      return (
        <>
          <AutocompleteTags
            isMultiple
            name="email"
            placeholder="Email"
            tags={tags}
            labelExtractor={({ email }) => email}
            onChangeTags={setTags}
            onAddNewTag={(email) => setTags([...tags, { email }])}
          />
          <Button title="Save" onPress={() => save(tags)} />
        </>
      );
    };
    await render(<Form />);
    await fireEvent(field(), 'focus');
    await type(anna.email);
    await begin();
    // The typed text is only the value of the input, so a match here would mean that the tag was
    // added too early.
    expect(screen.queryByText(/anna/)).toBeNull();
    await fireEvent.press(screen.getByRole('button', { name: 'Save' }));
    await pass();
    expect(save.mock.calls).toEqual([[[bo, anna]]]);
  },
);

// Invalid text stays in the field, which makes `finish` return false. A valid address empties the
// field before the parent is told, so the second call returns true.
test('returns false from `finish` if an invalid e-mail address is left in the tag field', async () => {
  let handle: TagFieldHandle;
  await show({ onRef: (own) => void (handle = own) });
  await type('anna@');
  expect(await act(() => handle.finish())).toBe(false);
  await type(anna.email);
  expect(await act(() => handle.finish())).toBe(true);
  expect(add).toHaveBeenCalledTimes(1);
});

// The cleanup of the component's effect finishes the text, so the parent's callback is still
// called during unmounting.
test('turns the typed text into a tag when the screen closes without a blur event', async () => {
  const { unmount } = await show();
  await type('eva@klinik.example');
  await unmount();
  expect(add.mock.calls).toEqual([['eva@klinik.example', true, 'emails', 'email']]);
});

test('renders only the visible part of a thousand suggestions', async () => {
  const many = Array.from({ length: 1000 }, (_, id) => ({ email: `${id}@klinik.example` }));
  await show({ suggestions: many });
  await type('klinik');
  const countRendered = () => screen.getAllByText(/@klinik/).length;
  const few = countRendered();
  expect(few).toBeLessThan(50);
  // The end of the list: 800 scrolled plus 200 visible equals the content height of 1000. More
  // suggestions must appear then, but still far fewer than the thousand that match.
  const scrolled = {
    contentOffset: { y: 800 },
    contentSize: { height: 1000 },
    layoutMeasurement: { height: 200 },
  };
  const [list] = screen.container.queryAll(({ props }) => !!props.onScroll);
  await fireEvent.scroll(list, { nativeEvent: scrolled });
  expect(countRendered()).toBeGreaterThan(few);
  expect(countRendered()).toBeLessThan(100);
});

// "(x" would be an invalid regular expression and ".*" would match everything, so both rows fail
// if the text is used as a pattern. "bo" finds nothing because the address starts with "Bo".
test.each([
  ['(x', [bo.email]],
  ['.*', []],
  ['bo', []],
  ['klinik', [anna.email, bo.email]],
])('suggests for "%s" only texts that contain it', async (text, expected) => {
  await show();
  await type(text);
  const shown = screen.queryAllByRole('button').map((chip) => chip.props.accessibilityLabel);
  expect(screen.queryAllByText(/klinik/).map((chip) => chip.props.children)).toEqual(expected);
  expect(shown).toHaveLength(expected.length);
});

// The last row passes a copy of the tag, so duplicates must be found by the value of the `name`
// property and not by identity.
test.each([
  ['adds a suggestion to the existing tags', { tags: [bo] }, [[[bo, anna]]]],
  ['replaces a single tag by a suggestion', { tags: [bo], isMultiple: false }, [[[anna]]]],
  ['passes a suggestion to the parent', { onSuggestionPress: change }, [[anna]]],
  ['ignores a suggestion that is already a tag', { tags: [{ ...anna }] }, []],
])('%s, and keeps the focus in the field', async (_, props: Props, calls) => {
  await show(props);
  await fireEvent.changeText(screen.getByLabelText('Email'), 'anna');
  // An existing tag can show the same text. The suggestions are rendered after the tags, so the
  // last match is the suggestion.
  await fireEvent.press(screen.getAllByText(anna.email).at(-1)!);
  expect(change.mock.calls).toEqual(calls);
  // Applies to the ignored duplicate too, because the field takes the focus back before it
  // compares the values.
  expect(focus).toHaveBeenCalledTimes(1);
});

// Preventing the default action of `mouseDown` stops the browser from moving the focus to the
// pressed element.
test.each([
  ['suggestion', anna],
  ['tag', bo],
])('keeps the focus in the field when the mouse presses a %s', async (_, { email }) => {
  await show({ tags: [bo] });
  await type('anna');
  const event = { preventDefault: jest.fn() };
  await fireEvent(screen.getByText(email, { exact: false }), 'mouseDown', event);
  expect(event.preventDefault).toHaveBeenCalledTimes(1);
});

// The mock doesn't store the change, so both tags are still there for Backspace, which removes
// `bo` and leaves `anna`. Once the field contains "x", Backspace only edits the text, and the
// count stays at 2.
test('removes a tag when it is pressed, and the last one with Backspace', async () => {
  await show({ tags: [anna, bo] });
  await userEvent
    .setup({ advanceTimers: jest.advanceTimersByTime })
    .press(screen.getByRole('button', { name: new RegExp(anna.email) }));
  expect(change).toHaveBeenLastCalledWith([bo]);
  const key = { nativeEvent: { key: 'Backspace' } };
  await fireEvent(field(), 'keyPress', key);
  expect(change).toHaveBeenLastCalledWith([anna]);
  await type('x');
  await fireEvent(field(), 'keyPress', key);
  expect(change).toHaveBeenCalledTimes(2);
});

// The warning replaces the change of the text, so the field stays empty.
test('shows a warning when the user types in a locked field', async () => {
  const warn = jest.fn();
  await show({ isDisabed: true, showWarningModal: warn });
  await type('anna');
  expect(warn).toHaveBeenCalledTimes(1);
  expect(field().props.value).toBe('');
});
