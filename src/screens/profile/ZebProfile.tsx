/*
 * Draws a profile screen from what useProfile returns: a coloured band with the portrait, name,
 * role and a button for each entry, then a list of facts. Pressing a button hands the whole entry
 * back to `openEntry`, and the `panels` from the same hook are rendered beside the scroll view, so
 * they do not scroll with it. The one piece of state kept here is whether the picture is enlarged.
 */
import { useState } from 'react';
import { ActivityIndicator, Image, ScrollView, StyleSheet, View } from 'react-native';
import { BusySpinner, Button, Icon, PressArea, SceneFrame, Text } from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { FactList } from './FactList';
import { FullScreenPicture } from './FullScreenPicture';
import { profileFacts } from './profileFacts';
import { useProfile } from './useProfile';

export function ZebProfile() {
  // What is not taken out here stays together in `profile`, which goes whole to profileFacts. A
  // name that is taken out here no longer reaches the facts.
  const { openEntry, entries, panels, badge, ...profile } = useProfile();
  // The picture has a loading flag of its own, apart from `user.loading`, which BusySpinner
  // watches. Its indicator covers the portrait alone.
  const isLoadingBadge = useStore((state) => state.user.loadingProfPic);
  const [isEnlarged, setEnlarged] = useState(false);
  // This screen only shows pictures of interpreters. Customers see a placeholder.
  const picture = profile.isTranslator && badge ? `data:image/png;base64,${badge}` : undefined;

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
        <FactList facts={profileFacts(profile)} />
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

/**
 * The component above can use these constants because it reads them only when it renders, after
 * the module has been evaluated. `styles` is built at import, so it must come after them.
 */
const { colors, fonts, textColor } = theme;
/**
 * Half of this as the radius makes the portrait a circle, and `overflow: 'hidden'` cuts the square
 * picture to it.
 */
const PORTRAIT = moderateScale(80);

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
});
