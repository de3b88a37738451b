import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  AddressField,
  BarButton,
  bookingTypeFilterOptions,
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

/** A period as entered in the form. `from` and `to` are "YYYY-MM-DD HH:mm:ss". */
export type Period = {
  address: string;
  from: string;
  to: string;
  description: string;
  selectedBookingTypes: Option<string>[];
};

type PeriodItem = Partial<Pick<Period, 'address' | 'from' | 'to' | 'description'>> & {
  bookingTypes?: { booking_type: string }[];
};

type Props = {
  /** Identifies the draft of the form in `useDraft`. */
  subject: string;
  /** Plain texts, not translation keys. */
  title?: string;
  instruction?: string;
  /** The period to edit. Without it, the form adds a new one. */
  item?: PeriodItem;
  /** Saves the period, and closes the form after that has succeeded. */
  onFinished: (period: Period, formId: string) => void;
  onDelete?: () => void;
};

const periodOf = (item?: PeriodItem): Period => {
  const { address, from, to, description, bookingTypes } = item ?? {};
  // New periods start now. A saved one without a start or an end keeps it empty until the user
  // picks one.
  const now = item ? '' : dayjs().format('YYYY-MM-DD HH:mm:ss');
  const savedTypes = bookingTypes?.map(({ booking_type }) => booking_type) ?? ['all'];
  return {
    address: address ?? '',
    from: from ?? now,
    to: to ?? now,
    description: description ?? '',
    selectedBookingTypes: periodTypesOf(savedTypes),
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
  const { form } = useDraft(subject, () => createForm(periodOf(item)));
  const period = useField(form, (fields) => fields);
  const [wasTried, setWasTried] = useState(false);
  const isSaving = useStore(
    ({ unavailableTime, tempLocation }) => unavailableTime.loading || tempLocation.loading,
  );
  const isInSweden = useStore(({ user }) => user.tenant.id === 1);
  useBackKey(() => void (!isSaving && Router.pop()));
  const { set: change } = form;
  const { address, from, to, description, selectedBookingTypes } = period;
  const [savedTypes] = useState(() => periodOf(item).selectedBookingTypes.map(({ id }) => id));
  const isComplete = !!from && !!to;

  const submit = () => {
    if (!isComplete) return setWasTried(true);
    CrashReporter.logScreenWithAction('Submit Address and Date selector');
    if (dayjs(from).isAfter(to)) showAlert(get('APP_NAME'), get('INVALID_DATE'));
    else onFinished(period, form.id);
  };
  const remove = () => {
    onDelete?.();
    Router.pop();
  };

  /**
   * The row for the start or the end. The saved value keeps its seconds unless the user changes it.
   */
  const renderEnd = (field: 'from' | 'to', label: TextKey) => (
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
                  typesIncluding(savedTypes),
                  selectedBookingTypes,
                  (chosen) => change({ selectedBookingTypes: chosen }),
                  { exclusiveId: 'all' },
                )
              }
            />
            {renderEnd('from', 'FROM')}
            {renderEnd('to', 'TO')}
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

const CloseButton = () => <BarButton icon="md-close" label="CLOSE" onPress={Router.pop} />;

/**
 * The booking types that the user can choose for a period. A saved period can have another one:
 * offer it with its id as the label.
 */
const typesIncluding = (savedTypes: string[]): Option<string>[] => {
  const types = bookingTypeFilterOptions(get).filter(({ id }) => id !== 'video_skype');
  const others = savedTypes.filter((id) => types.every((type) => type.id !== id));
  return [...types, ...others.map((id) => ({ id, name: id }))];
};

/** Keep the order of `ids`: a different order would count as a change. */
export const periodTypesOf = (ids: string[]) => {
  const types = typesIncluding(ids);
  return ids.map((id) => types.find((type) => type.id === id)!);
};

export const typesToSend = (chosen: Option<string>[]): string[] =>
  chosen.length ? chosen.map(({ id }) => id) : ['all'];

const styles = StyleSheet.create({
  column: { ...centeredContent, paddingBottom: 24 },
  fields: { paddingVertical: 16, paddingHorizontal: 20, gap: 14 },
  buttons: { gap: 10, paddingHorizontal: 16 },
});
