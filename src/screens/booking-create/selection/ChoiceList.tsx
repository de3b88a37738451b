import { useEffect, useRef, type ReactElement } from 'react';
import { ActivityIndicator, FlatList, Keyboard, RefreshControl, StyleSheet } from 'react-native';
import { CheckBoxItem, EmptyState, RadioButtonItem, Text, centeredContent } from '@/components';
import { windowSizeFor } from '@/components/lists/windowSize';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { platform } from '@/platform/device';
import type { PickerType } from './useSelection';

type Props<Choice> = {
  choices: readonly Choice[];
  keyOf: (choice: Choice) => string;
  titleOf: (choice: Choice) => string;
  isSelected: (choice: Choice) => boolean;
  onSelect: (choice: Choice) => void;
  type: PickerType;
  search?: string;
  isLoading?: boolean;
  onRefresh?: () => void;
  hasFailed?: boolean;
  emptyText?: TextKey;
  /** Returns the heading of a group for its first choice, and undefined for all others. */
  headingOf?: (choice: Choice) => string | undefined;
  /** Renders a special row for a choice. Returns undefined if it has a normal row. */
  renderChoice?: (choice: Choice) => ReactElement | undefined;
  /** Whether to indent a choice, because it belongs to a group. */
  isInset?: (choice: Choice) => boolean;
};

export function ChoiceList<Choice>({
  choices,
  keyOf,
  titleOf,
  isSelected,
  onSelect,
  type,
  search,
  isLoading = false,
  onRefresh,
  hasFailed = false,
  emptyText = search ? 'NOTHING_FOUND' : 'NO_DATA',
  headingOf,
  renderChoice,
  isInset,
}: Props<Choice>) {
  const list = useRef<FlatList<Choice>>(null);
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [search]);

  const renderItem = ({ item }: { item: Choice }) => {
    const heading = headingOf?.(item);
    const row = {
      item,
      id: keyOf(item),
      title: titleOf(item),
      titleTag: 'h3' as const,
      isChecked: isSelected(item),
      listItemContainerStyle: [choiceStyles.row, isInset?.(item) && styles.inset],
      listItemTitleStyle: styles.title,
    };
    return (
      <>
        {!!heading && (
          <Text tag="h4" role="heading" style={styles.heading}>
            {heading}
          </Text>
        )}
        {renderChoice?.(item) ??
          (type === 'single' ? (
            <RadioButtonItem {...row} onClickRadioButton={onSelect} />
          ) : (
            <CheckBoxItem {...row} onClickCheckBox={onSelect} />
          ))}
      </>
    );
  };

  return (
    <FlatList
      ref={list}
      data={choices}
      keyExtractor={keyOf}
      renderItem={renderItem}
      role={type === 'single' ? 'radiogroup' : 'group'}
      initialNumToRender={16}
      windowSize={windowSizeFor(choices.length)}
      keyboardShouldPersistTaps="handled"
      // On the web, `on-drag` would also take the focus from the search field when a mouse scrolls.
      {...(platform === 'web'
        ? { onTouchMove: Keyboard.dismiss }
        : { keyboardDismissMode: 'on-drag' })}
      contentContainerStyle={styles.content}
      refreshControl={
        onRefresh && (
          <RefreshControl
            refreshing={isLoading && choices.length > 0}
            onRefresh={onRefresh}
            colors={[theme.colors.primary]}
            tintColor={theme.colors.primary}
          />
        )
      }
      ListEmptyComponent={
        isLoading ? (
          <ActivityIndicator
            size="large"
            color={theme.colors.primary}
            aria-label={get('LOADING')}
            style={styles.loading}
          />
        ) : (
          <EmptyState
            icon={hasFailed ? undefined : 'search-outline'}
            text={get(hasFailed ? 'NETWORK_ERROR' : emptyText)}
            onPress={hasFailed || !search ? onRefresh : undefined}
          />
        )
      }
    />
  );
}

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  content: { flexGrow: 1, ...centeredContent, paddingBottom: 24 },
  inset: { paddingLeft: 40 },
  title: { color: colors.dusky },
  heading: {
    paddingHorizontal: 20,
    paddingTop: 20,
    paddingBottom: 6,
    color: colors.darkGray,
    fontFamily: fonts.bold,
  },
  loading: { paddingTop: 60 },
});

export const choiceStyles = StyleSheet.create({
  row: {
    minHeight: 52,
    paddingHorizontal: 20,
    borderBottomWidth: 1,
    borderBottomColor: borderColors.light,
  },
});
