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
import { entranceInstructions } from '@/core/entranceInstructions';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { EntryField } from './Field';
import type { OrderFields, OrderForm } from './order';

type Props = { form: OrderForm };

type PlaceProps = Props & {
  /** Shows a separate field for the city. */
  hasCity: boolean;
  showCurrentLocation?: boolean;
  areInstructionsNeeded?: boolean;
};

const SWEDEN = 1;

/** The address, and how to find the room. */
export function PlaceFields({
  form,
  hasCity,
  showCurrentLocation,
  areInstructionsNeeded,
}: PlaceProps) {
  const tenant = useStore(({ user }) => user.tenant?.id);
  const [initial] = useState(form.get);
  const isMissing = useIsMissing(form, 'address');

  const cityField = useCityField();
  const impliedCity = useImpliedCity(initial);

  const setLocation = (location: LocationRecord) => {
    const { address } = location;
    const before = form.get();
    const city = hasCity ? cityField(location, before.city) : impliedCity(location, before.address);
    // `AddressField` also reports the position and city of the initial address. Ignore that, unless
    // it adds a required city.
    const isUntouched = address === initial.address && address === before.address;
    if (isUntouched && (!hasCity || city === before.city)) return;
    if (!form.warnIfLocked('ADDRESS'))
      form.set({ address, city, instructions: instructionsFor(address, before) });
  };

  return (
    <>
      <AddressField
        isRequired
        title={get('ADDRESS')}
        isMissing={isMissing}
        address={initial.address}
        showCurrentLocation={showCurrentLocation && !initial.address}
        placesFilter={Number(tenant) === SWEDEN ? inSweden : inDenmark}
        callbackLocation={setLocation}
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

/**
 * The value of instructions that were cleared because the address isn't the customer's own.
 * Compared by identity, to tell it from an empty field.
 */
const clearedInstructions: OrderFields['instructions'] = [];

/**
 * The prefilled instructions lead into the customer's own building, so they only apply to that
 * address. Typed instructions are kept.
 */
const instructionsFor = (address: string, { instructions, proposed }: OrderFields) => {
  const prefilled = proposed.instructions;
  const isTyped = instructions !== prefilled && instructions !== clearedInstructions;
  if (!prefilled || isTyped) return instructions;
  const customer = AppStore.getState().user.userDetails?.customer_data;
  return entranceInstructions(customer, address) ? prefilled : clearedInstructions;
};

const inSweden = { type: 'address', country: 'SE' } as const;
const inDenmark = { type: 'address', country: 'DK' } as const;

const { googleMeet, msTeams, skype, visibaCare, zoom, clinic24, vtmode, other } = VideoProvider;

const providers = [googleMeet, msTeams, skype, visibaCare, zoom, clinic24, vtmode, other];

/** Example links, shown as placeholders. */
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

/** The link to a meeting on the customer's own video platform. */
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

/** Files to be sent with the message. */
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

/**
 * The recipient of the booking's confirmation: an e-mail address, a fax number or a mobile number.
 */
export function RecipientField({ form, isRequired = true }: Props & { isRequired?: boolean }) {
  const type = useField(form, (fields) => fields.selectedNotificationType);
  if (!type) return null;
  if (type === 'email')
    return <EntryField isRequired={isRequired} form={form} field="emails" title={get('EMAIL')} />;
  return (
    <TypedField
      isRequired={isRequired}
      key={type}
      form={form}
      field={type}
      title={type === 'fax' ? get('FAX') : 'Sms'}
      keyboardType={type === 'fax' ? 'numbers-and-punctuation' : 'phone-pad'}
    />
  );
}
