/*
 * Shows the current language in a row that opens a picker. The choice goes to the parent through
 * `onChange`, and the row shows it once the parent passes it back as `language`. Only whether the
 * picker is open is kept here.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Icon } from '@/components/basics/Icon';
import { PressArea } from '@/components/basics/PressArea';
import { Text } from '@/components/basics/Text';
import { getLanguages, type LanguageOption } from '@/core/languageOptions';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { SinglePicker } from './lazyParts';

type Props = { language: LanguageOption; onChange: (language: LanguageOption) => void };

export function LanguageRow({ language, onChange }: Props) {
  // Has three states: undefined before the first tap, then true or false. The picker isn't
  // rendered until it is first needed. After that it stays mounted and closes through `visible`,
  // which leaves it time to fade out.
  const [isOpen, setOpen] = useState<boolean>();
  return (
    <>
      <PressArea
        style={styles.row}
        onPress={() => setOpen(true)}
        accessibilityLabel={`${get('SELECT_LANGUAGE')}, ${language.label}`}
      >
        <Icon name="language" size={22} color={colors.white} />
        <Text style={[styles.text, styles.title]}>{get('SELECT_LANGUAGE')}</Text>
        <Text style={[styles.text, styles.chosen]}>{language.label}</Text>
        <Icon name="chevron-down" size={18} color={colors.white} />
      </PressArea>
      {isOpen !== undefined && (
        <SinglePicker
          visible={isOpen}
          title={get('LANGUAGE')}
          options={getLanguages()}
          initialValue={language}
          fullHeight={false}
          color={colors.primary}
          animationType="fade"
          callbackSelectedValue={(chosen: LanguageOption) => {
            // Closes the picker before the parent reacts to the new language.
            setOpen(false);
            onChange(chosen);
          }}
          callbackCancel={() => setOpen(false)}
        />
      )}
    </>
  );
}

const { colors, fonts } = theme;

/**
 * `title` takes the free width, which moves the chosen language and the chevron to the right.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 48, paddingHorizontal: 8 },
  text: { color: colors.white },
  title: { flex: 1, fontFamily: fonts.regular },
  chosen: { fontFamily: fonts.bold },
});
