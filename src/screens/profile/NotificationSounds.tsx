import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  Icon,
  LoadFailure,
  PressArea,
  SceneFrame,
  SectionHeader,
  Spinner,
  Text,
  useLoadFailure,
  ResetOnLeave,
} from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { playSound } from '@/platform/sound';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';

type NotificationSound = {
  /** Its own name, the same in every language. */
  title: string;
  file: string;
  ext: 'wav' | 'mp3';
  source: number;
};

const sound = (
  title: string,
  ext: NotificationSound['ext'],
  source: number,
  file = title.toLowerCase(),
): NotificationSound => ({ title, file, ext, source });

export const sounds = [
  sound('Space', 'wav', require('../../../assets/sounds/space.wav')),
  sound('Dawn', 'wav', require('../../../assets/sounds/dawn.wav')),
  sound('Cyber', 'wav', require('../../../assets/sounds/cyber.wav')),
  sound('Pling', 'wav', require('../../../assets/sounds/pling.wav')),
  sound('Drum', 'wav', require('../../../assets/sounds/drum.wav')),
  sound('Joy', 'wav', require('../../../assets/sounds/joy.wav')),
  sound('Synth', 'wav', require('../../../assets/sounds/synth.wav')),
  sound('Relax', 'wav', require('../../../assets/sounds/relax.wav')),
  sound('Sparks', 'wav', require('../../../assets/sounds/sparks.wav')),
  sound('Coconut', 'wav', require('../../../assets/sounds/coconut.wav')),
  sound('Guitar', 'wav', require('../../../assets/sounds/guitar.wav')),
  sound('Loop', 'mp3', require('../../../assets/sounds/loop.mp3')),
  sound('Chime', 'mp3', require('../../../assets/sounds/chime.mp3')),
  sound('Starfall', 'mp3', require('../../../assets/sounds/starfall.mp3')),
  sound('Flower', 'mp3', require('../../../assets/sounds/flower.mp3')),
  sound('Fairy', 'wav', require('../../../assets/sounds/fairy.wav')),
  sound('Tinkle', 'wav', require('../../../assets/sounds/tinkle.wav')),
];

const filesOf = ({ file, ext }: NotificationSound) => ({
  ios_sound_file: `${file}.${ext}`,
  android_sound_file: file,
});

/** The two pushes that offer bookings. The first sound is what is heard as long as nobody chose. */
const pushes = {
  emergency_potential_booking: {
    heading: 'EMERGENCY_BOOKING_PUSH',
    usual: sound(
      'Default',
      'mp3',
      require('../../../assets/sounds/emergency_booking.mp3'),
      'emergency_booking',
    ),
  },
  potential_booking: {
    heading: 'NORMAL_BOOKING_PUSH',
    usual: sound(
      'Default',
      'mp3',
      require('../../../assets/sounds/normal_booking.mp3'),
      'normal_booking',
    ),
  },
};
type PushName = keyof typeof pushes;
const pushNames = Object.keys(pushes) as PushName[];

/** By which sounds an interpreter hears of offers without looking at the phone. */
export const NotificationSoundsSetting = () => (
  <ResetOnLeave scene="notificationSoundsSetting">
    <SoundsSetting />
  </ResetOnLeave>
);

