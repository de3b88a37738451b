import {
  chooseOne,
  FullWidth,
  Row,
  Text,
  FormTextField,
  useField,
  useIsMissing,
} from '@/components';
import { VideoProvider } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { OrderFields, OrderForm } from './order';

const { googleMeet, msTeams, skype, visibaCare, zoom, clinic24, vtmode, other } = VideoProvider;

const providers = [googleMeet, msTeams, skype, visibaCare, zoom, clinic24, vtmode, other];

const exampleLinks: Record<string, string> = {
  [googleMeet]: 'https://meet.google.com/abc-defg-hij',
  [msTeams]: 'https://teams.microsoft.com/l/meetup-join/…',
  [skype]: 'https://join.skype.com/AbCdEfGhIjKl',
  [visibaCare]: 'https://app.visibacare.com/…',
  [zoom]: 'https://zoom.us/j/1234567890',
  [other]: 'https://join.skype.com/AbCdEfGhIjKl',
};

/** Clinic24 creates its own link, so the customer can't enter one. */
export const missingLink = ({ skypeBookingVideoApp: app, videoUrl }: OrderFields): string[] => [
  ...(app ? [] : ['skypeBookingVideoApp']),
  ...(app === clinic24 || videoUrl.trim() ? [] : ['videoUrl']),
];

/** The link to a meeting on the customer's own video platform. */
export function MeetingLink({ form }: { form: OrderForm }) {
  const app = useField(form, (fields) => fields.skypeBookingVideoApp);
  const isMissing = useIsMissing(form, 'skypeBookingVideoApp');
  const chooseApp = () => {
    if (form.warnIfLocked('VIDEO_APPLICATION')) return;
    const choices = providers.map((id) => ({ id, name: get(id.toUpperCase()) }));
    chooseOne(choices, undefined, (chosen) => {
      if (chosen) form.set({ skypeBookingVideoApp: chosen.id });
    });
  };
  return (
    <>
      <FullWidth>
        <Row
          isRequired
          title={get('VIDEO_APPLICATION').trim()}
          value={app ? get(app.toUpperCase()) : undefined}
          note={app || isMissing ? undefined : get('SELECT_VIDEO_APPLICATION')}
          isMissing={isMissing}
          onPress={chooseApp}
        />
      </FullWidth>
      {app === clinic24 ? (
        <Text style={{ color: theme.colors.darkGray }}>{get('CLINIC_24_URL_INSTRUCTIONS')}</Text>
      ) : (
        <FormTextField
          isRequired
          form={form}
          field="videoUrl"
          title={get('VIDEO_URL')}
          lockedAs="VIDEO_URL"
          placeholderText={app ? exampleLinks[app] : get('ENTER_VIDEO_LINK')}
          keyboardType="url"
          autoCapitalize="none"
          autoCorrect={false}
        />
      )}
    </>
  );
}
