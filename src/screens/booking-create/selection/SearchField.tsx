/*
 * Renders a search box whose text belongs to the parent: typing and the clear button both report
 * the new text through `onChange`, and `text` comes back as a prop. The right end of the field
 * shows a clear button while there is text, and a plain search icon otherwise. A ref to the input
 * lets the clear button return the focus to it.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { column, COLUMN, Icon, PressArea, TextInput, type FieldHandle } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = {
  text: string;
  onChange: (text: string) => void;
  /** Where one types before anything else. */
  autoFocus?: boolean;
};

export function SearchField({ text, onChange, autoFocus }: Props) {
  // Stays undefined until the input passes its handle to `onRef`, hence the optional call on a
  // press.
  const field = useRef<FieldHandle>(undefined);
  return (
    <View style={styles.bar}>
      <View style={styles.field}>
        <TextInput
          type="placeholder"
          label={get('SEARCH')}
          value={text}
          onChangeText={onChange}
          onRef={(handle) => void (field.current = handle)}
          autoFocus={autoFocus}
          autoCorrect={false}
          returnKeyType="search"
          backgroundColor="transparent"
          inputStyle={styles.input}
        />
        {text ? (
          <PressArea
            accessibilityLabel={`${get('DELETE')}, ${get('SEARCH')}`}
            onPress={() => {
              onChange('');
              // The press was on the button, so focus the input again to let the user type the
              // next search at once.
              field.current?.focus();
            }}
            style={styles.end}
          >
            <Icon name="close-circle" size={22} color={theme.colors.darkGray} />
          </PressArea>
        ) : (
          <View style={[styles.end, styles.idle]}>
            <Icon name="search" size={22} color={theme.colors.darkGray} />
          </View>
        )}
      </View>
    </View>
  );
}

/**
 * `field` subtracts the 16 of padding on both sides of `bar`, 32 in all. `input` keeps 48 free on
 * the right, because `end`, 44 wide, lies over it. `idle` lets touches on the search icon through
 * to the input.
 */
const styles = StyleSheet.create({
  bar: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderBottomColor: theme.borderColors.light,
  },
  // As wide as the list under it.
  field: { ...column, maxWidth: COLUMN - 32, justifyContent: 'center' },
  input: { borderRadius: 10, paddingRight: 48 },
  end: {
    position: 'absolute',
    right: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  idle: { pointerEvents: 'none' },
});
