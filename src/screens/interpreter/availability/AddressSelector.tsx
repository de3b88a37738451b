import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  AddressField,
  BarButton,
  Button,
  chooseSome,
  centeredContent,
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
  type Option,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useStore } from '@/store/kit/useStore';

/** A period as it is entered; its ends are "YYYY-MM-DD HH:mm:ss". */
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
  /** Shown as it is, like the instruction. */
  title?: string;
  instruction?: string;
  /** The period that is to be changed. */
  item?: PeriodItem;
  /** Decides what becomes of the period, and closes the form when that has succeeded. */
  onFinished: (period: Period) => void;
  onDelete?: () => void;
};

const periodOf = (item?: PeriodItem): Period => {
  const { address, from, to, description, bookingTypes } = item ?? {};
  // One that is open to an end stays so until that is picked.
  const now = item ? '' : dayjs().format('YYYY-MM-DD HH:mm:ss');
  const held = bookingTypes?.map(({ booking_type }) => booking_type) ?? ['all'];
  return {
    address: address ?? '',
    from: from ?? now,
    to: to ?? now,
    description: description ?? '',
    selectedBookingTypes: periodTypesOf(held),
  };
};

/** The one form for a period of an interpreter's: when, for which booking types, and where. */
export function AddressSelector({ title, instruction, item, onFinished, onDelete }: Props) {
  const [period, setPeriod] = useState(() => periodOf(item));
  const [wasTried, setTried] = useState(false);
  const isSaving = useStore(
    ({ unavailableTime, tempLocation }) => unavailableTime.loading || tempLocation.loading,
  );
  const isInSweden = useStore(({ user }) => user.tenant.id === 1);
  useBackKey(() => void (!isSaving && Router.pop()));
  const change = (changes: Partial<Period>) => setPeriod((held) => ({ ...held, ...changes }));
  const { address, from, to, description, selectedBookingTypes } = period;
  const [held] = useState(() => selectedBookingTypes.map(({ id }) => id));
  const isComplete = !!from && !!to;

  const submit = () => {
    if (!isComplete) return setTried(true);
    CrashReporter.logScreenWithAction('Submit Address and Date selector');
    if (dayjs(from).isAfter(to)) showAlert(get('APP_NAME'), get('INVALID_DATE'));
    else onFinished(period);
  };
  const remove = () => {
    onDelete?.();
    Router.pop();
  };

  /** The row for one end of the period. One that isn't changed keeps its seconds. */
  const end = (field: 'from' | 'to', label: TextKey) => (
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
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.column}>
          <List headerTitle={instruction}>
            <Row
              title={get('BOOKING_TYPES')}
              value={selectedBookingTypes.map(({ name }) => name).join(', ')}
              isRequired
              onPress={() =>
                chooseSome(choicesBeside(held), selectedBookingTypes, (chosen) =>
                  change({ selectedBookingTypes: chosen }),
                )
              }
            />
            {end('from', 'FROM')}
            {end('to', 'TO')}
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
        </ScrollView>
        <Spinner visible={isSaving} />
      </DashboardContainer>
    </LightBoxModal>
  );
}

const CloseButton = () => <BarButton icon="md-close" label="CLOSE" onPress={Router.pop} />;

/** The booking types that a period can be narrowed to. */
const periodTypes = (): Option<string>[] => [
  { id: 'all', name: get('B_TYPE_ALL') },
  { id: 'phone', name: get('B_TYPE_PHONE') },
  { id: 'physical', name: get('B_TYPE_PHYSICAL') },
  { id: 'video', name: get('B_TYPE_VIDEO') },
  { id: 'video_physical', name: get('B_TYPE_VIDEO_PHYSICAL') },
  { id: 'convey', name: get('B_TYPE_CONVEY') },
];

/** One that a period has and that is no choice otherwise stands for itself. */
const choicesBeside = (held: string[]): Option<string>[] => {
  const types = periodTypes();
  const others = held.filter((id) => types.every((type) => type.id !== id));
  return [...types, ...others.map((id) => ({ id, name: id }))];
};

/** In their own order: in another they would pass for changed. */
export const periodTypesOf = (ids: string[]) => {
  const types = choicesBeside(ids);
  return ids.map((id) => types.find((type) => type.id === id)!);
};

export const typesToSend = (chosen: Option<string>[]): string[] =>
  chosen.length ? chosen.map(({ id }) => id) : ['all'];

const styles = StyleSheet.create({
  column: { ...centeredContent, paddingBottom: 24 },
  fields: { paddingVertical: 16, paddingHorizontal: 20, gap: 14 },
  buttons: { gap: 10, paddingHorizontal: 16 },
});
