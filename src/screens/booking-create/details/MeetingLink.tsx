/*
 * Asks for the video platform of a meeting and for the link to it, and works out which of the two
 * is missing. The platform chosen is stored in `skypeBookingVideoApp`, and that value decides
 * whether a link field or, for `clinic24`, a text with instructions is drawn. `missingLink`
 * follows the same rule, so the two have to change together, or a field that isn't drawn could be
 * reported as missing.
 */
import { Text } from '@/components';
import { VideoProvider } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { chooseOne } from '../parts/choose';
import { useField } from '../parts/formRecord';
import { Row } from '../parts/Row';
import { TypedField } from './Field';
import { Wide } from './Group';
import { useIsMissing, type DetailFields, type DetailsForm } from './form';

const { googleMeet, msTeams, skype, visibaCare, zoom, clinic24, vtmode, other } = VideoProvider;

/**
 * The choices are offered in this order. Each id in upper case is also the key of its translated
 * name, so a new provider needs a text under that key.
 */
const providers = [googleMeet, msTeams, skype, visibaCare, zoom, clinic24, vtmode, other];

/** What a link to a meeting there looks like. */
const examples: Record<string, string> = {
  [googleMeet]: 'https://meet.google.com/abc-defg-hij',
  [msTeams]: 'https://teams.microsoft.com/l/meetup-join/…',
  [skype]: 'https://join.skype.com/AbCdEfGhIjKl',
  [visibaCare]: 'https://app.visibacare.com/…',
  [zoom]: 'https://zoom.us/j/1234567890',
  [other]: 'https://join.skype.com/AbCdEfGhIjKl',
};

/**
 * With nothing chosen and a link of blanks both names come back; with `clinic24` and no link the
 * list is empty.
 */
export const missingLink = ({ skypeBookingVideoApp: app, videoUrl }: DetailFields): string[] => [
  ...(app ? [] : ['skypeBookingVideoApp']),
  ...(app === clinic24 || videoUrl.trim() ? [] : ['videoUrl']),
];

/** Of a meeting on a platform of the customer's. */
export function MeetingLink({ form }: { form: DetailsForm }) {
  const app = useField(form, (fields) => fields.skypeBookingVideoApp);
  const isMissing = useIsMissing(form, 'skypeBookingVideoApp');
  // A refusal comes before the list opens, so nobody picks something that can't be stored. Closing
  // the list without a choice keeps the old platform, and a new choice leaves the text in
  // `videoUrl` as it is.
  const choose = () => {
    if (form.refuses('VIDEO_APPLICATION')) return;
    const choices = providers.map((id) => ({ id, name: get(id.toUpperCase()) }));
    chooseOne(choices, undefined, (chosen) => {
      if (chosen) form.set({ skypeBookingVideoApp: chosen.id });
    });
  };
  return (
    <>
      <Wide>
        <Row
          isRequired
          title={get('VIDEO_APPLICATION').trim()}
          value={app ? get(app.toUpperCase()) : undefined}
          note={app || isMissing ? undefined : get('SELECT_VIDEO_APPLICATION')}
          isMissing={isMissing}
          onPress={choose}
        />
      </Wide>
      {app === clinic24 ? (
        <Text style={{ color: theme.colors.darkGray }}>{get('CLINIC_24_URL_INSTRUCTIONS')}</Text>
      ) : (
        <TypedField
          isRequired
          form={form}
          field="videoUrl"
          title={get('VIDEO_URL')}
          lockedAs="VIDEO_URL"
          placeholderText={app ? examples[app] : get('ENTER_VIDEO_LINK')}
          keyboardType="url"
          autoCapitalize="none"
          autoCorrect={false}
        />
      )}
    </>
  );
}
