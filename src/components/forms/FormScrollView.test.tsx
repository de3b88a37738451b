import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Keyboard, type ScrollViewInstance } from 'react-native';
import { render } from '../testing/render';
import { FormScrollView } from './FormScrollView';
import { TextInput } from './TextInput';

// Jest's mock of the native method that measures the position of a view.
const { measureInWindow } = require('@react-native/jest-preset/jest/MockNativeMethods').default;

/** The visible part of the page is from 100 to 500, above the keyboard. */
const visible = [0, 100, 300, 400];

test.each([
  [62, 'is covered by the keyboard', 450, 100],
  [188, 'is higher than the visible part', 300, 600],
  [0, 'is visible', 200, 100],
])(
  'scrolls down by %i if a focused multiline field %s (top %i, height %i)',
  async (expected, _, top, height) => {
    const view = createRef<ScrollViewInstance>();
    let showKeyboard = () => {};
    jest.spyOn(Keyboard, 'addListener').mockImplementation((event, listener) => {
      if (event === 'keyboardDidShow') showKeyboard = () => listener({} as never);
      return { remove() {} } as never;
    });
    await render(
      <FormScrollView ref={view}>
        <TextInput multiline label="Comment" />
      </FormScrollView>,
    );
    const scrollTo = jest.spyOn(view.current!, 'scrollTo').mockClear();
    measureInWindow
      .mockImplementationOnce((report: Function) => report(0, top, 300, height))
      .mockImplementationOnce((report: Function) => report(...visible));
    await fireEvent(screen.getByLabelText('Comment'), 'focus');
    await act(() => showKeyboard());
    expect(scrollTo.mock.calls).toEqual(expected ? [[{ y: expected }]] : []);
    jest.restoreAllMocks();
  },
);
