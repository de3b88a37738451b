/*
 * Shows a form that adds or edits a period and hands the result to its caller; it sends no request
 * itself. The saved item becomes a complete `Period`, the initial value of a draft, and the fields
 * write their changes back to that draft. `submit` checks the times before it calls `onFinished`,
 * which has to save the period and close the form. While the caller's request runs, the loading
 * flags in the store block the buttons for saving and deleting and show the spinner.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  AddressField,
  BarButton,
  Button,
  chooseSome,
  centeredContent,
  createForm,
  FormScrollView,
  DashboardContainer,
  Header,
  LightBoxModal,
  List,
  MomentRow,
  QuietButton,
  Row,
  Spinner,
  StrongButton,
  TextField,
  useBackKey,
  useDraft,
  useField,
  type Option,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useStore } from '@/store/kit/useStore';
import { toTypeOptions, typeOptions } from './periodTypes';

/** `from` and `to` are "YYYY-MM-DD HH:mm:ss". */
export type Period = {
  address: string;
  from: string;
  to: string;
  description: string;
  /**
   * Holds options and not bare ids, because the form lists their names.
   */
  selectedBookingTypes: Option<string>[];
};

/**
 * What is known of a stored period. `toPeriod` fills in whatever is absent, and the types come as
 * objects with a `booking_type`.
 */
type SavedPeriod = Partial<Pick<Period, 'address' | 'from' | 'to' | 'description'>> & {
  bookingTypes?: { booking_type: string }[];
};

type Props = {
  /**
   * Identifies the record that the form edits: the unsent input of each record is kept separately.
   */
  subject: string;
  title?: string;
  instruction?: string;
  /** The period to edit. Without it, the form adds a new one. */
  item?: SavedPeriod;
  /** Saves the period, and then closes the form. */
  onFinished: (period: Period, formId: string) => void;
  /**
   * Called by the Delete button, which appears only together with `item`. Without this callback,
   * the button just closes the form.
   */
  onDelete?: () => void;
};

/**
 * Only an absent list means all types: `undefined` gives `['all']`, whereas an empty list stays
 * empty.
 */
const typeIdsOf = (item?: SavedPeriod) =>
  item?.bookingTypes?.map(({ booking_type }) => booking_type) ?? ['all'];

const toPeriod = (item?: SavedPeriod): Period => {
  // A new period starts and ends at the current time. An existing one that lacks a time gets an
  // empty text instead, so the gap counts as missing and isn't silently filled with today's date.
  const defaultTime = item ? '' : dayjs().format('YYYY-MM-DD HH:mm:ss');
  return {
    address: item?.address ?? '',
    from: item?.from ?? defaultTime,
    to: item?.to ?? defaultTime,
    description: item?.description ?? '',
    selectedBookingTypes: toTypeOptions(typeIdsOf(item)),
  };
};

/** The form for an unavailable time or a temporary location. */
export function AddressSelector({
  subject,
  title,
  instruction,
  item,
  onFinished,
  onDelete,
}: Props) {
  const { form } = useDraft(subject, () => createForm(toPeriod(item)));
  const period = useField(form, (fields) => fields);
  // Missing times are marked only after the first attempt to save, not while the user is still
  // filling in the form.
  const [wasTried, setWasTried] = useState(false);
  // The form serves both kinds of record, so a running request of either one blocks it.
  const isSaving = useStore(
    ({ unavailableTime, tempLocation }) => unavailableTime.loading || tempLocation.loading,
  );
  // Decides in which country the address field searches: "SE" for tenant 1, "DK" for the others.
  const isInSweden = useStore(({ user }) => user.tenant.id === 1);
  // During a save the back key doesn't pop the form, which leaves the closing to `onFinished`.
  useBackKey(() => void (!isSaving && Router.pop()));
  const { set: change } = form;
  const { address, from, to, description, selectedBookingTypes } = period;
  // Only the two times are required here; the address and the description may stay empty.
  const isComplete = !!from && !!to;

  // An incomplete form marks its empty times and stops. A start after the end, such as 10:01:00
  // with an end at 10:00:00, leads to a message and leaves the form open; equal times pass, since
  // `isAfter` is strict.
  const submit = () => {
    if (!isComplete) return setWasTried(true);
    CrashReporter.logScreenWithAction('Submit Address and Date selector');
    if (dayjs(from).isAfter(to)) showAlert(get('APP_NAME'), get('INVALID_DATE'));
    else onFinished(period, form.id);
  };
  // Closes the form right after `onDelete` returns, so a confirmation or request started there
  // goes on without the form.
  const remove = () => {
    onDelete?.();
    Router.pop();
  };

  // The seconds are cut off for display only: "2030-01-05 10:00:07" is shown as "2030-01-05
  // 10:00", and the draft keeps the 07. Only when the user picks a moment does ":00" replace them.
  const renderMoment = (field: 'from' | 'to', label: TextKey) => (
    <MomentRow
      mode="datetime"
      title={get(label)}
      value={period[field].slice(0, 16)}
      moment={dayjs(period[field])}
      isRequired
      isMissing={wasTried && !period[field]}
      onChange={(moment) => change({ [field]: `${moment}:00` })}
    />
  );

  // Save isn't disabled when a time is missing, because pressing it is what makes `submit` mark
  // the empty field.
  return (
    <LightBoxModal>
      <DashboardContainer hideUrgentInfoBox hideChatBar>
        <Header title={title} rightBarButtonComponent={CloseButton} />
        <FormScrollView contentContainerStyle={styles.column}>
          <List headerTitle={instruction}>
            <Row
              title={get('BOOKING_TYPES')}
              value={selectedBookingTypes.map(({ name }) => name).join(', ')}
              isRequired
              onPress={() =>
                chooseSome(
                  typeOptions(typeIdsOf(item)),
                  selectedBookingTypes,
                  (chosen) => change({ selectedBookingTypes: chosen }),
                  { exclusiveId: 'all' },
                )
              }
            />
            {renderMoment('from', 'FROM')}
            {renderMoment('to', 'TO')}
          </List>
          <View style={styles.fields}>
            <TextField
              multiline
              title={get('DESCRIPTION')}
              placeholderText={get('WRITE_DESCRIPTION')}
              value={description}
              onChangeText={(text) => change({ description: text })}
            />
            <AddressField
              title={get('ADDRESS')}
              address={address}
              placesFilter={{ type: 'address', country: isInSweden ? 'SE' : 'DK' }}
              callbackLocation={(location) => change({ address: location.address })}
            />
          </View>
          <View style={styles.buttons}>
            <StrongButton
              noMargin
              title={get('SAVE')}
              disabled={isSaving}
              isReady={isComplete}
              onPress={submit}
            />
            {item && (
              <Button
                round
                noMargin
                size="large"
                color="danger"
                textColor="light"
                title={get('DELETE')}
                disabled={!isComplete || isSaving}
                onPress={remove}
              />
            )}
            <QuietButton noMargin title={get('CANCEL')} onPress={Router.pop} />
          </View>
        </FormScrollView>
        <Spinner visible={isSaving} />
      </DashboardContainer>
    </LightBoxModal>
  );
}

/**
 * Defined outside the form so that it stays the same component at each render, and React has no
 * reason to mount it anew.
 */
const CloseButton = () => <BarButton icon="md-close" label="CLOSE" onPress={Router.pop} />;

const styles = StyleSheet.create({
  column: { ...centeredContent, paddingBottom: 24 },
  fields: { paddingVertical: 16, paddingHorizontal: 20, gap: 14 },
  buttons: { gap: 10, paddingHorizontal: 16 },
});
