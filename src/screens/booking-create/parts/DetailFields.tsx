import { useState } from 'react';
import {
  AddressField,
  chooseOne,
  FileField,
  Row,
  Text,
  TypedField,
  useCityField,
  useImpliedCity,
  useField,
  useIsMissing,
  FullWidth,
  type LocationRecord,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { VideoProvider } from '@/core/constants';
import { entranceInstructions } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { EntryField } from './Field';
import type { OrderFields, OrderForm } from './order';

type Props = { form: OrderForm };

type PlaceProps = Props & {
  /** The city stands in a field of its own. */
  hasCity: boolean;
  showCurrentLocation?: boolean;
  areInstructionsNeeded?: boolean;
};

const SWEDEN = 1;

/** Where to meet, and how to find it. */
export function PlaceFields({
  form,
  hasCity,
  showCurrentLocation,
  areInstructionsNeeded,
}: PlaceProps) {
  const tenant = useStore(({ user }) => user.tenant?.id);
  const [known] = useState(form.get);
  const isMissing = useIsMissing(form, 'address');

  const cityField = useCityField();
  const impliedCity = useImpliedCity(known);

  const take = (location: LocationRecord) => {
    const { address } = location;
    const before = form.get();
    const city = hasCity ? cityField(location, before.city) : impliedCity(location, before.address);
    // The field looks up what it starts with, too. That only adds a city which is asked for.
    const isUntouched = address === known.address && address === before.address;
    if (isUntouched && (!hasCity || city === before.city)) return;
    if (!form.warnIfLocked('ADDRESS'))
      form.set({ address, city, instructions: wayTo(address, before) });
  };

  return (
    <>
      <AddressField
        isRequired
        title={get('ADDRESS')}
        isMissing={isMissing}
        address={known.address}
        showCurrentLocation={showCurrentLocation && !known.address}
        placesFilter={Number(tenant) === SWEDEN ? inSweden : inDenmark}
        callbackLocation={take}
        disabled={form.isLocked()}
        callbackwarning={() => form.warnIfLocked('ADDRESS')}
      />
      {hasCity && (
        <TypedField isRequired form={form} field="city" title={get('CITY')} lockedAs="CITY" />
      )}
      <EntryField
        form={form}
        field="instructions"
        title={get('ADDRESS_DETAILS')}
        placeholder={get('ADDRESS_DETAILS_PLACEHOLDER')}
        isRequired={areInstructionsNeeded}
      />
    </>
  );
}

/** Nothing, where the customer's own way in doesn't lead. */
const elsewhere: OrderFields['instructions'] = [];

/** How to find an address: as somebody has entered it, or else as it was proposed. */
const wayTo = (address: string, { instructions, proposed }: OrderFields) => {
  const own = proposed.instructions;
  if (!own || (instructions !== own && instructions !== elsewhere)) return instructions;
  const customer = AppStore.getState().user.userDetails?.customer_data;
  return entranceInstructions(customer, address) ? own : elsewhere;
};

const inSweden = { type: 'address', country: 'SE' } as const;
const inDenmark = { type: 'address', country: 'DK' } as const;

const { googleMeet, msTeams, skype, visibaCare, zoom, clinic24, vtmode, other } = VideoProvider;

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

export const missingLink = ({ skypeBookingVideoApp: app, videoUrl }: OrderFields): string[] => [
  ...(app ? [] : ['skypeBookingVideoApp']),
  ...(app === clinic24 || videoUrl.trim() ? [] : ['videoUrl']),
];

/** Of a meeting on a platform of the customer's. */
export function MeetingLink({ form }: Props) {
  const app = useField(form, (fields) => fields.skypeBookingVideoApp);
  const isMissing = useIsMissing(form, 'skypeBookingVideoApp');
  const choose = () => {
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
          onPress={choose}
        />
      </FullWidth>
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

/** What the interpreter should know. */
export const MessageField = ({ form, isRequired }: Props & { isRequired?: boolean }) => (
  <TypedField
    multiline
    isRequired={isRequired}
    form={form}
    field="message"
    title={get('MESSAGE_FOR_INTERPRETER')}
    placeholderText={get('WRITE_MSG_INTERPRETER')}
    lockedAs="MESSAGE_FOR_INTERPRETER"
  />
);

/** Files that go with the message. */
export function NewFiles({ form }: Props) {
  const files = useField(form, (fields) => fields.newFiles);
  return (
    <FileField
      enableResizeImage
      files={files}
      hint={get('CLICK_ICON_TO_UPLOAD_DOCUMENT')}
      fileName={get('ATTACHMENT')}
      onChange={(change) => form.set({ newFiles: change(form.get().newFiles) })}
    />
  );
}

/** Where the booking's messages go, by the way that was chosen. */
export function RecipientField({ form, isRequired = true }: Props & { isRequired?: boolean }) {
  const way = useField(form, (fields) => fields.selectedNotificationType);
  if (!way) return null;
  if (way === 'email')
    return <EntryField isRequired={isRequired} form={form} field="emails" title={get('EMAIL')} />;
  return (
    <TypedField
      isRequired={isRequired}
      key={way}
      form={form}
      field={way}
      title={way === 'fax' ? get('FAX') : 'Sms'}
      keyboardType={way === 'fax' ? 'numbers-and-punctuation' : 'phone-pad'}
    />
  );
}
