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
import { ADD_BUTTON_SPACE, AddButton } from './AddButton';
import { EmptyState } from './EmptyState';
import { KeepScrollPosition } from './KeepScrollPosition';

type Props<Item> = {
  items: readonly Item[];
  /**
   * Renders one row. Pass a stable function (module level or `useCallback`), or every row
   * re-renders.
   */
  renderItem: (item: Item) => ReactElement;
  /** Height of the shortest row. Decides how many rows render at first. */
  rowHeight?: number;
  /** True while any part of the list is loading. */
  isLoading: boolean;
  onRefresh: () => void;
  /**
   * Loads more records. Called shortly before the last row becomes visible, but not while the list
   * is loading.
   */
  onNextPage?: () => void;
  /**
   * Shown when there are no items. On the web, only its first line is shown: the second one
   * explains pull-to-refresh.
   */
  emptyText?: string;
  emptyIcon?: string;
  /**
   * The error message of the last load, from `useLoadFailure`. Shown above the rows, if there are
   * any.
   */
  error?: string;
  /**
   * Shown above the rows. It scrolls with them, as small screens have no space for a fixed header.
   */
  header?: ReactNode;
  /** Shown below the last row. */
  footer?: ReactNode;
  /** Called to add an entry. If set, an `AddButton` is shown over the end of the list. */
  onAdd?: () => void;
  addButtonBottom?: number;
};

/** The web has a button instead of pull-to-refresh. */
const canPull = platform !== 'web';

/**
 * A list of records from the server. It renders only rows near the visible area, re-renders a row
 * only when its record or the language changes, and keeps its scroll position when rows are added
 * or removed above. Give it another `key` when it shows different records (another filter or
 * account).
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
  const [requested, setRequested] = useState<'refresh' | 'page'>();
  const [wasLoading, setWasLoading] = useState(isLoading);
  const isPageDue = useRef(false);
  const list = useRef<FlatList>(null);
  const { height } = useWindowDimensions();

  if (wasLoading !== isLoading) {
    setWasLoading(isLoading);
    if (!isLoading) setRequested(undefined);
  }

  const refresh = () => {
    setRequested('refresh');
    onRefresh();
  };
  const reachEnd = () => {
    isPageDue.current = isLoading && rows.length > 0;
    if (isLoading || !onNextPage || rows.length === 0) return;
    setRequested('page');
    onNextPage();
  };

  // `FlatList` calls `onEndReached` only once for the same rows. If that happens during a load,
  // request the next page after the load.
  const loadDuePage = useEffectEvent(() => isPageDue.current && reachEnd());
  useEffect(() => {
    if (!isLoading) loadDuePage();
  }, [isLoading]);

  const renderRow = useCallback(
    ({ item: { item } }: { item: Row<Item> }) => (
      <RowErrorBoundary item={item}>
        <MemoRow item={item} render={renderItem} language={language} />
      </RowErrorBoundary>
    ),
    [renderItem, language],
  );

  const flatList = (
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
        maintainVisibleContentPosition={scrollAnchoring}
        keyboardShouldPersistTaps="handled"
        refreshControl={
          canPull ? (
            <RefreshControl
              refreshing={isLoading && requested === 'refresh'}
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
            {!!error && rows.length > 0 && <ErrorBanner text={error} />}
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
            <View style={[styles.foot, { height: onAdd ? ADD_BUTTON_SPACE : 48 }]}>
              {isLoading && requested === 'page' && (
                <ActivityIndicator color={theme.colors.primary} aria-label={get('LOADING')} />
              )}
            </View>
          </>
        }
      />
    </KeepScrollPosition>
  );
  if (!onAdd) return flatList;
  return (
    <View style={styles.list}>
      {flatList}
      <AddButton onPress={onAdd} bottom={addButtonBottom} />
    </View>
  );
}

const scrollAnchoring = { minIndexForVisible: 0, autoscrollToTopThreshold: 60 };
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

const ErrorBanner = ({ text }: { text: string }) => (
  <View role="alert" accessible style={styles.problem}>
    <Icon name="cloud-offline-outline" size={moderateScale(22)} color={theme.textColor.danger} />
    <Text style={styles.problemText}>{text}</Text>
  </View>
);

type MessageProps = { text: string; children: ReactElement };

/** Fades in after a moment, so that it doesn't flash before lists that load quickly. */
const Message = ({ text, children }: MessageProps) => {
  const [opacity] = useState(() => new Animated.Value(0));
  const animateTo = useEffectEvent(useAnimateTo());
  const [first, ...others] = text.split('\n').map((line) => line.trim());
  useEffect(() => animateTo(opacity, 1, { duration: 200, delay: 200 }), [opacity]);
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
 * An error boundary around one row: a damaged record shows its id and an error instead of breaking
 * the whole list. The row is rendered again when its record changes. React supports error
 * boundaries only as classes.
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
 * Adds a key to each item. If a reloaded record hasn't changed, returns the previous object, so
 * that its row doesn't re-render. Removes duplicates, which occur when a new record shifts the
 * pages between two requests.
 */
function useStableRows<Item extends { id?: unknown }>(items: readonly Item[]) {
  const [getStableRows] = useState(() => createRowCache<Item>());
  return useMemo(() => getStableRows(items), [getStableRows, items]);
}

function createRowCache<Item extends { id?: unknown }>() {
  let previous = new Map<string, Row<Item>>();
  return (items: readonly Item[]) => {
    const rows = new Map<string, Row<Item>>();
    items.forEach((item, index) => {
      if (!item) return;
      const key = item.id == null ? `at ${index}` : String(item.id);
      const before = previous.get(key);
      if (!rows.has(key))
        rows.set(key, before && isEqual(before.item, item) ? before : { key, item });
    });
    previous = rows;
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
