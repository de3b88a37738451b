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
} from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { playSound } from '@/platform/sound';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';

type NotificationSound = {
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

/** The two push notifications for new offers, with their default sounds. */
const pushes = {
  emergency_potential_booking: {
    heading: 'EMERGENCY_BOOKING_PUSH',
    defaultSound: sound(
      'Default',
      'mp3',
      require('../../../assets/sounds/emergency_booking.mp3'),
      'emergency_booking',
    ),
  },
  potential_booking: {
    heading: 'NORMAL_BOOKING_PUSH',
    defaultSound: sound(
      'Default',
      'mp3',
      require('../../../assets/sounds/normal_booking.mp3'),
      'normal_booking',
    ),
  },
};
type PushName = keyof typeof pushes;
const pushNames = Object.keys(pushes) as PushName[];

export function NotificationSoundsSetting() {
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
  const savedSound = (name: PushName) =>
    sounds.find(({ file }) => file === entryOf(name)?.android_sound_file) ??
    pushes[name].defaultSound;
  const selectedSound = (name: PushName) => chosen[name] ?? savedSound(name);
  // The server stores a sound in the user's settings for this notification. Without such settings,
  // the sound can't be saved.
  const savableNames = pushNames.filter(entryOf);
  const canSave = savableNames.length > 0 && !isSending;

  const save = () => {
    const templates = savableNames.map((name) => {
      const { template, send_email, send_fax, send_push, send_sms } = entryOf(name)!;
      const request = {
        template_id: template!.id,
        user_id: userDetails!.id,
        ...filesOf(selectedSound(name)),
        send_email,
        send_fax,
        send_push,
        send_sms,
      };
      return [name, request];
    });
    saveNotificationSound({
      // The sounds that the screen has shown, to detect changes from other devices. The screen shows
      // the default sound in place of an unknown one: only replace that if the user has chosen one.
      shown: {
        ...userDetails!,
        user_notification_preference: savableNames.map((name) => ({
          ...entryOf(name),
          ...(!chosen[name] && filesOf(savedSound(name))),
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
        {error !== undefined && !userDetails?.user_notification_preference ? (
          <LoadFailure reason={error} onRetry={() => void getUserDetails()} />
        ) : (
          pushNames.map((name) => (
            <SoundList
              key={name}
              heading={get(pushes[name].heading)}
              options={entryOf(name) ? [pushes[name].defaultSound, ...sounds] : undefined}
              selected={selectedSound(name)}
              onSelect={(each) => setChosen({ ...chosen, [name]: each })}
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
  /** The sounds to choose from. Undefined if the sound can't be changed, only played. */
  options?: NotificationSound[];
  selected: NotificationSound;
  onSelect: (sound: NotificationSound) => void;
};

const SoundList = ({ heading, options, selected, onSelect }: ListProps) => {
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
          {(options ?? [selected]).map((option) => {
            const isSelected = option.file === selected.file;
            return (
              <PressArea
                key={option.file}
                role={options && 'radio'}
                aria-checked={options && isSelected}
                accessibilityLabel={option.title}
                style={[styles.row, !options && styles.fixed]}
                onPress={() => {
                  playSound(option.source);
                  if (options) onSelect(option);
                }}
              >
                <View style={styles.disc}>
                  <Icon name="play" size={14} color={colors.white} />
                </View>
                <Text tag="h3" style={[styles.name, isSelected && styles.selected]}>
                  {option.title}
                </Text>
                {isSelected && <Icon name="checkmark" size={24} color={colors.primary} />}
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
  selected: { color: colors.primary, fontFamily: fonts.bold },
});
