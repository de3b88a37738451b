import { NavigationContext } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import type { Piece } from '.';
import { theme } from '@/core/theme';
import { AutocompleteTags, type TagFieldHandle } from '../forms/AutocompleteTags';
import { Button } from '../basics/Button';
import { DashboardContainer } from '../frame/SceneFrame';
import { DatePicker, type DatePickerHandle } from '../forms/DatePicker';
import { LightBoxModal } from '../overlays/MessageCard';
import { List, ListItem } from '../lists/List';
import { NotificationModal } from '../overlays/NotificationModal';
import { Text } from '../basics/Text';
import { TextInput, type FieldHandle } from '../forms/TextInput';

type Email = { email: string };
type Message = { label: string; notificationType: 'warning' | 'danger'; buttons: string[] };

const tell = (label: string): Message => ({ label, notificationType: 'warning', buttons: ['OK'] });

const separator = () => <View style={{ height: 1, backgroundColor: theme.borderColors.light }} />;

/** A form as the app's screens have them: a frame in a light box, and fields in the rows of a list. */
function Form({ messages = [] }: { messages?: Message[] }) {
  const link = useRef<FieldHandle>(null);
  const start = useRef<DatePickerHandle>(null);
  const receivers = useRef<TagFieldHandle>(null);
  const [address, setAddress] = useState('');
  const [time, setTime] = useState('09:30');
  const [emails, setEmails] = useState<Email[]>([{ email: 'anna@klinik.se' }]);
  const [shown, show] = useState(messages);

  return (
    <LightBoxModal>
      <DashboardContainer title="EDIT" showHeaderBar hideUrgentInfoBox hideChatBar>
        <ScrollView keyboardShouldPersistTaps="handled">
          <List headerTitle="Video meeting">
            <ListItem
              onPress={() => link.current?.focus()}
              renderTitleComponent={() => (
                <TextInput
                  label="Address of the meeting"
                  required
                  backgroundColor="white"
                  value={address}
                  onChangeText={setAddress}
                  onPress={() => link.current?.focus()}
                  onRef={(field) => void (link.current = field)}
                />
              )}
              renderSeparatorComponent={separator}
            />
            <ListItem
              title="Start"
              onPress={() => start.current?.onPressDate()}
              renderRightComponent={() => (
                <DatePicker
                  mode="time"
                  date={time}
                  onDateChange={setTime}
                  onRef={(field) => void (start.current = field)}
                />
              )}
              renderSeparatorComponent={separator}
            />
            <ListItem
              renderTitleComponent={() => (
                <TextInput
                  label="Reference"
                  value="48120"
                  backgroundColor="white"
                  disableFocus
                  pointerEvent="none"
                  onPress={() => show([tell('The reference can be changed by the agency only.')])}
                />
              )}
              renderSeparatorComponent={separator}
            />
            <ListItem
              renderTitleComponent={() => (
                <>
                  <Text style={{ color: theme.textColor.dark }}>Confirmation to</Text>
                  <AutocompleteTags
                    isMultiple
                    name="email"
                    placeholder="Email"
                    tags={emails}
                    labelExtractor={({ email }) => email}
                    onChangeTags={setEmails}
                    onAddNewTag={(email) => setEmails([...emails, { email }])}
                    onRef={(field) => void (receivers.current = field)}
                  />
                </>
              )}
            />
          </List>
          <Button
            title="Save"
            size="large"
            textColor="light"
            onPress={() => {
              // An address that isn't complete stays in its field, and says so.
              if (receivers.current?.finish())
                show([tell(`Saved for ${emails.map(({ email }) => email).join(', ')}`)]);
            }}
          />
        </ScrollView>
      </DashboardContainer>
      {shown.map(({ buttons, ...message }, place) => (
        <View key={message.label} style={over}>
          <NavigationContext value={place < shown.length - 1 ? covered : inFront}>
            <NotificationModal
              {...message}
              renderButtons={() =>
                buttons.map((title) => (
                  <Button
                    key={title}
                    title={title}
                    size="large"
                    textColor="light"
                    onPress={() => show(shown.slice(0, -1))}
                  />
                ))
              }
            />
          </NavigationContext>
        </View>
      ))}
    </LightBoxModal>
  );
}

/** What the router says of scenes that lie over each other. */
const scene = (isFocused: boolean) =>
  ({
    isFocused: () => isFocused,
    addListener(event: string, hear: () => void) {
      if (event === (isFocused ? 'focus' : 'blur')) hear();
      return () => {};
    },
  }) as never;
const [inFront, covered] = [scene(true), scene(false)];

const over = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

export default [
  {
    title: 'A frame in a light box, with fields in rows; the reference is locked',
    height: 760,
    render: () => <Form />,
  },
  {
    title: 'A message over a question, which waits for it',
    height: 760,
    render: () => (
      <Form
        messages={[
          {
            notificationType: 'danger',
            label:
              'Do you want to cancel this booking? It is too late to cancel it free of charge.',
            buttons: ['Keep it', 'Cancel the booking'],
          },
          tell('No network'),
        ]}
      />
    ),
  },
] satisfies Piece[];
