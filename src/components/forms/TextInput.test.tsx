import { fireEvent, screen, userEvent } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';
import { render } from '../testing/render';
import { TextInput, type FieldHandle } from './TextInput';

// Jest's mock of a native method, called when a field is focused.
const { focus } = require('@react-native/jest-preset/jest/MockNativeMethods').default;

const styleOf = (element: { props: { style?: any } }) => StyleSheet.flatten(element.props.style);

test('calls `onChangeText` with the typed text', async () => {
  const type = jest.fn();
  await render(<TextInput label="E-mail" value="sara@" onChangeText={type} errorMessage="" />);
  await fireEvent.changeText(screen.getByLabelText('E-mail'), 'sara@qm');
  expect(type).toHaveBeenCalledWith('sara@qm');
  expect(screen.queryByRole('alert')).toBeNull();
});

test('shows the error message of a disabled text field', async () => {
  await render(<TextInput label="E-mail" disabled errorMessage="No address" />);
  expect(screen.getByRole('alert')).toHaveTextContent('No address');
  expect(screen.getByLabelText('E-mail')).toBeDisabled();
});

test('turns a text field with `onPress` into one button, even while it is disabled', async () => {
  const press = jest.fn();
  await render(<TextInput label="Date" value="3 May" onPress={press} disabled />);
  await fireEvent.press(screen.getByRole('button', { name: 'Date, 3 May' }));
  expect(press).toHaveBeenCalledTimes(1);
  await screen.rerender(<TextInput label="Date" value="3 May" onPress={press} />);
  // The control around the text field must receive the presses. On Android, this needs
  // `editable={false}`: text fields ignore `pointerEvents` there.
  const field = screen.getByDisplayValue('3 May', { includeHiddenElements: true });
  expect(field.props).toMatchObject({ pointerEvents: 'none', editable: false });
});

test('accepts typed text after `onPress` has focused the text field', async () => {
  let field: FieldHandle;
  const type = jest.fn();
  await render(
    <TextInput
      label="Address"
      value=""
      onChangeText={type}
      onPress={() => field.focus()}
      onRef={(handle) => void (field = handle)}
    />,
  );
  focus.mockClear();
  expect(screen.queryByRole('button')).toBeNull();
  await userEvent.press(screen.getByText(/Address/));
  expect(focus).toHaveBeenCalledTimes(1);
  await fireEvent(screen.getByLabelText('Address'), 'focus');
  expect(screen.getByLabelText('Address').props.pointerEvents).toBe('auto');
  await fireEvent.changeText(screen.getByLabelText('Address'), 'meet.example.com');
  expect(type).toHaveBeenCalledWith('meet.example.com');
});

test('hides a typed password from screen readers', async () => {
  await render(<TextInput label="Password" value="s3cret" secureTextEntry onPress={() => {}} />);
  expect(screen.getByRole('button')).toHaveAccessibleName('Password');
});

test("doesn't focus a text field while `disableFocus` is set", async () => {
  let field: FieldHandle | undefined;
  const element = (isLocked: boolean) => (
    <TextInput label="Address" disableFocus={isLocked} onRef={(handle) => (field = handle)} />
  );
  await render(element(true));
  focus.mockClear();
  field!.focus();
  expect(focus).not.toHaveBeenCalled();
  await screen.rerender(element(false));
  field!.focus();
  expect(focus).toHaveBeenCalledTimes(1);
});

test.each([
  ['Ten chars!', 3],
  ['Eleven char', 1],
])('makes the input beside the label "%s" %i times as wide as the label', async (label, share) => {
  await render(<TextInput type="inset" label={label} />);
  expect(styleOf(screen.getByPlaceholderText(label)).flex).toBe(share);
});

test('uses the default colour if a colour name is unknown', async () => {
  await render(
    <>
      <TextInput label="one" color="light" />
      <TextInput label="two" color="#ffffff" borderColor="#000" />
    </>,
  );
  expect(styleOf(screen.getByLabelText('one')).color).toBe(theme.textColor.light);
  expect(styleOf(screen.getByLabelText('two'))).toMatchObject({
    color: theme.textColor.dark,
    borderColor: theme.colors.gray,
  });
});

test.each([
  ['phone-pad', '٠٧٠ ۱۲۳', '070 123'],
  ['decimal-pad', '١٬٢٥٠٫٥', '1250,5'],
  ['default', 'Rum ٢', 'Rum ٢'],
] as const)(
  'converts digits typed with the keyboard type "%s": "%s" becomes "%s"',
  async (keyboardType, typed, heard) => {
    const type = jest.fn();
    await render(<TextInput label="Typed" keyboardType={keyboardType} onChangeText={type} />);
    await fireEvent.changeText(screen.getByLabelText('Typed'), typed);
    expect(type).toHaveBeenCalledWith(heard);
  },
);
