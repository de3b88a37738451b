import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { FormTextField, Icon, List, ListItem, PressArea, useField, type Form } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { CustomerFields, NamedRecord } from './customer';

type Props = {
  form: Form<CustomerFields>;
  name: 'companyName' | 'departmentName';
  id: 'companyId' | 'departmentId';
  title: string;
  choices: readonly NamedRecord[];
  onFocus: () => void;
  onChange: (chosen: { id: number | null; name: string }) => void;
};

/** A text field that suggests existing names, but accepts any text. */
export function AutocompleteField({ form, name, id, title, choices, onFocus, onChange }: Props) {
  const text = useField(form, (fields) => fields[name]);
  const chosen = useField(form, (fields) => fields[id]);
  const [isOpen, setOpen] = useState(false);
  const typed = text.toLowerCase();
  const suggestions =
    isOpen && text ? choices.filter((each) => each.name.toLowerCase().includes(typed)) : [];

  const type = (next: string) => {
    setOpen(true);
    if (next === text) return;
    const enteredName = next.trim().toLowerCase();
    // Choose the record whose full name is entered, or keep the chosen one while its name contains
    // the text.
    const known = choices.find(
      (each) =>
        each.name.toLowerCase() === enteredName ||
        (!!enteredName && each.id === chosen && each.name.toLowerCase().includes(enteredName)),
    );
    onChange({ id: known?.id ?? null, name: next });
  };
  return (
    <View>
      <FormTextField
        isRequired
        form={form}
        field={name}
        title={title}
        onFocus={onFocus}
        onChangeText={type}
        autoComplete="off"
      />
      {suggestions.length > 0 && (
        <View style={styles.suggestions}>
          <PressArea
            accessibilityLabel={get('CLOSE')}
            onPress={() => setOpen(false)}
            style={styles.close}
          >
            <Icon name="close" size={22} color={theme.colors.darkGray} />
          </PressArea>
          <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled">
            <List>
              {suggestions.map((each) => (
                <ListItem
                  key={each.id}
                  title={each.name}
                  titleTag="h4"
                  onPress={() => {
                    setOpen(false);
                    onChange(each);
                  }}
                  listItemContainerStyle={styles.suggestionRow}
                  listItemTitleStyle={each.id === chosen ? styles.chosen : styles.suggestion}
                  renderRightComponent={() =>
                    each.id === chosen && (
                      <Icon name="checkmark" size={20} color={theme.colors.primary} />
                    )
                  }
                  renderSeparatorComponent={() => <View style={styles.line} />}
                />
              ))}
            </List>
          </ScrollView>
        </View>
      )}
    </View>
  );
}

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  // `maxHeight` cuts off the last row, which shows that the list can be scrolled.
  suggestions: {
    maxHeight: 250,
    marginTop: 4,
    borderWidth: 1,
    borderColor: borderColors.medium,
    borderRadius: 10,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  close: {
    position: 'absolute',
    zIndex: 1,
    top: 0,
    right: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  suggestionRow: { minHeight: 44, paddingLeft: 15, paddingRight: 48 },
  suggestion: { color: colors.dusky },
  chosen: { color: colors.primary, fontFamily: fonts.bold },
  line: { height: 1, backgroundColor: borderColors.light },
});
