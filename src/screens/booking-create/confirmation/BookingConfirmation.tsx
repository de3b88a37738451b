import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  FileList,
  FormPage,
  FieldGroup,
  Icon,
  LightBoxModal,
  PressArea,
  RadioMark,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
  FormTextField,
  useField,
  useFileViewer,
} from '@/components';
import type { BookingTypeCode } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { knownPrices } from '@/screens/translation/quote';
import { bookings } from '@/store/bookings';
import { readContract, type ReadContract } from '@/store/bookings/contract';
import type { NotificationType } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { needsAddress } from '../parts/bookingTypes';
import { knownLevels } from '../parts/levels';
import { MeetingLink } from '../parts/MeetingLink';
import { MessageField, NewFiles, RecipientField } from '../parts/DetailFields';
import { PlaceFields } from '../parts/PlaceFields';
import { EntryField } from '../parts/EntryField';
import { OrderSpinner } from '../parts/OrderSpinner';
import type { OrderForm } from '../parts/order';
import { faxOf, usePlaceOrder, type ConfirmationProps } from './placeOrder';
import { Questions } from './Questions';
import { PriceEstimate, Summary } from './Summary';

/** The last step of an order: alternatives, references, message and recipients. */
export function BookingConfirmation(props: ConfirmationProps) {
  const { booking, validationResponse, advanceBooking } = props;
  const { form, questions, status, submit } = usePlaceOrder(props);
  const contract = readContract(validationResponse.booking_field);
  const { getEmailsConfirmation } = useActions(bookings);
  const { getTranslatorLevels } = useActions(translators);
  const start = useEffectEvent(() => {
    getEmailsConfirmation();
    const { translator_levels: ids = [] } = booking;
    // A question on this screen contains the names of the levels: load them if they are missing.
    if (knownLevels(ids.map(Number)).length < ids.length) getTranslatorLevels();
  });
  useEffect(() => start(), []);

  return (
    <SceneFrame isSending={status === 'sending'}>
      <FormPage
        form={form}
        onSubmit={submit}
        renderButtons={(button) => (
          <StrongButton
            noMargin
            title={advanceBooking?.isAdd ? 'Add' : get('CREATE_NEW_BOOKING')}
            disabled={status !== 'idle'}
            {...button}
          />
        )}
      >
        <Summary {...props} />
        <Questions {...props} form={form} questions={questions} />
        <Meeting form={form} type={booking.type} contract={contract} />
        <ContractFields form={form} contract={contract} />
        {booking.type !== 'text_translation' && (
          <FieldGroup form={form}>
            {!booking.message && <MessageField form={form} />}
            {booking.type !== 'convey' && (
              <>
                <NewFiles form={form} />
                <CopiedFiles form={form} />
              </>
            )}
          </FieldGroup>
        )}
        {/*
         * Only show a price that the quotation screen has loaded, or that the agency will set. An
         * estimate requested here could include an express fee that the customer hasn't agreed to.
         */}
        {booking.type === 'text_translation' &&
          !!(booking.is_asking_price || knownPrices(booking)) && (
            <FieldGroup form={form}>
              <PriceEstimate booking={booking} />
            </FieldGroup>
          )}
        <Channels form={form} />
      </FormPage>
      <OrderSpinner />
    </SceneFrame>
  );
}

/** The files of the copied booking. Removing a file here doesn't delete it from that booking. */
function CopiedFiles({ form }: { form: OrderForm }) {
  const files = useField(form, (fields) => fields.messageAttachments);
  const { isOpening, open } = useFileViewer();
  if (!files.length) return null;
  return (
    <>
      <FileList
        files={files}
        onOpen={open}
        onRemove={(file) =>
          form.set({ messageAttachments: files.filter(({ id }) => id !== file.id) })
        }
      />
      <Spinner visible={isOpening} />
    </>
  );
}

/** The short confirmation for messages: only recipients and references. */
export function ConveyingServiceConfirmation(props: ConfirmationProps) {
  const hasFax = useStore(({ user }) => faxOf(user.userDetails)?.enabled === true);
  const { form, status, submit } = usePlaceOrder(props, hasFax ? 'fax' : 'email');
  const { status: outcome, message, booking_field } = props.validationResponse;
  return (
    <LightBoxModal>
      <SceneFrame title="BOOKING_CONFIRMATION" isSending={status === 'sending'}>
        <FormPage
          form={form}
          onSubmit={submit}
          renderButtons={(button) => (
            <StrongButton noMargin title={get('BOOK')} disabled={status !== 'idle'} {...button} />
          )}
        >
          {outcome === 'warning' && !!message && (
            <Text role="alert" style={styles.warning}>
              {message}
            </Text>
          )}
          <Channels form={form} hasSms={false} />
          <ContractFields
            form={form}
            contract={readContract(booking_field)}
            hints={{
              booker_name: get('BOOKER_NAME_PLACEHOLDER'),
              reference: booking_field?.reference_placeholder || get('REFERENCE_PLACEHOLDER'),
              staff_name: get('STAFF_NAME_PLACEHOLDER'),
            }}
          />
        </FormPage>
        <OrderSpinner />
      </SceneFrame>
    </LightBoxModal>
  );
}

const videos: Partial<Record<BookingTypeCode, string>> = {
  video: 'JITSI',
  video_skype: 'OTHER_VIDEO_PLATFORMS',
  video_physical: 'VIDEO_PHYSICAL',
};

type MeetingProps = { form: OrderForm; type: BookingTypeCode; contract: ReadContract };

/**
 * The fields for the place of the booking: an address, a video meeting or both, depending on its
 * type.
 */
