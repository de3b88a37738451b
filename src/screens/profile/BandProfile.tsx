/*
 * Draws a profile page from the data that `useProfile` provides: a coloured band with the
 * portrait, name, role and menu buttons, then the list of facts. A button hands its entry back to
 * the hook through `openEntry`, and the hook's `panels` are rendered next to the scrolling
 * content. The only state kept here is whether the portrait is shown enlarged. The list of facts
 * and the full-screen picture are exported for use elsewhere.
 */
import { useState } from 'react';
import {
  ActivityIndicator,
  Image,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import {
  BusySpinner,
  Button,
  centeredContent,
  Icon,
  ListItem,
  PressArea,
  SceneFrame,
  Text,
} from '@/components';
import { Overlay } from '@/components/overlays/Overlay';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { factsOf, type Fact } from './profileMenu';
import { useProfile } from './useProfile';

/**
 * The profile of the ZEBAPP brand: a coloured band with the menu's buttons, and the user's data
 * below.
 */
export function BandProfile() {
  // The fields not named here stay together in `profile`, because `factsOf` takes them as one
  // object.
  const { openEntry, entries, panels, badge, ...profile } = useProfile();
  // Concerns the picture alone: it puts a spinner over the portrait, while `loading` covers the
  // screen through `BusySpinner`.
  const isLoadingBadge = useStore((state) => state.user.loadingProfPic);
  // Pressing the portrait sets this even if there is no picture; the full-screen view then shows a
  // large placeholder.
  const [isEnlarged, setEnlarged] = useState(false);
  // Customers have no picture of their own: show the placeholder.
  const picture = profile.isTranslator && badge ? `data:image/png;base64,${badge}` : undefined;

  // `panels` and the full-screen picture stand outside the `ScrollView`, so they don't scroll with
  // the page or take up room in it.
  return (
    <SceneFrame>
      <ScrollView>
        <View style={styles.band}>
          <PressArea
            accessibilityLabel={get('PROFILE_BADGE')}
            style={styles.portrait}
            onPress={() => setEnlarged(true)}
          >
            {picture ? (
              <Image source={{ uri: picture }} style={styles.badge} />
            ) : (
              <Icon name="person" size={PORTRAIT * 0.6} color={colors.iron} />
            )}
            {isLoadingBadge && <ActivityIndicator color={colors.primary} style={styles.loading} />}
          </PressArea>
          <Text tag="h2" role="heading" style={styles.name}>
            {profile.userDetails?.name}
          </Text>
          <Text style={styles.role}>{get(profile.isCustomer ? 'CUSTOMER' : 'INTERPRETER')}</Text>
          <View style={styles.buttons}>
            {entries.map((entry) => (
              <Button
                key={entry.key}
                round
                noMargin
                color="white"
                textColor="dark"
                title={get(entry.key)}
                titleStyle={styles.title}
                onPress={() => openEntry(entry)}
              />
            ))}
          </View>
        </View>
        <Facts facts={factsOf(profile)} />
      </ScrollView>
      {panels}
      <FullScreenPicture
        visible={isEnlarged}
        onClose={() => setEnlarged(false)}
        picture={picture}
      />
      <BusySpinner when={(state) => state.user.loading} />
    </SceneFrame>
  );
}

/** A list of the user's data, each value with its label below. */
export const Facts = ({ facts }: { facts: Fact[] }) => (
  <View style={styles.facts}>
    {facts.map(({ label, value, iconName }) => (
      <ListItem
        key={label}
        accessibilityLabel={`${label}, ${value}`}
        title={value}
        titleTag="h3"
        subTitle={label}
        listItemTitleStyle={styles.value}
        listItemSubTitleStyle={styles.label}
        listItemContainerStyle={styles.fact}
        renderLeftComponent={() => <Icon name={iconName} size={22} color={colors.primary} />}
      />
    ))}
  </View>
);

/**
 * `picture` is a complete image URI, such as the data URI built above, and not the bare base64
 * text.
 */
type FullScreenProps = { visible: boolean; onClose: () => void; picture?: string };

/** The profile picture in full screen, or a placeholder without one. */
export const FullScreenPicture = ({ visible, onClose, picture }: FullScreenProps) => {
  // Read through a hook, so the placeholder gets a new size when the device is rotated or the
  // window is resized.
  const { width, height } = useWindowDimensions();
  // The inset of a notch or status bar, needed because the overlay covers the whole screen
  // including that area. The close button uses the larger of this inset and `MARGIN`: with an
  // inset of 47 and a margin of 20 it sits at 47, and with no inset at 20.
  const { top } = useSafeAreaInsets();
  // Based on the shorter side, so that the circle fits in both orientations. A window of 400 by
  // 800 gives a circle of 360 with a radius of 180, and an icon of 216 inside it.
  const size = 0.9 * Math.min(width, height);
  return (
    <Overlay
      visible={visible}
      label={get('PROFILE_BADGE')}
      animationType="fade"
      onEscape={onClose}
      onBack={onClose}
    >
      <View style={styles.dimming}>
        {picture ? (
          <Image source={{ uri: picture }} resizeMode="cover" style={StyleSheet.absoluteFill} />
        ) : (
          <View style={[styles.person, { width: size, height: size, borderRadius: size / 2 }]}>
            <Icon name="person" size={0.6 * size} color={colors.iron} />
          </View>
        )}
        <PressArea
          accessibilityLabel={get('CLOSE')}
          style={[styles.close, { top: Math.max(top, MARGIN) }]}
          onPress={onClose}
        >
          <Icon name="close" size={moderateScale(24)} color={textColor.light} />
        </PressArea>
      </View>
    </Overlay>
  );
};

/**
 * These values are read by the components above only when they render, so they may be defined
 * after them. They must stay above the `StyleSheet.create` call, which reads them at once.
 */
const { colors, fonts, textColor, borderColors } = theme;
/**
 * The portrait's width and height, and twice its radius, which makes it a circle. The picture has
 * the same size, and the placeholder icon takes 0.6 of it.
 */
const PORTRAIT = moderateScale(80);
/**
 * Also halved for the radius, so the close button stays round at every scale.
 */
const CLOSE = moderateScale(40);
/**
 * The distance of the close button from the right edge, and its smallest distance from the top.
 */
const MARGIN = moderateScale(20);

/**
 * The portrait clips its content, which cuts the square picture to the circle. The loading spinner
 * fills the portrait absolutely, so it lies over the picture or icon without moving it. The
 * full-screen placeholder gets its size while rendering, because that depends on the window.
 */
const styles = StyleSheet.create({
  band: {
    alignItems: 'center',
    paddingTop: 8,
    paddingBottom: 24,
    paddingHorizontal: 20,
    backgroundColor: colors.primary,
  },
  portrait: {
    width: PORTRAIT,
    height: PORTRAIT,
    borderRadius: PORTRAIT / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  badge: { width: PORTRAIT, height: PORTRAIT },
  loading: { ...StyleSheet.absoluteFill },
  name: { marginTop: 10, color: textColor.light, fontFamily: fonts.bold, textAlign: 'center' },
  role: { color: textColor.light, fontFamily: fonts.regular },
  buttons: { width: '100%', maxWidth: 420, gap: 10, marginTop: 18 },
  title: { color: colors.dusky },
  facts: { ...centeredContent, paddingBottom: 32 },
  label: { color: colors.darkGray },
  fact: {
    minHeight: 60,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderColor: borderColors.light,
  },
  value: { color: colors.dusky, fontFamily: fonts.medium },
  dimming: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  person: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.white },
  close: {
    position: 'absolute',
    right: MARGIN,
    width: CLOSE,
    height: CLOSE,
    borderRadius: CLOSE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
});
