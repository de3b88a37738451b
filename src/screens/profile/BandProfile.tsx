import { useState } from 'react';
import {
  ActivityIndicator,
  Image,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import {
  BusySpinner,
  Button,
  column,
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
import { factsOf } from './profileMenu';
import { useProfile } from './useProfile';

type Badge = { badge: string | null; isInterpreter: boolean };

/** The profile whose buttons stand in a coloured band, over the facts. */
export function BandProfile() {
  const { choose, entries, panels, badge, ...whose } = useProfile();
  const isLoadingBadge = useStore((state) => state.user.loadingProfPic);
  const [isEnlarged, enlarge] = useState(false);
  const picture = { badge, isInterpreter: whose.isTranslator };

  return (
    <SceneFrame>
      <ScrollView>
        <View style={styles.band}>
          <PressArea
            accessibilityLabel={get('PROFILE_BADGE')}
            style={styles.portrait}
            onPress={() => enlarge(true)}
          >
            <Picture {...picture} size={PORTRAIT} />
            {isLoadingBadge && <ActivityIndicator color={colors.primary} style={styles.loading} />}
          </PressArea>
          <Text tag="h2" role="heading" style={styles.name}>
            {whose.userDetails?.name}
          </Text>
          <Text style={styles.role}>{get(whose.isCustomer ? 'CUSTOMER' : 'INTERPRETER')}</Text>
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
                onPress={() => choose(entry)}
              />
            ))}
          </View>
        </View>
        <View style={styles.facts}>
          {factsOf(whose).map(({ label, value, iconName }) => (
            <ListItem
              key={label}
              accessibilityLabel={`${label}, ${value}`}
              title={value}
              titleTag="h3"
              subTitle={label}
              listItemTitleStyle={styles.value}
              listItemContainerStyle={styles.fact}
              renderLeftComponent={() => <Icon name={iconName} size={22} color={colors.primary} />}
            />
          ))}
        </View>
      </ScrollView>
      {panels}
      <FullScreen visible={isEnlarged} onClose={() => enlarge(false)} {...picture} />
      <BusySpinner when={(state) => state.user.loading} />
    </SceneFrame>
  );
}

const sourceOf = (badge: string) => ({ uri: `data:image/png;base64,${badge}` });

/** Interpreters have a badge; customers all have the same picture. */
const Picture = ({ badge, isInterpreter, size }: Badge & { size: number }) =>
  !isInterpreter ? (
    <Icon name="person-circle" size={size} color={colors.iron} />
  ) : badge ? (
    <Image source={sourceOf(badge)} style={{ width: size, height: size }} />
  ) : null;

type FullScreenProps = Badge & { visible: boolean; onClose: () => void };

const FullScreen = ({ visible, onClose, badge, isInterpreter }: FullScreenProps) => {
  const { width, height } = useWindowDimensions();
  return (
    <Overlay
      visible={visible}
      label={get('PROFILE_BADGE')}
      animationType="fade"
      onEscape={onClose}
      onBack={onClose}
    >
      <View style={styles.dimming}>
        {badge && isInterpreter ? (
          <Image source={sourceOf(badge)} resizeMode="cover" style={StyleSheet.absoluteFill} />
        ) : (
          <Picture
            badge={badge}
            isInterpreter={isInterpreter}
            size={Math.min(width, height) * 0.9}
          />
        )}
        <PressArea accessibilityLabel={get('CLOSE')} style={styles.close} onPress={onClose}>
          <Icon name="close" size={moderateScale(24)} color={textColor.light} />
        </PressArea>
      </View>
    </Overlay>
  );
};

const { colors, fonts, textColor, borderColors } = theme;
const PORTRAIT = moderateScale(80);
const CLOSE = moderateScale(40);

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
  loading: { ...StyleSheet.absoluteFill },
  name: { marginTop: 10, color: textColor.light, fontFamily: fonts.bold, textAlign: 'center' },
  role: { color: textColor.light, fontFamily: fonts.regular },
  buttons: { width: '100%', maxWidth: 420, gap: 10, marginTop: 18 },
  title: { color: colors.dusky },
  facts: { ...column, paddingBottom: 32 },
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
  close: {
    position: 'absolute',
    top: moderateScale(20),
    right: moderateScale(20),
    width: CLOSE,
    height: CLOSE,
    borderRadius: CLOSE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
});
