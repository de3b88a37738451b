/*
 * Renders two screens: general information about the app with a language picker, and a separate
 * one for the text size. Both build on the same private rows, headings and slider. The language
 * and the text size live in the store, so a change goes out through an action and comes back
 * through `useStore`, which renders the rows again. The brand decides whether the first screen
 * also contains the slider.
 */
import { useState, type ComponentProps, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  Icon,
  PressArea,
  SceneFrame,
  SinglePicker,
  Slider,
  Text,
} from '@/components';
import { FontClass } from '@/core/constants/app';
import { CrashReporter } from '@/core/crashReporter';
import { Config } from '@/core/config';
import { getLanguages } from '@/core/languageOptions';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { appName, appVersion, buildNumber, platform } from '@/platform/device';
import { app } from '@/store/app';
import { blogs } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';

/**
 * Indexed with `platform`, so each platform the app runs on needs an entry here; otherwise the
 * version row gets no icon name.
 */
const storeLogos = {
  ios: 'logo-apple-appstore',
  android: 'logo-google-playstore',
  web: 'globe-outline',
};

export function AppInfo() {
  // The initializer function runs on the first render only, so the device is asked once and later
  // renders reuse the values.
  const [{ name, version, build }] = useState(() => ({
    name: appName(),
    version: appVersion(),
    build: buildNumber(),
  }));
  // One element used in two places on the page, which is fine in React: each place gets its own
  // instance.
  const versionRow = (
    <InfoRow iconName={storeLogos[platform]} title={get('VERSION')} value={version} />
  );
  return (
    <SceneFrame>
      <ScrollView contentContainerStyle={styles.page}>
        <Section title={get('RAW_APP_NAME')} value={name} />
        {versionRow}
        <Section title={get('VT_UPDATES')} />
        {versionRow}
        {!!build && <InfoRow iconName="construct-outline" title={get('BUILD')} value={build} />}
        <LanguageRow />
        {Config.ENV !== 'ZEBAPP' && (
          <>
            <Section title={get('ACCESSIBILITY')} />
            <TextSize
              minimumTrackTintColor="#f1f6fa"
              maximumTrackTintColor="#f1f6fa"
              thumbTintColor={colors.primary}
            />
          </>
        )}
      </ScrollView>
    </SceneFrame>
  );
}

/**
 * When the user changes the language, the screen's own texts change first, and the news reload
 * after this time.
 */
const NEWS_DELAY_MS = 500;

/**
 * Shows the current language and opens the picker. The picker's choice goes to the store first,
 * and the news follow after a delay.
 */
function LanguageRow() {
  const language = useStore((state) => state.user.language);
  const { setPreferredLanguage } = useActions(user);
  const { getBlogs } = useActions(blogs);
  const [isOpen, setOpen] = useState(false);
  // Passed as a function, so the options are worked out once, on the first render, and stay the
  // same while the row is mounted.
  const [languages] = useState(getLanguages);
  // Gives undefined for a code that isn't offered. The row falls back to 'en' only if no language
  // is set. If 'da' is set but not offered, the row has no value, and the picker starts from an
  // empty object with nothing selected.
  const optionOf = (code: string) => languages.find(({ value }) => value === code);

  return (
    <>
      <InfoRow
        iconName="language"
        title={get('SELECT_LANGUAGE')}
        value={optionOf(language || 'en')?.label}
        onPress={() => setOpen(true)}
      />
      <SinglePicker
        visible={isOpen}
        title={get('LANGUAGE')}
        options={languages}
        initialValue={optionOf(language) ?? {}}
        fullHeight={false}
        color={colors.primary}
        animationType="fade"
        callbackSelectedValue={({ value }) => {
          // Close before checking the value, so that the picker also goes away when it was
          // confirmed without a choice.
          setOpen(false);
          // Happens when the current language isn't offered and the user picked nothing: the
          // stored language must stay as it is.
          if (!value) return;
          setPreferredLanguage(value);
          // The timer isn't cancelled when the row unmounts, so the news reload even if the user
          // leaves the screen within the delay. It needs nothing from this component but the store
          // action.
          setTimeout(getBlogs, NEWS_DELAY_MS);
        }}
        callbackCancel={() => setOpen(false)}
      />
    </>
  );
}

/**
 * Offers the slider as a screen of its own, with a sample text below it. Unlike the slider in the
 * app info, this one also logs each change.
 */