const Meeting = ({ form, type, contract }: MeetingProps) => {
  const video = videos[type];
  const proposed = useField(form, (fields) => fields.proposed.address);
  return (
    <>
      {!!video && (
        <FieldGroup form={form} fields={['skypeBookingVideoApp', 'videoUrl']}>
          <View style={styles.video}>
            <Icon name="checkmark-circle" size={26} color={theme.colors.primary} />
            <View style={styles.words}>
              <Text tag="h3" style={styles.title}>
                {get(video)}
              </Text>
              <Text style={styles.text}>{get(`${video}_DESCRIPTION_CONFIRMATION`)}</Text>
            </View>
          </View>
          {type === 'video_skype' && <MeetingLink form={form} />}
        </FieldGroup>
      )}
      {needsAddress(type) && (
        <FieldGroup form={form} fields={['address', 'instructions']}>
          <PlaceFields
            // Remount the fields when the prefilled address changes: `AddressField` only reads its
            // initial value.
            key={proposed}
            form={form}
            hasCityField={type === 'physical'}
            showCurrentLocation={type === 'physical'}
            hasRequiredInstructions={contract.needs('instructions')}
          />
        </FieldGroup>
      )}
    </>
  );
};

type ContractProps = Omit<MeetingProps, 'type'> & {
  /** The placeholder texts of these fields. */
  hints?: Record<'reference' | 'booker_name' | 'staff_name', string>;
};

/** The fields for references and other details that the customer's contract asks for. */
const ContractFields = ({
  form,
  contract: { has, needs, label, placeholder },
  hints = {
    reference: get('ENTER_REFERENCE'),
    booker_name: get('ENTER_BOOKER_NAME'),
    staff_name: get('ENTER_STAFF_NAME'),
  },
}: ContractProps) => {
  const asked = [
    'booker_name',
    'reference',
    'staff_name',
    'lma',
    'additional_field',
    'client_phone',
  ] as const;
  if (!asked.some(has)) return null;
  return (
    <FieldGroup
      form={form}
      fields={['bookerName', 'reference', 'staffName', 'lma', 'additionalField']}
    >
      {has('reference') && (
        <EntryField
          form={form}
          field="reference"
          title={get('REFERENCE')}
          placeholder={hints.reference}
          isRequired={needs('reference')}
        />
      )}
      {has('additional_field') && (
        <FormTextField
          form={form}
          field="additionalField"
          title={label}
          placeholderText={placeholder}
          isRequired={needs('additional_field')}
        />
      )}
      {has('lma') && (
        <FormTextField
          form={form}
          field="lma"
          title="LMA"
          placeholderText={get('LMA_PLACEHOLDER')}
          isRequired={needs('lma')}
        />
      )}
      {has('booker_name') && (
        <EntryField
          form={form}
          field="bookerName"
          title={get('BOOKER_NAME')}
          placeholder={hints.booker_name}
          isRequired={needs('booker_name')}
        />
      )}
      {has('staff_name') && (
        <EntryField
          form={form}
          field="staffName"
          title={get('STAFF_NAME')}
          placeholder={hints.staff_name}
          isRequired={needs('staff_name')}
        />
      )}
      {has('client_phone') && (
        <FormTextField
          form={form}
          field="client_phone"
          title={get('CLIENT_PHONE')}
          placeholderText={get('CLIENT_PHONE_PLACE_HOLEDER')}
          keyboardType="phone-pad"
        />
      )}
    </FieldGroup>
  );
};

/** Selects where the confirmation is sent. */
function Channels({ form, hasSms = true }: { form: OrderForm; hasSms?: boolean }) {
  const user = useStore((state) => state.user.userDetails);
  const chosen = useField(form, (fields) => fields.selectedNotificationType);
  // Keep offering the type of a copied booking, even if it isn't available any more. Otherwise, no
  // option would be selected.
  const [first] = useState(() => form.get().selectedNotificationType);
  const all: { type: NotificationType['type']; title: string; isOffered: boolean }[] = [
    { type: 'email', title: get('EMAIL'), isOffered: true },
    { type: 'fax', title: get('FAX'), isOffered: faxOf(user)?.enabled === true },
    {
      type: 'sms',
      title: 'Sms',
      isOffered: hasSms && user?.customer_data?.allow_sms_confirmation === true,
    },
  ];
  const channels = all.filter(({ type, isOffered }) => isOffered || type === first);
  return (
    <FieldGroup form={form} fields={['emails', 'fax', 'sms']} title={get('CONFIRMATION')}>
      {channels.length > 1 && (
        <View role="radiogroup" aria-label={get('CONFIRMATION')} style={styles.channels}>
          {channels.map(({ type, title }) => (
            <PressArea
              key={type}
              role="radio"
              aria-checked={type === chosen}
              accessibilityLabel={title}
              onPress={() => form.set({ selectedNotificationType: type })}
              style={styles.way}
            >
              <RadioMark isSelected={type === chosen} />
              <Text tag="h3" style={styles.wayTitle}>
                {title}
              </Text>
            </PressArea>
          ))}
        </View>
      )}
      <RecipientField form={form} />
    </FieldGroup>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  warning: {
    margin: 20,
    marginBottom: 0,
    padding: 12,
    borderRadius: 10,
    color: theme.colors.dusky,
    backgroundColor: theme.colors.lightGrey,
  },
  video: {
    flexDirection: 'row',
    gap: 10,
    padding: 12,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  words: { flex: 1, gap: 4 },
  title: { color: colors.dusky, fontFamily: fonts.bold },
  text: { color: colors.darkGray },
  channels: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 28 },
  way: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 8 },
  wayTitle: { color: theme.colors.dusky },
});
