/*
 * Shows the interpreter's identity card, with picture, name, role and contact details, and lets
 * the user enlarge or replace the picture. The picture shown is the badge from the store, which is
 * requested on opening if it isn't there yet. If the user's details say that there is no photo, a
 * timer opens the picker after a short delay. The portrait, the update button and the timer all
 * use `choosePicture`, whose callback uploads the result.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, Image, ScrollView, StyleSheet, View } from 'react-native';
import { BusySpinner, Button, Icon, PressArea, SceneFrame, Text } from '@/components';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import type { MediaRecord } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';
import type { Picture, User } from '@/store/user/records';
import { FactList } from './FactList';
import { FullScreenPicture } from './FullScreenPicture';

/** How long users without a picture see their card before the app asks them for one. */
const PROMPT_DELAY_MS = 1000;

/** The card that interpreters show to identify themselves. */
export function ProfileBadge() {
  const { userDetails, isTranslator, badge, isLoadingPicture } = useStore(({ user }) => ({
    userDetails: user.userDetails,
    isTranslator: user.isTranslator,
    badge: user.translatorBadge,
    isLoadingPicture: user.loadingProfPic,
  }));
  const { getUserBadge, uploadBadge } = useActions(userModule);
  const [isEnlarged, setEnlarged] = useState(false);
  // A ref keeps the timer between renders without causing one, so both `choosePicture` and the
  // clean-up can cancel it.
  const promptTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const { name, email, mobile, phone, id, translator_data, customer_data }: Partial<User> =
    userDetails ?? {};
  // Undefined means that the details haven't loaded, while an empty string or null means that the
  // user has no photo. The prompt below depends on this difference.
  const photo = (isTranslator ? translator_data : customer_data)?.photo;

  const choosePicture = () => {
    // If the user presses before the delay is over, the pending prompt is cancelled, so the picker
    // doesn't open a second time.
    clearTimeout(promptTimer.current);
    CrashReporter.logScreenWithAction('Upload user photo');
    Router.open('documentPickerModal', {
      enableResizeImage: true,
      hideDocumentPicker: true,
      callback: (picture: MediaRecord) => {
        // Without a URI no file was chosen, and the current picture stays.
        if (picture.uri) uploadBadge(picture as Picture);
      },
    });
  };
  // An effect event reads the current values without becoming a dependency of the effect. It is
  // called once, on mounting, so the values at that moment decide about the prompt.
  const start = useEffectEvent(() => {
    // Don't ask for a picture if there already is one (`badge`): the user may have uploaded it
    // after the profile was loaded.
    if (!badge && (photo === '' || photo === null))
      promptTimer.current = setTimeout(choosePicture, PROMPT_DELAY_MS);
    if (!badge) getUserBadge();
  });
  useEffect(() => {
    start();
    // Without this, the picker would open over another screen if the user left within the delay.
    return () => clearTimeout(promptTimer.current);
  }, []);

  const picture = badge ? `data:image/png;base64,${badge}` : undefined;
  // `||` also skips an empty string: a mobile number of "" with the phone number "031-1" shows
  // "031-1", and "" with null shows "N/A". A missing id becomes an empty text and not "undefined".
  const facts = [
    { label: get('NAME'), value: name ?? '', iconName: 'person' },
    { label: get('EMAIL'), value: email ?? '', iconName: 'mail' },
    { label: get('CONTACT'), value: mobile || phone || 'N/A', iconName: 'call' },
    { label: get('ID'), value: String(id ?? ''), iconName: 'book' },
  ];

  // The portrait enlarges a picture if there is one and opens the picker otherwise, and its label
  // changes with it. `!!` turns an empty setting or photo into false, because React Native doesn't
  // accept bare strings inside a `View`. The full-screen view gets a picture only for
  // interpreters.
  return (
    <SceneFrame>
      <ScrollView>
        <View style={styles.band}>
          <PressArea
            accessibilityLabel={get(picture ? 'PROFILE_BADGE' : 'UPDATE_PROFILE_PICTURE')}
            style={styles.portrait}
            onPress={() => (picture ? setEnlarged(true) : choosePicture())}
          >
            {picture ? (
              <Image source={{ uri: picture }} style={styles.picture} />
            ) : (
              <Icon name="person-circle" size={60} color={colors.iron} />
            )}
            {isLoadingPicture && (
              <ActivityIndicator color={colors.primary} style={styles.loading} />
            )}
          </PressArea>
          <Text fontSize={20} role="heading" style={styles.name}>
            {name}
          </Text>
          <Text fontSize={16} style={styles.role}>
            {get('INTERPRETER')}
          </Text>
          {!!Config.SMSNUMBER && (
            <Text style={styles.contact}>{get('CONTACT_US_AT', { number: Config.SMSNUMBER })}</Text>
          )}
          {!!translator_data?.photo && (
            <Button
              round
              color="white"
              textColor="primary"
              title={get('UPDATE_PROFILE_PICTURE')}
              containerStyle={styles.update}
              onPress={choosePicture}
            />
          )}
        </View>
        <FactList facts={facts} />
      </ScrollView>
      <FullScreenPicture
        visible={isEnlarged}
        onClose={() => setEnlarged(false)}
        picture={isTranslator ? picture : undefined}
      />
      <BusySpinner when={({ user }) => user.loading} />
    </SceneFrame>
  );
}

const { colors, fonts, textColor } = theme;
/**
 * The portrait and the picture share this size. Half of it as the radius, with the overflow
 * hidden, cuts the square picture to a circle.
 */
const SIDE = 120;

const styles = StyleSheet.create({
  band: {
    alignItems: 'center',
    gap: 4,
    paddingTop: 12,
    paddingBottom: 24,
    paddingHorizontal: 20,
    backgroundColor: colors.primary,
  },
  portrait: {
    width: SIDE,
    height: SIDE,
    marginBottom: 8,
    borderRadius: SIDE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  picture: { width: SIDE, height: SIDE },
  loading: { ...StyleSheet.absoluteFill },
  name: { color: textColor.light, fontFamily: fonts.bold, textAlign: 'center' },
  role: { color: textColor.light, fontFamily: fonts.medium },
  contact: { color: textColor.light, textAlign: 'center' },
  update: { marginTop: 12 },
});
