import { fireEvent, screen } from '@testing-library/react-native';
import { get } from '@/i18n';
import { render } from '../testing/render';
import { MultiplePicker, SinglePicker, toggleOption, type PickerOption } from './pickers';

const options = [
  { label: 'Swedish', value: '1' },
  { label: 'Arabic', value: '2' },
  { label: 'Dari', value: '3' },
];
const choose = jest.fn();
const cancel = jest.fn();
beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
});
afterEach(() => jest.useRealTimers());

const press = (name: string) => fireEvent.press(screen.getByText(name));
const confirm = () => press(get('DONE'));

const single = (initialValue: object, visible = true) => (
  <SinglePicker
    visible={visible}
    title="Language"
    options={options}
    initialValue={initialValue}
    callbackSelectedValue={choose}
    callbackCancel={cancel}
  />
);
const multiple = (initialValues?: PickerOption[], visible = true) => (
  <MultiplePicker
    visible={visible}
    title="Languages"
    options={options}
    initialValues={initialValues}
    callbackSelectedValues={choose}
    callbackCancel={cancel}
  />
);

test('reports the option selected in a picker only after Done is pressed', async () => {
  await render(single({ value: 1 }));
  expect(screen.getByRole('radio', { name: 'Swedish' })).toBeChecked();
  await press('Dari');
  expect(choose).not.toHaveBeenCalled();
  await confirm();
  expect(choose).toHaveBeenCalledWith(options[2]);
});

test('returns an empty value unchanged when the user confirms a picker without choosing', async () => {
  const none = {};
  await render(single(none));
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
  await confirm();
  expect(choose.mock.calls[0][0]).toBe(none);
  await press(get('CANCEL'));
  expect(cancel).toHaveBeenCalledTimes(1);
});

test('keeps the marked options when the parent of the picker re-renders', async () => {
  await render(multiple([options[0]]));
  await press('Arabic');
  await screen.rerender(multiple([{ ...options[0] }]));
  expect(screen.getByRole('checkbox', { name: 'Arabic' })).toBeChecked();
  await screen.rerender(multiple([options[2]]));
  await confirm();
  expect(choose).toHaveBeenCalledWith([options[2]]);
});

test('discards the marked options when Cancel is pressed', async () => {
  await render(multiple([options[0]]));
  await press('Arabic');
  await press(get('CANCEL'));
  expect(cancel).toHaveBeenCalledTimes(1);
  await screen.rerender(multiple([options[0]], false));
  await screen.rerender(multiple([options[0]]));
  await confirm();
  expect(choose).toHaveBeenCalledWith([options[0]]);
});

const [one, two] = [1, 2].map((value) => ({ label: '', value }));
const all = { label: 'All', value: 99 };
test.each([
  ['adds an option at the end', [one], two, [one, two]],
  ['removes an option whose value is a string', [one, two], { label: '', value: '1' }, [two]],
  ['deselects all other options when "All" (99) is selected', [one, two], all, [all]],
  ['keeps "All" (99) when another option is selected', [all], one, [all, one]],
])('%s', (_, chosen, option, expected) => {
  expect(toggleOption<PickerOption>(chosen, option)).toEqual(expected);
});
