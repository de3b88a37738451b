import { screen } from '@testing-library/react-native';
import { AutocompleteTags } from '../forms/AutocompleteTags';
import { FlexibleBookingTimeSlot } from '../forms/FlexibleBookingTimeSlot';
import { SinglePicker } from '../forms/pickers';
import { TextInput } from '../forms/TextInput';
import { Header } from '../frame/Header';
import { ListItem } from '../lists/ListItem';
import { NotificationModal } from '../overlays/NotificationModal';
import { render } from '../testing/render';
import { ContactNumber } from './ContactNumber';
import { Html } from './Html';

const nothing = null as never;

test.each([
  ['a field', () => <TextInput type="inset" label={nothing} value={nothing} />],
  ['a number', () => <ContactNumber number={nothing} />],
  ['formatted text', () => <Html html={nothing} />],
  ['a row', () => <ListItem title={nothing} subTitle={nothing} accessibilityLabel={nothing} />],
  ['a header', () => <Header title={nothing} />],
  [
    'a message',
    () => (
      <NotificationModal
        notificationType={nothing}
        label={nothing}
        title={nothing}
        bookingIds={null}
      />
    ),
  ],
  ['a time slot', () => <FlexibleBookingTimeSlot date={null} startTime={null} endTime={null} />],
  [
    'a picker',
    () => (
      <SinglePicker
        visible
        title={nothing}
        options={nothing}
        initialValue={null}
        callbackSelectedValue={() => {}}
      />
    ),
  ],
  [
    'a tag field',
    () => (
      <AutocompleteTags
        tags={null}
        suggestions={null}
        labelExtractor={() => ''}
        onChangeTags={() => {}}
      />
    ),
  ],
])('shows no "null" or "undefined" for missing texts of %s', async (_, component) => {
  await render(component());
  const missing = /null|undefined/;
  const found = [screen.queryAllByText(missing), screen.queryAllByLabelText(missing)].flat();
  expect(found.map(({ props }) => props.children)).toEqual([]);
});