function SoundsSetting() {
  const { userDetails, isSending, isFetching } = useStore(({ user }) => ({
    userDetails: user.userDetails,
    isSending: user.loading,
    isFetching: user.isFetching,
  }));
  const error = useLoadFailure('USER_GET_USER_DETAILS');
  const { getUserDetails, saveNotificationSound } = useActions(userModule);
  const [chosen, setChosen] = useState<Partial<Record<PushName, NotificationSound>>>({});
  const start = useEffectEvent(() => void getUserDetails());
  useEffect(() => start(), []);

  const entries = userDetails?.user_notification_preference ?? [];
  const entryOf = (name: PushName) =>
    entries.find((entry) => entry?.template?.template_name === name);
  const keptOf = (name: PushName) =>
    sounds.find(({ file }) => file === entryOf(name)?.android_sound_file) ?? pushes[name].usual;
  const soundOf = (name: PushName) => chosen[name] ?? keptOf(name);
  // The back-end has a place for a sound only beside the channels of its push.
  const kept = pushNames.filter(entryOf);
  const canSave = kept.length > 0 && !isSending;

  const save = () => {
    const templates = kept.map((name) => {
      const { template, send_email, send_fax, send_push, send_sms } = entryOf(name)!;
      const request = {
        template_id: template!.id,
        user_id: userDetails!.id,
        ...filesOf(soundOf(name)),
        send_email,
        send_fax,
        send_push,
        send_sms,
      };
      return [name, request];
    });
    saveNotificationSound({
      // The usual one is shown also where none is stored.
      shown: {
        ...userDetails!,
        user_notification_preference: kept.map((name) => ({
          ...entryOf(name),
          ...filesOf(keptOf(name)),
        })),
      },
      templates: Object.fromEntries(templates),
      onFinish: () => setChosen({}),
    });
  };

  return (
    <SceneFrame
      isSending={isSending}
      rightContainerStyle={styles.saveArea}
      renderRightBarButtonItem={() => (
        <PressArea
          disabled={!canSave}
          aria-disabled={!canSave}
          onPress={save}
          style={[styles.save, !canSave && styles.idle]}
        >
          <Text style={styles.saveText}>{get('SAVE')}</Text>
        </PressArea>
      )}
    >
      <ScrollView contentContainerStyle={styles.page}>
        {/* What hasn't come was not left at the usual sound. */}
        {error !== undefined && !userDetails?.user_notification_preference ? (
          <LoadFailure reason={error} onRetry={() => void getUserDetails()} />
        ) : (
          pushNames.map((name) => (
            <SoundList
              key={name}
              heading={get(pushes[name].heading)}
              options={entryOf(name) ? [pushes[name].usual, ...sounds] : undefined}
              marked={soundOf(name)}
              onMark={(each) => setChosen({ ...chosen, [name]: each })}
            />
          ))
        )}
      </ScrollView>
      <Spinner visible={isSending || isFetching} />
    </SceneFrame>
  );
}

type ListProps = {
  heading: string;
  /** Without them, the marked one can be heard, and no other be chosen. */
  options?: NotificationSound[];
  marked: NotificationSound;
  onMark: (sound: NotificationSound) => void;
};

const SoundList = ({ heading, options, marked, onMark }: ListProps) => {
  const [isOpen, setOpen] = useState(true);
  return (
    <View>
      <SectionHeader
        title={heading}
        color={colors.primary}
        isOpen={isOpen}
        onPress={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <View role={options && 'radiogroup'} aria-label={heading}>
          {(options ?? [marked]).map((option) => {
            const isMarked = option.file === marked.file;
            return (
              <PressArea
                key={option.file}
                role={options && 'radio'}
                aria-checked={options && isMarked}
                accessibilityLabel={option.title}
                style={[styles.row, !options && styles.fixed]}
                onPress={() => {
                  playSound(option.source);
                  if (options) onMark(option);
                }}
              >
                <View style={styles.disc}>
                  <Icon name="play" size={14} color={colors.white} />
                </View>
                <Text tag="h3" style={[styles.name, isMarked && styles.marked]}>
                  {option.title}
                </Text>
                {isMarked && <Icon name="checkmark" size={24} color={colors.primary} />}
              </PressArea>
            );
          })}
        </View>
      )}
    </View>
  );
};

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 32 },
  saveArea: { minWidth: 44, alignItems: 'flex-end', justifyContent: 'center' },
  save: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 12 },
  idle: { opacity: 0.5 },
  saveText: { color: colors.white, fontFamily: fonts.bold },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 52,
    marginHorizontal: 20,
    borderBottomWidth: 1,
    borderBottomColor: borderColors.light,
  },
  fixed: { opacity: 0.4 },
  disc: {
    width: 30,
    height: 30,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gray,
  },
  name: { flex: 1, color: colors.dusky, fontFamily: fonts.regular },
  marked: { color: colors.primary, fontFamily: fonts.bold },
});
