import { useEffect, useRef, useState, type ReactElement } from 'react';
import { ActivityIndicator, FlatList, RefreshControl, StyleSheet } from 'react-native';
import { CheckBoxItem, EmptyState, RadioButtonItem, Text, centeredContent } from '@/components';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';

export type PickerType = 'single' | 'multiple';

type Options<Choice> = {
  scene: SceneKey;
  type: PickerType;
  initial?: readonly Choice[] | null;
  keyOf: (choice: Choice) => string;
  onFinish: (chosen: Choice[]) => void;
  /** Called instead of closing the screen when the selection is done. */
  onClose?: (chosen: Choice[]) => void;
  /** For `single`: a tap on the selected choice deselects it. */
  canBeNone?: boolean;
  /** Whether this is a choice such as "All", which can't be combined with others. */
  isExclusive?: (choice: Choice) => boolean;
};

/**
 * Milliseconds between the tap on a single choice and the closing of the screen, so that the user
 * sees the check mark.
 */
const CLOSE_DELAY = 500;

/**
 * The selection of a picker. `single` reports the first tap, `multiple` reports all choices when
 * done.
 */
export function useSelection<Choice>({
  scene,
  type,
  initial,
  keyOf,
  onFinish,
  onClose,
  canBeNone = false,
  isExclusive = () => false,
}: Options<Choice>) {
  const [selected, setSelected] = useState<readonly Choice[]>(initial ?? []);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  // If the user leaves before the delay has passed, don't close the next screen.
  useEffect(() => () => clearTimeout(closing.current), []);

  const isChosen = (choice: Choice) => selected.some((each) => keyOf(each) === keyOf(choice));
  const without = (choice: Choice) => selected.filter((each) => keyOf(each) !== keyOf(choice));
  const close = (chosen: Choice[]) => (onClose ? onClose(chosen) : Router.close(scene));

  const add = (choice: Choice) => {
    const others = isExclusive(choice) ? [] : selected.filter((each) => !isExclusive(each));
    return [...others, choice];
  };

  const choose = (choice: Choice) => {
    if (type === 'multiple') return setSelected(isChosen(choice) ? without(choice) : add(choice));
    if (closing.current) return;
    const chosen = canBeNone && isChosen(choice) ? [] : [choice];
    setSelected(chosen);
    closing.current = setTimeout(() => close(chosen), CLOSE_DELAY);
    onFinish(chosen);
  };

  const done = () => {
    const chosen = [...selected];
    onFinish(chosen);
    close(chosen);
  };

  return {
    selected,
    isChosen,
    choose,
    done: type === 'multiple' ? done : undefined,
    /** Props for a `ChoiceList` of these choices. */
    list: { keyOf, isChosen, onChoose: choose, type },
  };
}

type Props<Choice> = {
  choices: readonly Choice[];
  keyOf: (choice: Choice) => string;
  titleOf: (choice: Choice) => string;
  isChosen: (choice: Choice) => boolean;
  onChoose: (choice: Choice) => void;
  type: PickerType;
  /** The search text. When it changes, the list scrolls to the top. */
  search?: string;
  isLoading?: boolean;
  onRefresh?: () => void;
  /** The choices couldn't be loaded: shows an error instead of an empty list. */
  hasFailed?: boolean;
  /** The translation key of the text for an empty list. */
  emptyText?: TextKey;
  /** Returns the heading to show above a choice, if it has one. */
  headingOf?: (choice: Choice) => string | undefined;
  /**
   * Renders a choice that needs a special row. Returns undefined for choices with the usual row.
   */
  renderChoice?: (choice: Choice) => ReactElement | undefined;
  /** Indents a choice that belongs to the heading above it. */
  isInset?: (choice: Choice) => boolean;
};

/** The list of choices in a picker. It only renders the rows near the visible part. */
export function ChoiceList<Choice>({
  choices,
  keyOf,
  titleOf,
  isChosen,
  onChoose,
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
      isChecked: isChosen(item),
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
            <RadioButtonItem {...row} onClickRadioButton={onChoose} />
          ) : (
            <CheckBoxItem {...row} onClickCheckBox={onChoose} />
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
      windowSize={7}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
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
