/*
 * Shows the user's profile: a coloured band with name, picture and rating, facts that fold away
 * when the band is pressed, and a menu. `useProfile` supplies the person, the menu entries and the
 * panels that lie over the page, and it also handles a pressed entry. The rating comes straight
 * from the store and is loaded separately from the user's details. One brand gets a different
 * screen altogether.
 */
import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import {
  BusySpinner,
  centeredContent,
  Icon,
  PressArea,
  RefreshFrame,
  Stars,
  Text,
  useIsLargeText,
  useLoadOnReturn,
} from '@/components';
import { MaterialIcons } from '@/components/basics/iconSets';
import { Config } from '@/core/config';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';
import { profileFacts, type Fact } from './profileFacts';
import type { ProfileEntry } from './profileMenu';
import { useProfile } from './useProfile';
import { ZebProfile } from './ZebProfile';

/**
 * The brand is read on each render and not when the module loads, so a test can change it before
 * rendering. Each brand has a component of its own, which keeps their hooks apart.
 */
export const Profile = () => (Config.ENV === 'ZEBAPP' ? <ZebProfile /> : <DefaultProfile />);

function DefaultProfile() {
  // What is left in `profile` describes the person, and goes to both the band and `profileFacts`.
  const { openEntry, entries, panels, ...profile } = useProfile();
  const { getFeedbacks, getUserDetails } = useActions(user);
  const [isRefreshing, setRefreshing] = useState(false);
  const [showsFacts, setShowsFacts] = useState(true);
  useLoadOnReturn(() => void getFeedbacks());

  // Starts both loads at once. Only the user's details end the refresh, so the rating may still
  // change after the indicator has gone.
  const refresh = () => {
    setRefreshing(true);
    getFeedbacks();
    getUserDetails({ onLoadFinished: () => setRefreshing(false) });
  };

  // The panels and the spinner go into the overlay, apart from the content that is refreshed.
  return (
    <RefreshFrame
      isRefreshing={isRefreshing}
      onRefresh={refresh}
      overlay={
        <>
          {panels}
          <BusySpinner when={(state) => state.user.loading} />
        </>
      }
    >
      <PersonBand {...profile} isOpen={showsFacts} onPress={() => setShowsFacts(!showsFacts)} />
      <View style={styles.page}>
        {showsFacts && (
          <View style={styles.facts}>
            {profileFacts(profile).map((fact) => (
              <FactRow key={fact.label} {...fact} />
            ))}
          </View>
        )}
        {entries.map((entry) => (
          <MenuRow key={entry.key} entry={entry} onPress={() => openEntry(entry)} />
        ))}
      </View>
    </RefreshFrame>
  );
}

/**
 * Derived from the hook's result, so the band's types follow when `useProfile` changes.
 */
type PersonProps = Pick<ReturnType<typeof useProfile>, 'badge' | 'isTranslator' | 'userDetails'> & {
  isOpen: boolean;
  onPress: () => void;
};

const PersonBand = ({ badge, isTranslator, userDetails, isOpen, onPress }: PersonProps) => {
  const ratings = useStore((state) => state.user.ratings);
  // Null means that there is no rating yet, and gives an empty text. A rating of 4.5 gives
  // "Rating: 4.5/5" in English, and 0 would be shown as well, because the check is for null and
  // not for a falsy value.
  const rating = ratings === null ? '' : `${get('RATING')}: ${ratings}/5`;
  // Empty parts are filtered out of the label, so it has no stray comma while the name or the
  // rating is missing. The picture needs both a badge and an interpreter; a badge without an
  // interpreter only makes the icon as large as the picture would be.
  return (
    <PressArea
      accessibilityLabel={[userDetails?.name, rating].filter(Boolean).join(', ')}
      aria-expanded={isOpen}
      style={styles.header}
      onPress={onPress}
    >
      <View style={styles.person}>
        {badge && isTranslator ? (
          <Image source={{ uri: `data:image/png;base64,${badge}` }} style={styles.badge} />
        ) : (
          <Icon
            name="person-circle"
            size={badge ? BADGE : moderateScale(50)}
            color={colors.white}
          />
        )}
        <View style={styles.texts}>
          <Text tag="h2" style={styles.name}>
            {userDetails?.name}
          </Text>
          <View style={styles.rating}>
            {/* Until the rating is loaded, a space keeps the line from collapsing. */}
            <Text style={styles.ratingText}>{rating || ' '}</Text>
            {ratings !== null && (
              <Stars rating={ratings} size={moderateScale(15)} color={colors.yellow} />
            )}
          </View>
        </View>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={22} color={colors.white} />
      </View>
    </PressArea>
  );
};

