import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text, TextField } from '@/components';
import type { Id } from '@/core/http/endpoints';
import { matchesSearch } from '@/core/matchesSearch';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

export type AutoCompleteProps = {
  list: { id: Id; value: string }[];
  onTextChange: (text: { word: string; wordId?: Id }) => void;
  onSubmit: () => void;
  textPlaceHolder: string;
};

export function AutoComplete({ list, onTextChange, onSubmit, textPlaceHolder }: AutoCompleteProps) {
  const [text, setText] = useState('');
  const [isHidden, setIsHidden] = useState(false);
  const matching = list.filter(({ value }) => matchesSearch(value, text));
  return (
    <View>
      <TextField
        label={textPlaceHolder}
        value={text}
        onChangeText={(word) => {
          setText(word);
          setIsHidden(false);
          onTextChange({ word });
        }}
        onSubmitEditing={onSubmit}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
      />
      {!isHidden && matching.length > 0 && (
        <View style={styles.suggestions}>
          <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.list}>
            {matching.map(({ id, value }, index) => (
              <PressArea
                key={id}
                onPress={() => {
                  setText(value);
                  setIsHidden(true);
                  onTextChange({ word: value, wordId: id });
                }}
                style={[styles.suggestion, index > 0 && styles.divider]}
              >
                <Text tag="h3">{value}</Text>
              </PressArea>
            ))}
          </ScrollView>
          <PressArea
            accessibilityLabel={get('CLOSE')}
            onPress={() => setIsHidden(true)}
            style={styles.close}
          >
            <Icon name="close" size={22} color={theme.colors.darkGray} />
          </PressArea>
        </View>
      )}
    </View>
  );
}

const { colors, borderColors } = theme;

const styles = StyleSheet.create({
  suggestions: {
    flexDirection: 'row',
    marginTop: 4,
    borderWidth: 1,
    borderColor: colors.gray,
    borderRadius: 10,
  },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  list: { flex: 1, maxHeight: 200 },
  suggestion: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 15 },
  divider: { borderTopWidth: 1, borderTopColor: borderColors.light },
});