export const Accessibility = () => (
  <SceneFrame>
    <ScrollView contentContainerStyle={styles.page}>
      <Section title={get('ACCESSIBILITY')} />
      <TextSize
        minimumTrackTintColor={colors.primary}
        maximumTrackTintColor="#e1e1e1"
        onChange={() => CrashReporter.logScreenWithAction('Changed Accessibility')}
      />
      <Text style={styles.sample}>abcdefghijklmnz</Text>
    </ScrollView>
  </SceneFrame>
);

/**
 * The colours are picked from the slider's own props, so their types follow that component. They
 * are spread onto it unchanged.
 */
type TextSizeProps = Pick<
  ComponentProps<typeof Slider>,
  'minimumTrackTintColor' | 'maximumTrackTintColor' | 'thumbTintColor'
> & { onChange?: () => void };

/** Only changes the text size when the slider is released: the new size moves the slider. */
const TextSize = ({ onChange, ...tints }: TextSizeProps) => {
  // Until a size has been saved, the slider stands at the medium one.
  const fontClass = useStore((state) => state.app.fontClass) ?? FontClass.m;
  const { saveFontClass } = useActions(app);
  return (
    <View style={styles.size}>
      <Text aria-hidden fontSize={13} style={styles.letter}>
        A
      </Text>
      <Slider
        accessibilityLabel={get('TEXT_SETTING')}
        minimumValue={FontClass.xs}
        maximumValue={FontClass.xl}
        step={1}
        value={fontClass}
        {...tints}
        onSlidingComplete={(size) => {
          // Called before the save and without the size: it only tells the caller that the user
          // let go of the slider.
          onChange?.();
          saveFontClass({ fontClass: size });
        }}
        style={styles.slider}
      />
      <Text aria-hidden fontSize={26} style={styles.letter}>
        A
      </Text>
    </View>
  );
};

type SectionProps = { title: string; value?: string };

/**
 * A heading bar with an optional value on the right. An empty string counts as no value, so no
 * empty text is rendered.
 */
const Section = ({ title, value }: SectionProps) => (
  <View style={styles.section}>
    <Text tag="h3" role="heading" style={styles.heading}>
      {title}
    </Text>
    {!!value && <Value>{value}</Value>}
  </View>
);

const Value = ({ children }: { children: ReactNode }) => (
  <Text tag="h3" style={styles.value}>
    {children}
  </Text>
);

type RowProps = { iconName: string; title: string; value?: string; onPress?: () => void };

/**
 * One row of icon, title and value. With `onPress` it becomes a button with an arrow at its end;
 * without it, a plain row that screen readers read as one element.
 */
const InfoRow = ({ iconName, title, value, onPress }: RowProps) => {
  const content = (
    <>
      <Icon name={iconName} size={22} color={colors.primary} />
      <Text tag="h3" style={styles.title}>
        {title}
      </Text>
      <Value>{value}</Value>
      {onPress && <Icon name="chevron-forward" size={18} color={colors.iron} />}
    </>
  );
  // The label joins only the parts that exist: "Select language" and "English" give "Select
  // language, English", and without a value the comma is left out too.
  return onPress ? (
    <PressArea
      accessibilityLabel={[title, value].filter(Boolean).join(', ')}
      style={styles.row}
      onPress={onPress}
    >
      {content}
    </PressArea>
  ) : (
    <View accessible style={styles.row}>
      {content}
    </View>
  );
};

/**
 * The components above use these constants although they are defined here, which works because
 * they read them only while rendering, after the whole module has run. Code that runs while the
 * module loads can't use them above this point.
 */
const { colors, fonts, textColor, borderColors } = theme;

/**
 * Spread into several styles below, so that rows, slider and sample text share the same bottom
 * border.
 */
const line = { borderBottomWidth: 1, borderBottomColor: borderColors.light };

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 32 },
  section: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 50,
    paddingVertical: 10,
    paddingHorizontal: 20,
    backgroundColor: colors.light,
  },
  heading: { flex: 1, color: colors.dusky, fontFamily: fonts.bold },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 54,
    paddingVertical: 8,
    paddingHorizontal: 20,
    ...line,
  },
  title: { flex: 1, color: colors.dusky, fontFamily: fonts.regular },
  value: { flexShrink: 1, color: textColor.dark, fontFamily: fonts.medium, textAlign: 'right' },
  size: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 72,
    paddingHorizontal: 20,
    ...line,
  },
  slider: { flex: 1, minWidth: 0 },
  letter: { color: colors.dusky, fontFamily: fonts.medium },
  sample: { paddingVertical: 20, paddingHorizontal: 20, color: colors.dusky, ...line },
});