/**
 * With large text, the value goes below its label, since two columns would be too narrow.
 * `accessible` groups the two, so a screen reader reads them as one item.
 */
const FactRow = ({ label, value }: Fact) => {
  const isLargeText = useIsLargeText();
  return (
    <View accessible style={[styles.fact, !isLargeText && styles.beside]}>
      <Text style={[styles.label, !isLargeText && styles.labelBeside]}>{label}</Text>
      <Text selectable style={[styles.value, !isLargeText && styles.valueBeside]}>
        {value}
      </Text>
    </View>
  );
};

type RowProps = { entry: ProfileEntry; onPress: () => void };

const MenuRow = ({ entry: { key, iconName }, onPress }: RowProps) => {
  // This entry shows a "try it" tag in place of an icon.
  const isNew = key === 'OTHER_WORK';
  // A key without a translation is shown as it is, so the row is never blank.
  const title = get(key) || key;
  // `library-books` is taken from the Material set. The other icons pass no set and use the
  // default of `Icon`.
  return (
    <PressArea accessibilityLabel={title} style={styles.row} onPress={onPress}>
      {isNew ? (
        <View style={styles.tag}>
          <Text tag="h5" style={styles.tagText}>
            {get('TRY_IT')}
          </Text>
        </View>
      ) : (
        <Icon
          set={iconName === 'library-books' ? MaterialIcons : undefined}
          name={iconName}
          size={22}
          color={colors.primary}
        />
      )}
      <Text tag="h3" style={styles.title}>
        {title}
      </Text>
      <Icon name="chevron-forward" size={20} color={colors.iron} />
    </PressArea>
  );
};

const { colors, fonts, borderColors } = theme;
/**
 * Must stay above the styles, which read it while the module loads. The picture's radius is half
 * of it, which makes the picture round.
 */
const BADGE = moderateScale(60);

const styles = StyleSheet.create({
  header: { backgroundColor: colors.primary },
  person: {
    ...centeredContent,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingTop: 8,
    paddingBottom: 20,
    paddingHorizontal: 20,
  },
  badge: {
    width: BADGE,
    height: BADGE,
    borderRadius: BADGE / 2,
    backgroundColor: colors.lightPrimary,
  },
  texts: { flex: 1, gap: 2 },
  name: { color: colors.white, fontFamily: fonts.bold },
  rating: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  ratingText: { color: colors.white, fontFamily: fonts.regular },
  page: { ...centeredContent, paddingBottom: 32 },
  facts: {
    paddingVertical: 10,
    paddingHorizontal: 20,
    backgroundColor: colors.lightPrimary,
  },
  fact: { paddingVertical: 5 },
  beside: { flexDirection: 'row', gap: 12 },
  label: { color: colors.darkGray, fontFamily: fonts.regular },
  // Wide enough for the longest label (in German) on the smallest phone.
  labelBeside: { width: '38%', minWidth: 120 },
  value: { color: colors.dusky, fontFamily: fonts.medium },
  // On the web, long e-mail addresses only wrap with `minWidth: 0`.
  valueBeside: { flex: 1, minWidth: 0 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 54,
    paddingVertical: 10,
    paddingHorizontal: 20,
    borderBottomWidth: 1,
    borderBottomColor: borderColors.light,
  },
  title: { flex: 1, color: colors.dusky, fontFamily: fonts.regular },
  tag: { paddingVertical: 3, paddingHorizontal: 8, borderRadius: 10, backgroundColor: colors.red },
  tagText: { color: colors.white, fontFamily: fonts.bold },
});
