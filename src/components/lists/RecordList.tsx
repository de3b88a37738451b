import isEqual from 'fast-deep-equal';
import {
  Component,
  memo,
  useCallback,
  useEffect,
  useEffectEvent,
  useMemo,
  useRef,
  useState,
  type ReactElement,
  type ReactNode,
} from 'react';
import {
  ActivityIndicator,
  Animated,
  FlatList,
  RefreshControl,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { CrashReporter } from '@/core/crashReporter';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { useStore } from '@/store/kit/useStore';
import { centeredContent } from '../basics/centeredContent';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { useAnimateTo } from '../basics/useAnimateTo';
import { ADD_BUTTON_ROOM, AddButton } from './AddButton';
import { EmptyState } from './EmptyState';
import { KeepScrollPosition } from './KeepScrollPosition';

type Props<Item> = {
  items: readonly Item[];
  /** Draws one row. Keep it the same function from draw to draw, or every row is drawn anew. */
  renderItem: (item: Item) => ReactElement;
  /** Of the lowest: as many are drawn at first as the screen holds, and the others a moment later. */
  rowHeight?: number;
  /** While any part of the list is on its way. */
  isLoading: boolean;
  onRefresh: () => void;
  /** Called shortly before the last row comes into sight, never while something is on its way. */
  onNextPage?: () => void;
  /** Shown when there are no items. A second line ("pull to refresh") is left out in browsers. */
  emptyText?: string;
  emptyIcon?: string;
  /** Why the last load failed, as `useLoadFailure` says it; it stands above what is still there, if anything. */
  error?: string;
  /** Stands above the rows and scrolls away with them: on a low screen those need all the room. */
  header?: ReactNode;
  /** Stands under the last row. */
  footer?: ReactNode;
  /** Adds an entry, by a button that floats over the end of the list. */
  onAdd?: () => void;
  addButtonBottom?: number;
};

/** Browsers have no pulling down, they get a button. */
const canPull = platform !== 'web';

/**
 * The list of records that come from the back-end. It draws only what is near the eye, redraws only
 * rows whose record says something new, or all of them in another language, and stays at the row that
 * is read when others come or go.
 * A list of something else altogether (another filter, another account) wants another `key`.
 */
export function RecordList<Item extends { id?: unknown }>({
  items,
  renderItem,
  rowHeight = 72,
  isLoading,
  onRefresh,
  onNextPage,
  emptyText,
  emptyIcon = 'calendar-outline',
  error,
  header,
  footer,
  onAdd,
  addButtonBottom,
}: Props<Item>) {
  const rows = useStableRows(items);
  const language = useStore(({ user }) => user.language);
  const [asked, setAsked] = useState<'refresh' | 'page'>();
  const [wasLoading, setWasLoading] = useState(isLoading);
  const isEndWaiting = useRef(false);
  const list = useRef<FlatList>(null);
  const { height } = useWindowDimensions();

  if (wasLoading !== isLoading) {
    setWasLoading(isLoading);
    if (!isLoading) setAsked(undefined);
  }

  const refresh = () => {
    setAsked('refresh');
    onRefresh();
  };
  const reachEnd = () => {
    isEndWaiting.current = isLoading && rows.length > 0;
    if (isLoading || !onNextPage || rows.length === 0) return;
    setAsked('page');
    onNextPage();
  };

  // The native list tells only once that its end is near.
  const catchUp = useEffectEvent(() => isEndWaiting.current && reachEnd());
  useEffect(() => {
    if (!isLoading) catchUp();
  }, [isLoading]);

  const renderRow = useCallback(
    ({ item: { item } }: { item: Row<Item> }) => (
      <RowErrorBoundary item={item}>
        <MemoRow item={item} render={renderItem} language={language} />
      </RowErrorBoundary>
    ),
    [renderItem, language],
  );

  const rowsInPlace = (
    <KeepScrollPosition list={list}>
      <FlatList
        ref={list}
        data={rows}
        keyExtractor={keyOfRow}
        renderItem={renderRow}
        style={styles.list}
        contentContainerStyle={styles.content}
        initialNumToRender={Math.ceil(height / rowHeight)}
        windowSize={7}
        onEndReached={reachEnd}
        onEndReachedThreshold={0.5}
        maintainVisibleContentPosition={keepPlace}
        keyboardShouldPersistTaps="handled"
        refreshControl={
          canPull ? (
            <RefreshControl
              refreshing={isLoading && asked === 'refresh'}
              onRefresh={refresh}
              colors={[theme.colors.primary]}
              tintColor={theme.colors.primary}
            />
          ) : undefined
        }
        ListHeaderComponent={
          <>
            {header}
            {!canPull && (
              <RefreshButton
                disabled={isLoading}
                isBusy={isLoading && rows.length > 0}
                onPress={refresh}
              />
            )}
            {!!error && rows.length > 0 && <Problem text={error} />}
          </>
        }
        ListEmptyComponent={
          isLoading ? (
            <Message text={get('LOADING')}>
              <ActivityIndicator aria-hidden size="large" color={theme.colors.primary} />
            </Message>
          ) : error ? (
            <EmptyState text={error} onPress={canPull ? refresh : undefined} />
          ) : emptyText ? (
            <Message text={emptyText}>
              <Icon name={emptyIcon} size={moderateScale(44)} color={theme.colors.gray} />
            </Message>
          ) : undefined
        }
        ListFooterComponent={
          <>
            {footer}
            <View style={[styles.foot, { height: onAdd ? ADD_BUTTON_ROOM : 48 }]}>
              {isLoading && asked === 'page' && (
                <ActivityIndicator color={theme.colors.primary} aria-label={get('LOADING')} />
              )}
            </View>
          </>
        }
      />
    </KeepScrollPosition>
  );
  if (!onAdd) return rowsInPlace;
  return (
    <View style={styles.list}>
      {rowsInPlace}
      <AddButton onPress={onAdd} bottom={addButtonBottom} />
    </View>
  );
}

const keepPlace = { minIndexForVisible: 0, autoscrollToTopThreshold: 60 };
const keyOfRow = (row: Row<unknown>) => row.key;

type RowProps<Item> = { item: Item; render: (item: Item) => ReactElement; language: string };

const MemoRow = memo(function MemoRow({ item, render }: RowProps<any>) {
  return render(item);
}) as <Item>(props: RowProps<Item>) => ReactElement;

type RefreshProps = { disabled: boolean; isBusy: boolean; onPress: () => void };

const RefreshButton = ({ disabled, isBusy, onPress }: RefreshProps) => (
  <PressArea disabled={disabled} aria-busy={isBusy} onPress={onPress} style={styles.refresh}>
    <View style={styles.refreshIcon}>
      {isBusy ? (
        <ActivityIndicator aria-hidden size="small" color={theme.colors.primary} />
      ) : (
        <Icon name="refresh" size={18} color={theme.colors.primary} />
      )}
    </View>
    <Text style={styles.refreshText}>{get('REFRESH')}</Text>
  </PressArea>
);

const Problem = ({ text }: { text: string }) => (
  <View role="alert" accessible style={styles.problem}>
    <Icon name="cloud-offline-outline" size={moderateScale(22)} color={theme.textColor.danger} />
    <Text style={styles.problemText}>{text}</Text>
  </View>
);

type MessageProps = { text: string; children: ReactElement };

/** Fades in after a moment, so that it does not flash up before lists that arrive at once. */
const Message = ({ text, children }: MessageProps) => {
  const [opacity] = useState(() => new Animated.Value(0));
  const glide = useEffectEvent(useAnimateTo());
  const [first, ...others] = text.split('\n').map((line) => line.trim());
  useEffect(() => glide(opacity, 1, { duration: 200, delay: 200 }), [opacity]);
  return (
    <Animated.View style={[styles.message, { opacity }]}>
      {children}
      <Text tag="h3" style={styles.first}>
        {first}
      </Text>
      {canPull && others.length > 0 && <Text style={styles.others}>{others.join('\n')}</Text>}
    </Animated.View>
  );
};

type RowErrorBoundaryProps = { item: { id?: unknown }; children: ReactNode };
type State = { item: unknown; isBroken: boolean };

/**
 * An error boundary around one row: a damaged record shows its number and an error instead of taking
 * the whole list down. It is tried again when the record changes. React offers this to classes only.
 */
export class RowErrorBoundary extends Component<RowErrorBoundaryProps, State> {
  state: State = { item: this.props.item, isBroken: false };

  static getDerivedStateFromError = () => ({ isBroken: true });

  static getDerivedStateFromProps = ({ item }: RowErrorBoundaryProps, state: State) =>
    item === state.item ? null : { item, isBroken: false };

  componentDidCatch(error: unknown) {
    CrashReporter.recordError(error);
  }

  render() {
    const { item, children } = this.props;
    if (!this.state.isBroken) return children;
    return (
      <Text style={styles.broken}>
        {[item.id, get('SOMETHING_WENT_WRONG')].filter(Boolean).join(': ')}
      </Text>
    );
  }
}

type Row<Item> = { key: string; item: Item };

/**
 * The items with their keys. One that says the same as before stays the same object, though a reload
 * brought a new copy; one that came twice, because the pages moved meanwhile, stands once.
 */
function useStableRows<Item extends { id?: unknown }>(items: readonly Item[]) {
  const [steady] = useState(() => rememberRows<Item>());
  return useMemo(() => steady(items), [steady, items]);
}

function rememberRows<Item extends { id?: unknown }>() {
  let known = new Map<string, Row<Item>>();
  return (items: readonly Item[]) => {
    const rows = new Map<string, Row<Item>>();
    items.forEach((item, place) => {
      if (!item) return;
      const key = item.id == null ? `at ${place}` : String(item.id);
      const before = known.get(key);
      if (!rows.has(key))
        rows.set(key, before && isEqual(before.item, item) ? before : { key, item });
    });
    known = rows;
    return [...rows.values()];
  };
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { flexGrow: 1, ...centeredContent },
  foot: { alignItems: 'center', justifyContent: 'center' },
  refresh: {
    alignSelf: 'flex-end',
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    paddingHorizontal: 16,
    gap: 6,
  },
  refreshIcon: { width: 20, height: 20, alignItems: 'center', justifyContent: 'center' },
  refreshText: { color: theme.colors.primary, fontFamily: theme.fonts.medium },
  problem: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    margin: 12,
    padding: 12,
    borderRadius: 8,
    backgroundColor: theme.colors.lightGray,
  },
  problemText: { flex: 1, color: theme.textColor.dark },
  message: { alignItems: 'center', gap: 12, paddingTop: 50, paddingHorizontal: 32 },
  first: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  others: { textAlign: 'center', color: theme.textColor.dark },
  broken: { padding: 24, color: theme.textColor.dark },
});
